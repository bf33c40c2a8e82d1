/*
 * Turns the compiler's spelling of an enum's values into a table in order of value, which is then
 * searched by number or by name. Each Name is a view into that spelling, so its characters must
 * outlive the table.
 */
#include "Records/EnumNames.h"

#include "Records/TextCase.h"

#include <algorithm>

// "… [Values = <(Tier)0, Tier::Common, Tier::Rare>]": a cast is a number without a name.
EnumTable::EnumTable(std::string_view spelled, std::int64_t first) {
    spelled.remove_prefix(spelled.rfind("[Values = <") + 11);
    spelled.remove_suffix(2);
    for (std::int64_t value = first;; ++value) {
        const auto end = spelled.find(", ");
        const auto word = spelled.substr(0, end);
        const auto name = word.substr(word.find_last_of(":)") + 1);
        // "Tier::Rare" leaves "Rare", which is kept. "(Tier)-3" leaves "-3", which is dropped, but
        // value still counts on, so later names keep their numbers.
        if (!name.empty() && name[0] != '-' && (name[0] < '0' || name[0] > '9'))
            Entries.push_back({value, name, std::string(name)});
        if (end == spelled.npos) break;
        spelled.remove_prefix(end + 2);
    }
}

std::string_view EnumTable::NameOf(std::int64_t value) const {
    const auto* entry = Find(value);
    return entry ? entry->Name : std::string_view();
}

const EnumTable::Entry* EnumTable::Find(std::int64_t value) const {
    // The binary search relies on the constructor adding entries by rising value.
    const auto found = std::ranges::lower_bound(Entries, value, {}, &Entry::Value);
    return found != Entries.end() && found->Value == value ? &*found : nullptr;
}

const EnumTable::Entry* EnumTable::Find(std::string_view text, bool anyCase) const {
    const auto same = [&](std::string_view name) { return anyCase ? EqualAnyCase(name, text) : name == text; };
    const auto found = std::ranges::find_if(Entries, [&](const Entry& entry) { return same(entry.Wire) || same(entry.Name); });
    return found == Entries.end() ? nullptr : &*found;
}
