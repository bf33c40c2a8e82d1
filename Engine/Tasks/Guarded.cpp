/*
 * Rethrows the exception being handled to sort it: a Cancelled is dropped, anything else goes to
 * the current loop's Report, or to that of a temporary Loop when none is current.
 */
#include "Tasks/Guarded.h"

#include "Loop/Loop.h"
#include "Records/TypeName.h"
#include "Tasks/CancelToken.h"

void ReportCaught(std::string_view role, const std::type_info& type) noexcept {
    try {
        throw;
    } catch (const Cancelled&) {  // NOLINT(bugprone-empty-catch): a cancellation is no error
    } catch (...) {
        std::string source(role);
        if (type != typeid(void)) source += " " + ReadableTypeName(type);
        if (!source.empty()) source += " failed";
        if (const auto* loop = Loop::Current())
            loop->Report(std::current_exception(), source);
        else
            Loop().Report(std::current_exception(), source);
    }
}
