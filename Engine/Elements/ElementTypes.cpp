/*
 * Maps names to functions that make elements, starting with the built-in types. The names are
 * derived from the C++ classes themselves, so registering a type needs no separate string.
 */
#include "Elements/ElementTypes.h"

#include "Elements/ButtonElement.h"
#include "Elements/ImageElement.h"
#include "Elements/LabelElement.h"
#include "Elements/ProgressBarElement.h"
#include "Elements/ScrollViewElement.h"

#include <cstdlib>
#include <mutex>
#include <typeindex>

#include <cxxabi.h>

ElementTypes::ElementTypes() {
    Add<Element>();
    Add<LabelElement>();
    Add<ButtonElement>();
    Add<ImageElement>();
    Add<ScrollViewElement>();
    Add<ProgressBarElement>();
}

std::shared_ptr<Element> ElementTypes::Make(const std::string& name) const {
    const auto maker = _makers.find(name);
    return maker == _makers.end() ? nullptr : maker->second();
}

// The view stays valid after the lock is released: entries aren't erased, and a growing
// unordered_map doesn't move them.
std::string_view ElementTypes::NameOf(const std::type_info& type) {
    static std::mutex mutex;
    static std::unordered_map<std::type_index, std::string> names;
    const std::scoped_lock lock(mutex);
    auto& name = names[type];
    if (name.empty()) {
        const std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                               &std::free);
        name = full ? full.get() : type.name();
        // Without a colon, rfind gives npos, and adding 1 wraps to 0, so nothing is cut.
        // LabelElement then becomes Label, while Element itself keeps its name.
        name.erase(0, name.rfind(':') + 1);
        constexpr std::string_view ending = "Element";
        if (name.ends_with(ending) && name != ending) name.resize(name.size() - ending.size());
    }
    return name;
}
