// How each kind of field stands in JSON. A type with its own JsonForm doesn't come here.
#pragma once
#include "Records/EnumNames.h"
#include "Records/JsonForm.h"

#include <array>
#include <memory>
#include <optional>
#include <utility>

// Forms call this for what they hold, so a list of optional enums is put together from the forms
// of list, optional and enum.
template <class T>
void ReadValue(const Json& json, T& value, const JsonPlace& place) {
    JsonForm<T>::Read(json, value, place);
}
template <class T>
Json WriteValue(const T& value, Dialect dialect) {
    return JsonForm<T>::Write(value, dialect);
}

template <>
struct JsonForm<Json> {
    static void Read(const Json& json, Json& value, const JsonPlace&) { value = json; }
    static Json Write(const Json& value, Dialect) { return value; }
};

// The types that ReadScalar fills directly; other numbers are read as one of these and then
// converted.
template <class T>
concept IsScalar =
    std::same_as<T, bool> || std::same_as<T, std::string> || std::same_as<T, double> || std::same_as<T, std::int64_t>;
template <IsScalar T>
struct JsonForm<T> {
    static void Read(const Json& json, T& value, const JsonPlace& place) { ReadScalar(json, value, place); }
    static Json Write(const T& value, Dialect) { return value; }
};

template <class T>
    requires(std::is_arithmetic_v<T> && !IsScalar<T>)
struct JsonForm<T> {
    static void Read(const Json& json, T& value, const JsonPlace& place) {
        std::conditional_t<std::integral<T>, std::int64_t, double> number;
        ReadScalar(json, number, place);
        // The number is checked while it is still wide: 300 for a std::uint8_t fails here, where
        // the conversion below would make 44 of it.
        if constexpr (std::integral<T>)
            if (!std::in_range<T>(number)) place.Fail("a number in range", json);
        value = T(number);
    }
    static Json Write(T value, Dialect) { return value; }
};

// Enums pass through std::int64_t, so that one reader and one writer serve them all, with the
// table of names as the difference.
template <class T>
    requires std::is_enum_v<T>
struct JsonForm<T> {
    static void Read(const Json& json, T& value, const JsonPlace& place) { value = T(ReadEnum(json, TableOf<T>(), place)); }
    static Json Write(T value, Dialect dialect) { return WriteEnum(std::int64_t(value), TableOf<T>(), dialect); }
};

template <class T>
struct JsonForm<std::optional<T>> {
    static void Read(const Json& json, std::optional<T>& value, const JsonPlace& place) {
        // An inner optional or value is made first and then filled in place. For a nested
        // optional, null leaves the outer one set and the inner one empty.
        if (json.HasValue())
            ReadValue(json, value.emplace(), place);
        else if constexpr (requires(T inner) { inner.has_value(); })
            value.emplace();  // null, where the outer one alone would say absent
        else
            value.reset();
    }
    static Json Write(const std::optional<T>& value, Dialect dialect) { return value ? WriteValue(*value, dialect) : Json(); }
};

// The whole pointer type is compared, so a unique_ptr with a deleter of its own doesn't match.
template <class T>
concept IsSmartPointer =
    std::same_as<T, std::unique_ptr<typename T::element_type>> || std::same_as<T, std::shared_ptr<typename T::element_type>>;
template <IsSmartPointer T>
struct JsonForm<T> {
    static void Read(const Json& json, T& value, const JsonPlace& place) {
        // Emptied first, so null gives an empty pointer, and a read that throws leaves no old
        // object behind.
        value.reset();
        if (!json.HasValue()) return;
        // Made without const, so that a pointer to const can be filled too. The pointer takes the
        // object over once it is read completely.
        auto held = std::make_unique<std::remove_const_t<typename T::element_type>>();
        ReadValue(json, *held, place);
        value = std::move(held);
    }
    static Json Write(const T& value, Dialect dialect) { return value ? WriteValue(*value, dialect) : Json(); }
};

