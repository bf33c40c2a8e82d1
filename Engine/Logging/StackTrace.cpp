#include "Logging/StackTrace.h"

#include <cstdlib>
#include <iterator>
#include <memory>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

static bool IsOfTheLogger(std::string_view function) {
    return function.starts_with("CaptureStackTrace") || function.starts_with("LogOutputs::") ||
           function.starts_with("LoggerChannel::");
}

std::string CaptureStackTrace() {
    void* frames[48];
    const int count = backtrace(frames, std::size(frames));
    std::string trace;
    bool isOutside = false;
    for (int i = 1; i < count; ++i) {
        Dl_info place{};
        if (!dladdr(frames[i], &place)) continue;
        const std::unique_ptr<char, decltype(&std::free)> readable(
            place.dli_sname ? abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, nullptr) : nullptr, &std::free);
        std::string name = readable ? readable.get() : place.dli_sname ? place.dli_sname : "";
        if (!isOutside && IsOfTheLogger(name)) continue;
        isOutside = true;
        if (name.empty()) {
            const std::string_view file = place.dli_fname;
            name = fmt::format("{}+{:#x}", file.substr(file.rfind('/') + 1),
                               std::uintptr_t(frames[i]) - std::uintptr_t(place.dli_fbase));
        }
        if (!trace.empty()) trace += '\n';
        trace += "  at " + name;
    }
    return trace;
}
