/*
 * Records the stack of a throw in a table keyed by the exception object's address, so that
 * StackTraceOf can describe it later. The wrapper adds the entry just before the real throw and
 * hands the runtime ForgetAndDestroy as the destructor, which removes it when the exception goes.
 * One mutex guards the table, and is held neither while names are looked up nor while an
 * exception's own destructor runs. CaptureStackTrace describes the present stack without the
 * table.
 */
#include "Logging/StackTrace.h"

#include "Tasks/CancelToken.h"

#include <array>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <span>
#include <unordered_map>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

namespace {

using Destructor = void (*)(void*);

struct Frames {
    // A deeper stack loses its outermost callers.
    std::array<void*, 48> Addresses;
    int Count = 0;
};

// The exceptions that exist at present, by their addresses.
struct ThrownExceptions {
    struct Entry {
        Frames Stack;
        // Null for a type with a trivial destructor.
        Destructor Destroy;
    };
    std::mutex Lock;
    std::unordered_map<const void*, Entry> Entries;

    static ThrownExceptions& All() {
        static auto& all = *new ThrownExceptions;  // never destroyed: other statics may still throw
        return all;
    }
};

// Needs an entry for the address, as the wrapper makes before it passes this function on. Unlocks
// first, because the exception's destructor may itself throw and catch, which takes the same lock.
void ForgetAndDestroy(void* exception) {
    auto& all = ThrownExceptions::All();
    std::unique_lock guard(all.Lock);
    const Destructor destroy = all.Entries.extract(exception).mapped().Destroy;
    guard.unlock();
    if (destroy) destroy(exception);
}

bool IsOfTheLogger(std::string_view function) {
    return function.starts_with("CaptureStackTrace") || function.starts_with("LogOutputs::") ||
           function.starts_with("LoggerChannel::") || function == "__wrap___cxa_throw";
}

std::string Describe(const Frames& frames) {
    std::string trace;
    bool isOutside = false;
    // The first address lies in the function that called backtrace, so it is left out.
    for (const void* frame : std::span(frames.Addresses).first(std::size_t(frames.Count)).subspan(frames.Count > 0)) {
        Dl_info place{};
        if (!dladdr(frame, &place)) continue;
        // The demangled name is allocated with malloc. It is null for a plain C function, whose
        // symbol then serves as it is.
        const std::unique_ptr<char, decltype(&std::free)> readable(
            place.dli_sname ? abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, nullptr) : nullptr, &std::free);
        std::string name = readable ? readable.get() : place.dli_sname ? place.dli_sname : "";
        // Skips the logger's functions only at the inner end; further out they are listed.
        if (!isOutside && IsOfTheLogger(name)) continue;
        isOutside = true;
        if (name.empty()) {
            // Without a symbol, an address 0x123 past the start of /lib/libgame.so reads
            // "libgame.so+0x123".
            const std::string_view file = place.dli_fname;
            name = fmt::format("{}+{:#x}", file.substr(file.rfind('/') + 1),
                               std::uintptr_t(frame) - std::uintptr_t(place.dli_fbase));
        }
        if (!trace.empty()) trace += '\n';
        trace += "  at " + name;
    }
    return trace;
}

}  // namespace

// An exception doesn't know where it was thrown, and by the time it is logged that stack is gone. So the linker sends every throw
// through here (--wrap=__cxa_throw). Only addresses are kept; names are looked up for the few exceptions that are logged.
extern "C" [[noreturn]] void __real___cxa_throw(void* exception, std::type_info* type, Destructor destroy);
extern "C" [[noreturn]] void __wrap___cxa_throw(void* exception, std::type_info* type, Destructor destroy) {
    // Keeps its own destructor, since ForgetAndDestroy would find no entry.
    if (*type == typeid(Cancelled)) __real___cxa_throw(exception, type, destroy);  // frequent, and never logged
    Frames stack;
    stack.Count = backtrace(stack.Addresses.data(), int(stack.Addresses.size()));
    {
        auto& all = ThrownExceptions::All();
        const std::lock_guard guard(all.Lock);
        all.Entries[exception] = {stack, destroy};
    }
    __real___cxa_throw(exception, type, ForgetAndDestroy);
}

std::string CaptureStackTrace() {
    Frames stack;
    stack.Count = backtrace(stack.Addresses.data(), int(stack.Addresses.size()));
    return Describe(stack);
}

std::string StackTraceOf(const std::exception& failure) {
    auto& all = ThrownExceptions::All();
    std::unique_lock guard(all.Lock);
    // The cast gives the start of the whole object, which is the key, even where its
    // std::exception part lies further in.
    const auto found = all.Entries.find(dynamic_cast<const void*>(&failure));
    if (found == all.Entries.end()) return {};
    // A copy, as the entry may go once the lock is released.
    const Frames stack = found->second.Stack;
    guard.unlock();
    return Describe(stack);
}
