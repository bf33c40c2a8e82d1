#include "Loop/Loop.h"
#include "Support/ExpectedFailures.h"

#include <gmock/gmock.h>

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    Loop::FailureObserver = &ExpectedFailures::Observe;
    return RUN_ALL_TESTS();
}
