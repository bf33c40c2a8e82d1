// Plain structs read themselves from JSON and write themselves: ReadRecord<KivoCourse>(text), WriteRecord(course).
//
// Fields travel in camelCase; a record's WireNames say otherwise. What is missing in the text keeps the record's default,
// members that the record doesn't know are ignored, a value of the wrong kind is a JsonError that names the place.
// Null empties a text, list, map, record or optional; a number, bool or enum refuses it.
// std::optional<std::optional<T>> tells absent from null, a field of type Json keeps any value, OtherMembers keeps the rest.
#pragma once
#include "Records/EnumNames.h"
#include "Records/Json.h"
#include "Records/JsonForm.h"
#include "Records/Members.h"

#include <limits>
#include <memory>

#include <boost/pfr/core.hpp>

template <class T>
T ReadRecord(std::string_view text, Dialect dialect = Dialect::Plain);
template <class T>
T FromJson(const Json& json, Dialect dialect = Dialect::Plain);
template <class T>
Json ToJson(const T& value, Dialect dialect = Dialect::Plain);
template <class T>
std::string WriteRecord(const T& value, Dialect dialect = Dialect::Plain);

// Plain structs: Boost.PFR counts and reaches the fields, a never-defined object lends them names.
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

template <class T>
void ReadValue(const Json& json, T& value, const JsonPlace& place);
template <class T>
Json WriteValue(const T& value, Dialect dialect);

// All that the common reader must know of one record: made once, on first use.
template <class T>
const RecordForm& FormOf(const T& record) {
    static const RecordForm form = [&] {
        RecordForm made;
        if constexpr (requires { T::WireNames; }) made.Wires = T::WireNames;
        const auto* start = reinterpret_cast<const char*>(&record);
        EachField(record, [&]<class F>(std::string_view name, const F& field) {
            made.Add({name, std::size_t(reinterpret_cast<const char*>(&field) - start),
                      [](const Json& json, void* to, const JsonPlace& place) { ReadValue(json, *static_cast<F*>(to), place); },
                      [](const void* from, Dialect dialect) { return WriteValue(*static_cast<const F*>(from), dialect); },
                      std::same_as<F, OtherMembers>});
        });
        return made;
    }();
    return form;
}

namespace JsonKinds {
template <class T>
concept Text = std::same_as<T, std::string>;
template <class T>
concept Pointer = requires(T p) {
    typename T::element_type;
    *p;
    p.reset();
};
template <class T>
concept Optional = requires(T o) {
    o.has_value();
    o.emplace();
};
template <class T>
concept Variant = requires(T v) { v.valueless_by_exception(); };
template <class T>
concept Map = requires(T m) {
    typename T::mapped_type;
    m.begin();
};
template <class T>
concept List = !Text<T> && !Map<T> && requires(T l) {
    typename T::value_type;
    l.begin();
    l.clear();
};
template <class T>
concept Array = !List<T> && requires(T a) {
    std::tuple_size<T>::value;
    a.fill(a[0]);
};
template <class T>
concept OwnForm = requires(T& value, const Json& json, const JsonPlace& place) { JsonForm<T>::Read(json, value, place); };
}  // namespace JsonKinds

// Kinds told apart by their "type" are a variant of records. Each has `static constexpr std::string_view TypeName`, or goes by
// its own name. An empty TypeName takes what no other one knows.
template <class T>
constexpr std::string_view TypeNameOf() {
    if constexpr (requires { T::TypeName; })
        return T::TypeName;
    else
        return ShortTypeName<T>();
}

template <class... Kinds>
void ReadVariant(const Json& json, std::variant<Kinds...>& value, const JsonPlace& place) {
    const auto read = [&]<class K>(std::type_identity<K>) { ReadValue(json, value.template emplace<K>(), place); };
    const std::string_view type = json["type"].Text();
    const bool found = ((VariantTakes<Kinds>(json, type) && (read(std::type_identity<Kinds>()), true)) || ...) ||
                       ((VariantTakes<Kinds>(json, "") && (read(std::type_identity<Kinds>()), true)) || ...);
    if (!found) place.Fail("a known type", json);
}

template <class K>
bool VariantTakes(const Json& json, std::string_view type) {
    using enum Json::Kind;
    const auto kind = json.GetKind();
    if constexpr (std::same_as<K, std::monostate>)
        return kind <= Null;
    else if constexpr (std::same_as<K, bool>)
        return kind == Bool;
    else if constexpr (std::integral<K>)
        return kind == Integer;
    else if constexpr (std::floating_point<K>)
        return kind == Number || kind == Integer;
    else if constexpr (JsonKinds::Text<K> || std::is_enum_v<K>)
        return kind == Text;
    else if constexpr (JsonKinds::List<K>)
        return kind == List;
    else if constexpr (JsonKinds::Map<K>)
        return kind == Object;
    else
        return kind == Object && type == TypeNameOf<K>();
}

