/*
 * Offers debug actions that end the process in four ways, write to the engine log at three levels,
 * or check the heap.
 */
#include "Application/ErrorTestingDebugOptions.h"

#include "Logging/Log.h"
#include "Logging/LogRecord.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include <malloc.h>

namespace {

// Walks through the allocator's lists, which ends the process if one is damaged.
void ValidateHeap() {
    // Only the walk matters, so the report that malloc_info writes is thrown away. If the file
    // can't be opened, nothing is checked.
    if (std::FILE* nowhere = std::fopen("/dev/null", "w")) {
        malloc_info(0, nowhere);
        std::fclose(nowhere);
    }
}

}  // namespace

std::vector<DebugAction> ErrorTestingDebugOptions::Actions() {
    const std::string category = "Crash Utils";
    // The crashes take different paths: terminate runs the terminate handler first, and the raised
    // signals go to whatever handler is installed. If a SIGABRT handler returns, raise returns
    // too, whereas abort still ends the process.
    return {
        {category, "Crash: FatalError", [] { std::terminate(); }},
        {category, "Crash: Abort", [] { std::abort(); }},
        {category, "Crash: AccessViolation", [] { std::raise(SIGSEGV); }},
        {category, "Crash: RuntimeAbort", [] { std::raise(SIGABRT); }},
        {category, "NativeAssert", [] { Log::Engine().Write(LogLevel::Assert, "Engio: Simulated Native Assert Error"); }},
        {category, "NativeError", [] { Log::Engine().Error("Engio: Simulated Native Error"); }},
        {category, "NativeWarning", [] { Log::Engine().Warning("Engio: Simulated Native Warning"); }},
        {category, "ValidateHeap", ValidateHeap},
    };
}
