#pragma once
#include <stdexcept>
#include <string>

// Thrown for a call that is the caller's mistake. It is answered with the status and the reason, and changes nothing.
struct Refusal : std::runtime_error {
    static constexpr int Unknown = 404, Conflict = 409, Malformed = 422;

    Refusal(int status, const std::string& reason) : std::runtime_error(reason), Status(status) {}
    int Status;
};
