/*
 * Converts maths types to and from JSON. Vectors, rotations and colors go through ReadNumbers and
 * WriteNumbers, which treat a value's fields as a run of floats from the first one on. Curves go
 * key by key. The code after each place.Fail counts on it not returning.
 */
#include "Maths/MathsForms.h"

#include <charconv>
#include <cmath>

#include <fmt/format.h>

void ReadNumbers(const Json& json, float* numbers, std::size_t count, const JsonPlace& place) {
    if (!json.IsList() || json.Items().size() != count) place.Fail(fmt::format("a list of {} numbers", count), json);
    for (std::size_t i = 0; i < count; ++i) {
        double number;
        ReadScalar(json.At(i), number, JsonPlace(place, i));
        numbers[i] = float(number);
    }
}

Json WriteNumbers(const float* numbers, std::size_t count) { return Json::List(numbers, numbers + count); }

void JsonForm<Quaternion>::Read(const Json& json, Quaternion& value, const JsonPlace& place) {
    Vector3 degrees;
    ReadNumbers(json, &degrees.x, 3, place);
    value = Euler(degrees);
}

Json JsonForm<Quaternion>::Write(const Quaternion& value, Dialect) {
    // x comes back within -90 to 90, so the angles may differ from those once read, for the same
    // rotation.
    const Vector3 degrees = ToEuler(value);
    return WriteNumbers(&degrees.x, 3);
}

void JsonForm<Color>::Read(const Json& json, Color& value, const JsonPlace& place) {
    if (json.IsList()) {
        // A list of three leaves alpha untouched, so it is made opaque first.
        value.A = 1;
        // A list of any length but 3 is held to 4, so the failure names four numbers.
        return ReadNumbers(json, &value.R, json.Items().size() == 3 ? 3 : 4, place);
    }
    const std::string& text = json.Text();
    std::uint32_t hex = 0;
    // from_chars stops at the first character that is no hex digit, so only reaching the end
    // proves them all: "#12345g" is refused.
    const bool isHex = (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
                       std::from_chars(text.data() + 1, text.data() + text.size(), hex, 16).ptr == text.data() + text.size();
    if (!isHex) place.Fail("a color such as \"#ff8800\"", json);
    // Makes room for a full alpha in the lowest byte: ff8800 becomes ff8800ff, so both lengths
    // unpack alike below.
    if (text.size() == 7) hex = hex << 8 | 0xff;
    value = ToColor({std::uint8_t(hex >> 24), std::uint8_t(hex >> 16), std::uint8_t(hex >> 8), std::uint8_t(hex)});
}

Json JsonForm<Color>::Write(const Color& value, Dialect) { return WriteNumbers(&value.R, 4); }

void JsonForm<CurveKey>::Read(const Json& json, CurveKey& value, const JsonPlace& place) {
    const std::size_t count = json.Items().size();
    if (count < 2 || count > 6) place.Fail("a key [time, value, in tangent, out tangent]", json);
    // Tangents left out stay 0, so [1, 5] is a key with flat tangents.
    float numbers[6] = {};
    for (std::size_t i = 0; i < count; ++i) {
        // Time and value must be numbers. For a tangent of "step" the read is skipped and this
        // infinity stays.
        double number = INFINITY;
        if (i < 2 || json.At(i).Text() != "step") ReadScalar(json.At(i), number, JsonPlace(place, i));
        numbers[i] = float(number);
    }
    value = {numbers[0], numbers[1], numbers[2], numbers[3], {}, {}};
    if (count > 4) value.InWeight = numbers[4];
    if (count > 5) value.OutWeight = numbers[5];
}

Json JsonForm<CurveKey>::Write(const CurveKey& value, Dialect) {
    // Infinity of either sign becomes "step", since Curve::At treats both the same.
    const auto tangent = [](float slope) { return std::isinf(slope) ? Json("step") : Json(slope); };
    Json::List key{value.Time, value.Value, tangent(value.InTangent), tangent(value.OutTangent)};
    // Weights are known by position, so an out weight needs an in weight before it. A third is
    // what Curve takes for a missing one, so the shape stays.
    if (value.InWeight || value.OutWeight) key.emplace_back(value.InWeight.value_or(1.0f / 3));
    if (value.OutWeight) key.emplace_back(*value.OutWeight);
    return key;
}

void JsonForm<Curve>::Read(const Json& json, Curve& value, const JsonPlace& place) {
    value.Keys.clear();
    for (std::size_t index = 0; const Json& key : place.ItemsOf(json))
        JsonForm<CurveKey>::Read(key, value.Keys.emplace_back(), JsonPlace(place, index++));
}

Json JsonForm<Curve>::Write(const Curve& value, Dialect dialect) {
    Json::List keys;
    for (const CurveKey& key : value.Keys) keys.push_back(JsonForm<CurveKey>::Write(key, dialect));
    return keys;
}
