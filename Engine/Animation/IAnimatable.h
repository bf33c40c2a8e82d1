// A component with values that clips can move by name.
#pragma once
#include <functional>
#include <string_view>

struct IAnimatable {
    virtual ~IAnimatable() = default;
    // A setter for the value of that name; empty if there is no such value.
    virtual std::function<void(float)> SetterOf(std::string_view property) = 0;
};
