/*
 * Rethrows the stored exception, since its type and message can only be reached from a catch
 * block.
 */
#include "Logging/Failure.h"

#include "Records/TypeName.h"

Failure::Failure(const std::exception_ptr& failure, std::string_view source) {
    try {
        // Null throws nothing, which leaves Type empty.
        if (failure) std::rethrow_exception(failure);
    } catch (const std::exception& known) {
        Type = ShortTypeName(typeid(known));
        Message = known.what();
    } catch (...) { Type = Message = "unknown failure"; }
    if (!source.empty()) Message = std::string(source) + ": " + Message;
}
