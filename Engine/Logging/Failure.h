#pragma once
#include <exception>
#include <string>
#include <string_view>

// The type and message of a caught exception. A source, such as "The lamp", stands before the message: "The lamp: no oil".
struct Failure {
    explicit Failure(const std::exception_ptr& failure, std::string_view source = {});
    std::string Type;  // the name of its class
    std::string Message;
};
