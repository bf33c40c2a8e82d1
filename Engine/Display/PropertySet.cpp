/*
 * Keeps named values in an unsorted list and gives the set a new revision whenever its contents
 * change. Setting an equal value or removing an absent name leaves the revision alone.
 */
#include "Display/PropertySet.h"

#include <algorithm>
#include <atomic>

Color PropertySet::GetColor(PropertyName name) const {
    const auto value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

const PropertySet::Value* PropertySet::Find(PropertyName name) const {
    const auto found = std::ranges::find(_values, name, &Named::Name);
    return found == _values.end() ? nullptr : &found->Content;
}

void PropertySet::Set(PropertyName name, Value value) {
    const auto found = std::ranges::find(_values, name, &Named::Name);
    if (found == _values.end())
        _values.push_back({name, std::move(value)});
    else if (found->Content == value)
        return;
    else
        found->Content = std::move(value);
    Changed();
}

void PropertySet::Remove(PropertyName name) {
    if (std::erase_if(_values, [&](const Named& named) { return named.Name == name; })) Changed();
}

void PropertySet::Clear() {
    if (_values.empty()) return;
    _values.clear();
    Changed();
}

void PropertySet::Changed() {
    // All sets share this counter, so no two changes get the same number. A copy keeps its number
    // until it is changed itself.
    static std::atomic<long> last = 0;
    _revision = ++last;
}