template <class T, std::size_t N>
struct JsonForm<std::array<T, N>> {
    static void Read(const Json& json, std::array<T, N>& value, const JsonPlace& place) {
        const auto& items = place.ItemsOf(json);
        // The length is checked before any item is written; without that, a shorter list would be
        // read past its end.
        if (items.size() != N) place.Fail("a list of another length", json);
        for (std::size_t i = 0; i < N; ++i) ReadValue(items[i], value[i], JsonPlace(place, i));
    }
    static Json Write(const std::array<T, N>& value, Dialect dialect) {
        Json::List items;
        for (const T& item : value) items.push_back(WriteValue(item, dialect));
        return items;
    }
};

// std::map, std::unordered_map, OrderedMap: keys are texts, enums or whole numbers.
template <class T>
concept IsMap = requires(T map) {
    // A mapped_type is what sets a map apart from a set, which has begin() as well.
    typename T::mapped_type;
    map.begin();
};
template <IsMap T>
struct JsonForm<T> {
    using Key = typename T::key_type;

    static void Read(const Json& json, T& value, const JsonPlace& place) {
        value.clear();
        for (const auto& [name, held] : place.MembersOf(json)) {
            const JsonPlace here(place, name);
            // A fresh value for each member, so nothing carries over from the one before. If two
            // names give the same key, the later value wins.
            typename T::mapped_type read{};
            ReadValue(held, read, here);
            value.insert_or_assign(ReadKey(name, here), std::move(read));
        }
    }
    static Json Write(const T& value, Dialect dialect) {
        Json::Object members;
        for (const auto& [key, held] : value) members.push_back({WriteKey(key, dialect), WriteValue(held, dialect)});
        return members;
    }

private:
    static Key ReadKey(const std::string& name, const JsonPlace& place) {
        if constexpr (std::same_as<Key, std::string>) return name;
        // The name is wrapped as a JSON text, so enum keys are looked up by the same code as enum
        // values.
        if constexpr (std::is_enum_v<Key>) return Key(ReadEnum(Json(name), TableOf<Key>(), place));
        if constexpr (std::integral<Key>) return Key(ReadWholeKey(name, place));
    }
    static std::string WriteKey(const Key& key, Dialect dialect) {
        if constexpr (std::same_as<Key, std::string>) return WriteTextKey(key, dialect);
        if constexpr (std::is_enum_v<Key>) return WriteTextKey(EnumText(std::int64_t(key), TableOf<Key>()), dialect);
        if constexpr (std::integral<Key>) return std::to_string(key);
    }
};

// std::vector, std::set, std::deque…
template <class T>
concept IsList = !IsMap<T> && !std::same_as<T, std::string> &&
                 requires(T list, typename T::value_type item) { list.insert(list.end(), item); };
// Serves sequences and sets alike, as both accept an insertion at a given position. For a std::set
// the end is a mere hint: items are sorted in and duplicates fall together.
template <IsList T>
struct JsonForm<T> {
    static void Read(const Json& json, T& value, const JsonPlace& place) {
        const auto& items = place.ItemsOf(json);
        value.clear();
        // Some containers, such as std::set and std::deque, have no reserve.
        if constexpr (requires { value.reserve(1); }) value.reserve(items.size());
        for (std::size_t i = 0; i < items.size(); ++i) {
            // Read outside the container, because the items of a set can't be changed once they
            // are in it.
            typename T::value_type read{};
            ReadValue(items[i], read, JsonPlace(place, i));
            value.insert(value.end(), std::move(read));
        }
    }
    static Json Write(const T& value, Dialect dialect) {
        Json::List items;
        items.reserve(value.size());
        for (const auto& item : value) items.push_back(WriteValue<typename T::value_type>(item, dialect));
        return items;
    }
};

