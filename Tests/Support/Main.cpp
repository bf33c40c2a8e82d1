#include "Loop/Loop.h"
#include "Support/ExpectedFailures.h"

#include <fontconfig/fontconfig.h>
#include <gmock/gmock.h>

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>

// Fontconfig keeps its configuration. Matching that leak against leaks.txt would start the symbolizer after every test.
static void LoadFontConfiguration() {
    const __lsan::ScopedDisabler keptOnPurpose;
    FcInit();
}
#else
static void LoadFontConfiguration() {}
#endif

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    LoadFontConfiguration();
    setenv("ALSOFT_DRIVERS", "null", true);  // sounds are played, but nobody hears them
    Loop::FailureObserver = &ExpectedFailures::Observe;
    return RUN_ALL_TESTS();
}
