#pragma once
#include <stdexcept>

// A call that isn't valid in the object's present state.
struct InvalidOperation : std::logic_error {
    using std::logic_error::logic_error;
};

// Use of an object after its Dispose().
struct ObjectDisposed : std::logic_error {
    explicit ObjectDisposed(const std::string& name) : std::logic_error("Cannot use a disposed object: " + name) {}
};