// The empty kind of a variant: reading has nothing to fill, and writing gives a Json without a
// value.
template <>
struct JsonForm<std::monostate> {
    static void Read(const Json&, std::monostate&, const JsonPlace&) {}
    static Json Write(std::monostate, Dialect) { return {}; }
};

// One of several kinds. Records among them are told apart by their "type": each has `static constexpr std::string_view TypeName`,
// or goes by its own name. An empty TypeName takes what no other one knows.
template <class... Kinds>
struct VariantForm {
    static void Read(const Json& json, std::variant<Kinds...>& value, const JsonPlace& place) {
        const std::string_view type = json["type"].Text();
        // The kind is made in the variant before it is read, so a read that throws leaves the
        // variant with a partly filled new kind, not with its former value.
        const auto readAs = [&]<class K>(std::type_identity<K>, std::string_view wanted) {
            if (!Takes<K>(json, wanted)) return false;
            ReadValue(json, value.template emplace<K>(), place);
            return true;
        };
        // The first pass looks for the type that the text names, the second for a record whose
        // TypeName is empty. With kinds Video and one of an empty name, "Video" is taken in the
        // first pass and "Other" in the second. Within a pass the first match in the order of
        // Kinds wins.
        const bool isRead =
            (readAs(std::type_identity<Kinds>(), type) || ...) || (readAs(std::type_identity<Kinds>(), "") || ...);
        if (!isRead) place.Fail("a known type", json);
    }
    static Json Write(const std::variant<Kinds...>& value, Dialect dialect) {
        return std::visit(
            [&]<class K>(const K& held) {
                Json json = WriteValue(held, dialect);
                // Other kinds are recognised by their JSON kind alone and get no type.
                if constexpr (IsRecord<K>) json = WithType(std::move(json), TypeNameOf<K>());
                return json;
            },
            value);
    }

private:
    // Found by exclusion, so a class with a JsonForm of its own counts as a record here and is
    // told apart by its type too.
    template <class K>
    static constexpr bool IsRecord =
        std::is_class_v<K> && !IsScalar<K> && !IsMap<K> && !IsList<K> && !std::same_as<K, std::monostate>;

    // An inherited TypeName is found as well: two records that take it from a common base would
    // share it, and the first in Kinds would get both.
    template <class K>
    static constexpr std::string_view TypeNameOf() {
        if constexpr (requires { K::TypeName; }) return K::TypeName;
        return ShortTypeName<K>();
    }

    // The order of the tests matters: bool is an integral type too, so it must be asked for before
    // the other whole numbers.
    template <class K>
    static bool Takes(const Json& json, std::string_view type) {
        using enum Json::Kind;
        const auto kind = json.GetKind();
        if constexpr (IsRecord<K>) return kind == Object && type == TypeNameOf<K>();
        if constexpr (IsMap<K>) return kind == Object;
        if constexpr (IsList<K>) return kind == List;
        if constexpr (std::same_as<K, std::string> || std::is_enum_v<K>) return kind == Text;
        // A double also takes whole numbers. To keep 3 whole in a variant with both, the integer
        // kind must stand before the double; 3.5 then still goes to the double.
        if constexpr (std::floating_point<K>) return kind == Number || kind == Integer;
        if constexpr (std::same_as<K, bool>) return kind == Bool;
        if constexpr (std::integral<K>) return kind == Integer;
        // What is left, such as std::monostate, takes the kinds up to Null, which depends on the
        // order of the enumerators in Json::Kind.
        return kind <= Null;
    }
};
// Inherits its form instead of containing it, so that a specialisation for one particular variant
// can replace this and still reach the common code through ReadVariant.
template <class... Kinds>
struct JsonForm<std::variant<Kinds...>> : VariantForm<Kinds...> {};

// For variants that have a form of their own around this one.
template <class... Kinds>
void ReadVariant(const Json& json, std::variant<Kinds...>& value, const JsonPlace& place) {
    VariantForm<Kinds...>::Read(json, value, place);
}