template <class T>
void ReadValue(const Json& json, T& value, const JsonPlace& place) {
    using namespace JsonKinds;
    if constexpr (OwnForm<T>)
        JsonForm<T>::Read(json, value, place);
    else if constexpr (std::same_as<T, Json>)
        value = json;
    else if constexpr (std::same_as<T, bool> || Text<T> || std::same_as<T, double> || std::same_as<T, std::int64_t>)
        ReadScalar(json, value, place);
    else if constexpr (std::floating_point<T>) {
        double number;
        ReadScalar(json, number, place);
        value = T(number);
    } else if constexpr (std::integral<T>) {
        std::int64_t number;
        ReadScalar(json, number, place);
        if (!std::in_range<T>(number)) place.Fail("a number in range", json);
        value = T(number);
    } else if constexpr (std::is_enum_v<T>)
        value = T(ReadEnum(json, TableOf<T>(), place));
    else if constexpr (Optional<T>) {
        if (json.HasValue())
            ReadValue(json, value.emplace(), place);
        else if constexpr (Optional<typename T::value_type>)
            value.emplace();
        else
            value.reset();
    } else if constexpr (Pointer<T>) {
        using Held = std::remove_const_t<typename T::element_type>;
        value.reset();
        if (!json.HasValue()) return;
        auto held = std::make_unique<Held>();
        ReadValue(json, *held, place);
        value = std::move(held);
    } else if constexpr (Variant<T>)
        ReadVariant(json, value, place);
    else if constexpr (Map<T>) {
        value.clear();
        for (const auto& [name, held] : place.MembersOf(json)) {
            const JsonPlace here(place, name);
            typename T::mapped_type read{};
            ReadValue(held, read, here);
            value.insert_or_assign(ReadKey<typename T::key_type>(name, here), std::move(read));
        }
    } else if constexpr (List<T>) {
        value.clear();
        if constexpr (requires { value.reserve(1); }) value.reserve(json.Items().size());
        for (std::size_t index = 0; const Json& item : place.ItemsOf(json)) {
            typename T::value_type read{};
            ReadValue(item, read, JsonPlace(place, index++));
            value.insert(value.end(), std::move(read));
        }
    } else if constexpr (Array<T>) {
        if (json.Items().size() != value.size()) place.Fail("a list of another length", json);
        for (std::size_t index = 0; auto& item : value) ReadValue(json.At(index), item, JsonPlace(place, index)), ++index;
    } else
        FormOf(value).Read(json, &value, place);
}

template <class K>
K ReadKey(const std::string& name, const JsonPlace& place) {
    if constexpr (JsonKinds::Text<K>)
        return name;
    else if constexpr (std::is_enum_v<K>)
        return K(ReadEnum(Json(name), TableOf<K>(), place));
    else
        return K(ReadWholeKey(name, place));
}

template <class K>
std::string WriteKey(const K& key, Dialect dialect) {
    if constexpr (JsonKinds::Text<K>)
        return WriteTextKey(key, dialect);
    else if constexpr (std::is_enum_v<K>)
        return WriteTextKey(EnumText(std::int64_t(key), TableOf<K>()), dialect);
    else
        return std::to_string(key);
}

template <class T>
Json WriteValue(const T& value, Dialect dialect) {
    using namespace JsonKinds;
    if constexpr (OwnForm<T>)
        return JsonForm<T>::Write(value, dialect);
    else if constexpr (std::same_as<T, Json> || std::is_arithmetic_v<T> || Text<T>)
        return value;
    else if constexpr (std::is_enum_v<T>)
        return WriteEnum(std::int64_t(value), TableOf<T>(), dialect);
    else if constexpr (Optional<T>)
        return value ? WriteValue(*value, dialect) : Json();
    else if constexpr (Pointer<T>)
        return value ? WriteValue(*value, dialect) : Json();
    else if constexpr (Variant<T>) {
        return std::visit(
            [&]<class K>(const K& held) {
                Json json = WriteValue(held, dialect);
                if constexpr (std::is_class_v<K> && !Text<K> && !List<K> && !Map<K>)
                    return WithType(std::move(json), TypeNameOf<K>());
                else
                    return json;
            },
            value);
    } else if constexpr (std::same_as<T, std::monostate>)
        return Json();
    else if constexpr (Map<T>) {
        Json::Object members;
        for (const auto& [key, held] : value) members.push_back({WriteKey(key, dialect), WriteValue(held, dialect)});
        return members;
    } else if constexpr (List<T> || Array<T>) {
        Json::List items;
        items.reserve(value.size());
        for (const auto& item : value) items.push_back(WriteValue(item, dialect));
        return items;
    } else
        return FormOf(value).Write(&value, dialect);
}

template <class T>
T FromJson(const Json& json, Dialect dialect) {
    T value{};
    ReadValue(json, value, JsonPlace(dialect));
    return value;
}
template <class T>
T ReadRecord(std::string_view text, Dialect dialect) {
    return FromJson<T>(Json::Parse(text), dialect);
}
template <class T>
Json ToJson(const T& value, Dialect dialect) {
    return WriteValue(value, dialect);
}
template <class T>
std::string WriteRecord(const T& value, Dialect dialect) {
    return WriteValue(value, dialect).Print();
}
