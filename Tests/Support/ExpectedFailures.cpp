/*
 * Links the living ExpectedFailures into a stack through _outer, so that a reported exception goes
 * to the newest one only, or fails the test if there is none.
 */
#include "Support/ExpectedFailures.h"

#include "Logging/Failure.h"

#include <gtest/gtest.h>

namespace {

ExpectedFailures* innermost = nullptr;

}  // namespace

ExpectedFailures::ExpectedFailures() : _outer(std::exchange(innermost, this)) {}

ExpectedFailures::~ExpectedFailures() {
    // Right only if they are destroyed in reverse order of creation, as locals are.
    innermost = _outer;
    for (const auto& message : _messages) ADD_FAILURE() << "Reported, but never taken: " << message;
}

void ExpectedFailures::Observe(const std::exception_ptr& failure, const std::string& source) {
    const std::string message = Failure(failure, source).Message;
    if (innermost)
        innermost->_messages.push_back(message);
    else
        ADD_FAILURE() << "Unobserved exception: " << message;
}
