#pragma once
#include <exception>
#include <string>

// The type and message of a caught exception.
struct Failure {
    explicit Failure(const std::exception_ptr& failure);
    std::string Type;  // the name of its class
    std::string Message;
};
