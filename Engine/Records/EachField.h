#pragma once
#include "Records/Members.h"

#include <utility>

#include <boost/pfr/core.hpp>

// Boost.PFR counts the fields of a plain struct and reaches them; their names come from pointers into an undefined object.
template <class T>
struct Nowhere {
    T value;
};
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wundefined-var-template"
#pragma clang diagnostic ignored "-Wundefined-internal"
template <class T>
extern const Nowhere<T> nowhere;

template <class T, class Visit>
void EachPlainField(T& record, Visit&& visit) {
    namespace pfr = boost::pfr::detail;
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        const auto fields = pfr::tie_as_tuple(record);
        (visit(Spelled<&pfr::sequence_tuple::get<I>(pfr::tie_as_tuple(nowhere<std::remove_const_t<T>>.value))>(),
               pfr::sequence_tuple::get<I>(fields)),
         ...);
    }(std::make_index_sequence<boost::pfr::tuple_size_v<T>>{});
}
#pragma clang diagnostic pop

// visit(name, field), in the order of declaration.
template <class T, class Visit>
void EachField(T& record, Visit&& visit) {
    if constexpr (requires { typename T::Serialised; }) {
        static_assert(std::same_as<typename T::Serialised::Of, std::remove_const_t<T>>,
                      "a class that extends another lists its own fields: Extends<This, Base, …>");
        T::Serialised::Each(record, visit);
    } else if constexpr (!std::is_empty_v<T>) {
        EachPlainField(record, visit);
    }
}
