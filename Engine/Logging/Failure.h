#pragma once
#include <exception>
#include <string>

// What a caught failure says of itself.
struct Failure {
    explicit Failure(const std::exception_ptr& failure);
    std::string Type;  // the name of its class
    std::string Message;
};
