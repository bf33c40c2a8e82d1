#pragma once
#include "Tasks/Living.h"

#include <string>

// Whoever makes requests.
class IService : public Living {
public:
    virtual ~IService() = default;
    virtual std::string Name() const = 0;
};
