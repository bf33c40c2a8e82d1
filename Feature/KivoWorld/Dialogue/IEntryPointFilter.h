#pragma once
#include <string>

// Keeps entry points from being chosen, whatever their conditions say. All filters that the scope has are asked.
class IEntryPointFilter {
public:
    virtual ~IEntryPointFilter() = default;
    virtual bool IsHeldBack(const std::string& condition) const = 0;
};
