#pragma once
#include <stdexcept>

// Something was asked for at a time when it can't be done.
struct InvalidOperation : std::logic_error {
    using std::logic_error::logic_error;
};

// Use of an object after its Dispose().
struct ObjectDisposed : std::logic_error {
    explicit ObjectDisposed(const std::string& name) : std::logic_error("Cannot use a disposed object: " + name) {}
};
