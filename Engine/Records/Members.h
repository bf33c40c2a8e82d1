// How a class tells the names of its fields. Light enough for every header; reading and writing stand in Record.h.
#pragma once
#include "Records/TypeName.h"

#include <concepts>
#include <string_view>
#include <type_traits>

// The compiler spells out a template argument in the name of the function; cut the last word from it.
template <auto Argument>
consteval std::string_view Spelled() {
    const std::string_view text = __PRETTY_FUNCTION__;
    const auto end = text.find_last_of(']');
    const auto begin = text.find_last_of(".:> ", end - 1) + 1;
    const auto word = text.substr(begin, end - begin);
    return word.contains(')') ? std::string_view() : word;  // "(Tier)7": a number that no member has
}

// Wire names that don't follow from the rules stand in one table in the record, and its fields stay plain:
// static constexpr Wire WireNames[] = {{"Id", "course_id"}, {"Title", "", OmitAbsent}};
// An OlderName is only read: {"_entries", "m_Entries", OlderName}.
enum WireOption { Always, OmitAbsent, OlderName };
struct Wire {
    std::string_view Field;
    std::string_view Name;  // empty: by the rules
    WireOption Option = Always;
};

template <class T, class Visit>
void EachField(T& record, Visit&& visit);  // visit(name, field), in the order of declaration

// Classes with private fields list them once: using Serialised = Members<Marker, &Marker::_speed>;
template <class Owner, auto... Own>
struct Members {
    using Of = Owner;
    template <class T, class Visit>
    static void Each(T& object, Visit&& visit) {
        (visit(Spelled<Own>(), object.*Own), ...);
    }
};

// Classes and records that extend others list their own fields; those of the base come first.
template <class Owner, class Base, auto... Own>
struct Extends {
    using Of = Owner;
    template <class T, class Visit>
    static void Each(T& object, Visit&& visit) {
        EachField(static_cast<std::conditional_t<std::is_const_v<T>, const Base, Base>&>(object), visit);
        Members<Owner, Own...>::Each(object, visit);
    }
};
