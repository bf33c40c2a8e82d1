// Plain structs read themselves from JSON and write themselves: ReadRecord<KivoCourse>(text), WriteRecord(course).
//
// Fields are camelCase in JSON, unless WireNames say otherwise. What is missing in the text keeps the record's default,
// members that the record doesn't know are ignored, a value of the wrong kind is a JsonError that names the place.
// Null empties a text, list, map, record or optional; a number, bool or enum refuses it.
// std::optional<std::optional<T>> tells absent from null, a field of type Json keeps any value, OtherMembers keeps the rest.
#pragma once
#include "Records/EachField.h"
#include "Records/StandardForms.h"

template <class T>
T FromJson(const Json& json, Dialect dialect = Dialect::Plain) {
    T value{};
    ReadValue(json, value, JsonPlace(dialect));
    return value;
}
template <class T>
Json ToJson(const T& value, Dialect dialect = Dialect::Plain) {
    return WriteValue(value, dialect);
}

template <class T>
T ReadRecord(std::string_view text, Dialect dialect = Dialect::Plain) {
    return FromJson<T>(Json::Parse(text), dialect);
}
template <class T>
std::string WriteRecord(const T& value, Dialect dialect = Dialect::Plain) {
    return ToJson(value, dialect).Print();
}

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

// Whatever has no other form is a record.
template <class T>
struct JsonForm {
    static void Read(const Json& json, T& value, const JsonPlace& place) { FormOf(value).Read(json, &value, place); }
    static Json Write(const T& value, Dialect dialect) { return FormOf(value).Write(&value, dialect); }
};
