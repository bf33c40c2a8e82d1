// A component with values that clips can move by name.
#pragma once
#include <functional>
#include <string_view>

struct IAnimatable {
    virtual ~IAnimatable() = default;
    // Sets the value from then on; nothing if it has none of that name.
    virtual std::function<void(float)> SetterOf(std::string_view property) = 0;
};
