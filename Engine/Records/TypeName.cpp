/*
 * Turns the compiler's encoded type names into readable ones at run time, and shortens them on
 * request.
 */
#include "Records/TypeName.h"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

std::string ReadableTypeName(const std::type_info& type) {
    // The demangler allocates with malloc, hence std::free. It returns null on failure, and the
    // encoded name then serves.
    const std::unique_ptr<char, decltype(&std::free)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                               &std::free);
    std::string name = readable ? readable.get() : type.name();
    constexpr std::string_view anonymous = "(anonymous namespace)::";
    for (std::size_t at; (at = name.find(anonymous)) != std::string::npos;) name.erase(at, anonymous.size());
    return name;
}

std::string ShortTypeName(const std::type_info& type) {
    std::string name = ReadableTypeName(type);
    // Arguments go first, or a "::" within them would be taken for the last separator:
    // Outer::Box<Inner::Item> gives Box.
    name.resize(std::min(name.find('<'), name.size()));
    return name.substr(name.find_last_of(":)") + 1);
}
