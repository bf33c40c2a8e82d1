// Names of fields, members and enum values without macros.
#pragma once
#include <boost/pfr.hpp>
#include <concepts>
#include <cstdio>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// The compiler spells out a template argument in the name of the function; cut the last word from it.
template <auto Argument>
consteval std::string_view Spelled() {
    const std::string_view text = __PRETTY_FUNCTION__;
    const auto end = text.find_last_of(']');
    const auto begin = text.find_last_of(".:> ", end - 1) + 1;
    const auto word = text.substr(begin, end - begin);
    return word.contains(')') ? std::string_view() : word;  // "(Tier)7": a number that no member has
}

// Plain structs: Boost.PFR counts and reaches the fields, a never-defined object lends them names.
template <class T> struct Storage { T value; };
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wundefined-var-template"
template <class T> extern const Storage<T> nowhere;

template <class T, class Visit>
void EachPlainField(T& record, Visit&& visit) {
    namespace pfr = boost::pfr::detail;
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (visit(Spelled<&pfr::sequence_tuple::get<I>(pfr::tie_as_tuple(nowhere<std::remove_const_t<T>>.value))>(),
               boost::pfr::get<I>(record)), ...);
    }(std::make_index_sequence<boost::pfr::tuple_size_v<T>>{});
}
#pragma clang diagnostic pop

template <class T, class Visit>
void EachField(T& record, Visit&& visit) {
    if constexpr (requires { typename T::Serialised; }) {
        static_assert(std::same_as<typename T::Serialised::Of, std::remove_const_t<T>>, "a class that extends another lists its own fields: Extends<This, Base, …>");
        T::Serialised::Each(record, visit);
    } else EachPlainField(record, visit);
}

// Classes with private fields, and records that extend others, list their own fields once.
template <class Owner, auto... Own>
struct Members {
    using Of = Owner;
    template <class T, class Visit> static void Each(T& object, Visit&& visit) { (visit(Spelled<Own>(), object.*Own), ...); }
};
template <class Owner, class Base, auto... Own>
struct Extends {
    using Of = Owner;
    template <class T, class Visit>
    static void Each(T& object, Visit&& visit) {
        EachField(static_cast<std::conditional_t<std::is_const_v<T>, const Base, Base>&>(object), visit);
        Members<Owner, Own...>::Each(object, visit);
    }
};

// Wire names that don't follow from the rules stand in one table in the record, and its fields stay plain.
struct Wire { std::string_view Field, Name; bool OmitAbsent = false; };
template <class T>
constexpr Wire WireOf(std::string_view field) {
    if constexpr (requires { T::WireNames; })
        for (const Wire& wire : T::WireNames) if (wire.Field == field) return wire;
    return {field, field};
}

template <class T> constexpr bool IsOptional = false;
template <class T> constexpr bool IsOptional<std::optional<T>> = true;

template <class T>
void Write(std::string& out, const T& value) {
    if constexpr (std::same_as<T, std::string>) out += '"' + value + '"';
    else if constexpr (std::same_as<T, bool>) out += value ? "true" : "false";
    else if constexpr (std::is_enum_v<T>) out += std::to_string(int(value));
    else if constexpr (std::is_arithmetic_v<T>) out += std::to_string(value);
    else if constexpr (IsOptional<T>) value ? Write(out, *value) : void(out += "null");
    else if constexpr (requires { value.valueless_by_exception(); }) std::visit([&](const auto& held) { Write(out, held); }, value);
    else if constexpr (requires { typename T::mapped_type; }) {
        for (char comma = '{'; const auto& [key, held] : value) { out += std::exchange(comma, ','); out += '"' + std::to_string(key) + "\":"; Write(out, held); }
        out += value.empty() ? "{}" : "}";
    } else if constexpr (requires { value.begin(); }) {
        out += '[';
        for (const char* comma = ""; const auto& item : value) { out += std::exchange(comma, ","); Write(out, item); }
        out += ']';
    } else {
        out += '{';
        EachField(value, [&, comma = ""]<class F>(std::string_view field, const F& held) mutable {
            const Wire wire = WireOf<T>(field);
            if constexpr (IsOptional<F>) if (wire.OmitAbsent && !held) return;
            ((out += std::exchange(comma, ",")) += '"').append(wire.Name) += "\":";
            Write(out, held);
        });
        out += '}';
    }
}
