/*
 * Gives field values their conversions, equality, hash and file form, all led by which alternative
 * the payload holds. Reading a value as text, number or truth goes by its type and throws where
 * that type has no such reading. The hash makes the same exceptions as equality, for NaN and for
 * objects. On the way to and from files a value passes through a flat record in which related
 * types share a slot: Write fills the slot, and Read uses the stored type to turn it back into the
 * right payload.
 */
#include "Latchery/Fields/FieldValue.h"

#include "Assets/Asset.h"
#include "Display/Sprite.h"
#include "Latchery/Text/Culture.h"
#include "Latchery/Text/Lang.h"
#include "Records/Record.h"
#include "Records/TextCase.h"

#include <cmath>

#include <fmt/format.h>

namespace {

using SharedSprite = std::shared_ptr<Sprite>;
using SharedObject = std::shared_ptr<const IFieldObject>;

// "-1.02:03:04.5000000"
std::string ConstantForm(TimeSpan span) {
    // Divided before the sign is dropped, so even the lowest possible count doesn't overflow. A
    // span of -93784.5 seconds has 93784 whole ones: 1 day, 2 hours, 3 minutes and 4 seconds, with
    // a fraction of 5000000 ticks.
    const std::int64_t seconds = std::abs(span.count() / TimeSpan::period::den),
                       fraction = std::abs(span.count() % TimeSpan::period::den);
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", span.count() < 0 ? "-" : "",
                       seconds >= 86400 ? fmt::format("{}.", seconds / 86400) : "", seconds / 3600 % 24, seconds / 60 % 60,
                       seconds % 60, fraction ? fmt::format(".{:07}", fraction) : "");
}

// What a file holds of a value. Int, bool and color share IntValue; long, date and span share
// LongValue; so a slot means nothing without Type.
struct StoredFieldValue {
    FieldType Type = FieldType::Null;
    std::uint32_t UintValue = 0;
    std::int32_t IntValue = 0;
    float FloatValue = 0;
    std::int64_t LongValue = 0;
    std::string StringValue;
    Asset<Sprite> SpriteValue;

    static constexpr Wire WireNames[] = {{"LongValue", "dateTimeData", OlderName}};
};

}  // namespace

Color32 FieldValue::IntToColor32(std::int32_t packed) {
    // A negative number shifts in ones from the left, but each cast keeps just the lowest eight
    // bits.
    return {std::uint8_t(packed >> 24), std::uint8_t(packed >> 16), std::uint8_t(packed >> 8), std::uint8_t(packed)};
}

std::int32_t FieldValue::Color32ToInt(Color32 color) {
    // Red is shifted as an unsigned number because from 128 up it reaches the sign bit: 255, 0, 0,
    // 255 packs to 0xFF0000FF, which is -16776961 as an int.
    return std::int32_t(std::uint32_t(color.R) << 24 | color.G << 16 | color.B << 8 | color.A);
}

std::int32_t FieldValue::IntValue() const {
    if (const auto* number = As<std::int32_t>()) return *number;
    if (const auto* color = As<Color32>()) return Color32ToInt(*color);
    // Get throws on another type, so As has to be asked first; whatever isn't a bool ends as 0.
    return As<bool>() && Get<bool>();
}

std::int64_t FieldValue::LongValue() const {
    if (const auto* time = As<DateTime>()) return time->ToBinary();
    if (const auto* span = As<TimeSpan>()) return span->count();
    return IsLong() ? Get<std::int64_t>() : 0;
}

void FieldValue::Reject(std::string_view wanted) const {
    throw std::out_of_range(fmt::format("A field value of type {} can't be read as {}", EnumName(Type()), wanted));
}

// A null sprite reads "Null", as a null value does, while a null buffer or object gives an empty
// text.
std::string FieldValue::ToString() const {
    switch (Type()) {
        case FieldType::Null:
            return "Null";
        case FieldType::String:
            return Get<std::string>();
        case FieldType::Int:
            return Lang::Number(Get<std::int32_t>()).ToString();
        case FieldType::Float:
            return Lang::Number(Get<float>(), 2, 0).ToString();
        case FieldType::Bool:
            return Get<bool>() ? "True" : "False";
        case FieldType::Sprite:
            return Get<SharedSprite>() ? Get<SharedSprite>()->Name() : "Null";
        case FieldType::DateTime:
            return Culture::Current().Format(Get<DateTime>(), "G");
        case FieldType::CharArray:
            return Get<std::shared_ptr<const CharArray>>() ? Get<std::shared_ptr<const CharArray>>()->ToString() : "";
        case FieldType::Uint:
            return Lang::Number(Get<std::uint32_t>()).ToString();
        case FieldType::Long:
            return Lang::Number(Get<std::int64_t>()).ToString();
        case FieldType::TimeSpan:
            return ConstantForm(Get<TimeSpan>());
        case FieldType::Object:
            return Get<SharedObject>() ? Get<SharedObject>()->ToString() : "";
        default:
            Reject("a text");
    }
}

float FieldValue::ToFloat() const {
    switch (Type()) {
        case FieldType::Null:
        case FieldType::Object:
            return 0;
        case FieldType::String:
            // Text that can't be parsed counts as 0 and doesn't throw.
            return Culture::Current().ParseNumber(Get<std::string>()).value_or(0);
        case FieldType::Int:
        case FieldType::Bool:
            return float(IntValue());
        case FieldType::Float:
            return Get<float>();
        case FieldType::Sprite:
            return Get<SharedSprite>() ? 1 : 0;
        case FieldType::Uint:
            return float(Get<std::uint32_t>());
        case FieldType::Long:
            return float(Get<std::int64_t>());
        default:
            Reject("a number");
    }
}

bool FieldValue::ToBool() const {
    // Text is compared with the word and not parsed as a number, so "1" is false.
    if (const auto* text = As<std::string>()) return EqualAnyCase(*text, "true");
    // Has to come before ToFloat, which gives 0 for an object whether or not there is one.
    if (const auto* object = As<SharedObject>()) return *object != nullptr;
    return ToFloat() != 0;
}

bool FieldValue::operator==(const FieldValue& other) const {
    // Nothing is converted: an int 1 and a float 1 are different values.
    if (Type() != other.Type()) return false;
    // NaN differs even from itself by the usual comparison, so a field that stays NaN would look
    // changed each time, and FieldModifierTweenChanges would keep restarting its tween.
    if (Type() == FieldType::Float && std::isnan(Get<float>())) return std::isnan(other.Get<float>());
    // Equals needs an object on both sides. With a null on either side the comparison below
    // decides, and two nulls are equal.
    if (Type() == FieldType::Object && Get<SharedObject>() && other.Get<SharedObject>())
        return Get<SharedObject>()->Equals(*other.Get<SharedObject>());
    // Sprites and buffers are compared by address, not by content.
    return _payload == other._payload;
}

// All NaNs are equal and objects decide for themselves, so neither adds to the hash.
std::size_t FieldValue::GetHashCode() const {
    const auto hashOf = [this]<class T>(const T& payload) -> std::size_t {
        if constexpr (std::same_as<T, float>)
            return std::isnan(payload) ? 0 : std::hash<float>()(payload);
        else if constexpr (std::same_as<T, SharedObject>)
            return 0;
        else if constexpr (std::same_as<T, Color32> || std::same_as<T, DateTime> || std::same_as<T, TimeSpan>)
            return std::size_t(IntValue()) + std::size_t(LongValue());
        else
            return std::hash<T>()(payload);
    };
    // The index keeps types apart whose payloads hash alike: NaN and an object both give 0, but
    // end as 3 and 12.
    return std::visit(hashOf, _payload) * 31 + _payload.index();
}

void JsonForm<FieldValue>::Read(const Json& json, FieldValue& value, const JsonPlace& place) {
    StoredFieldValue stored;
    ReadValue(json, stored, place);
    // The C++ type of each returned expression picks the payload, so a bool has to be compared
    // with 0 here; the bare IntValue would make it an int.
    value = [&] -> FieldValue {
        switch (stored.Type) {
            case FieldType::String:
                return stored.StringValue;
            case FieldType::Int:
                return stored.IntValue;
            case FieldType::Float:
                return stored.FloatValue;
            case FieldType::Bool:
                return stored.IntValue != 0;
            case FieldType::Color:
                return FieldValue::IntToColor32(stored.IntValue);
            case FieldType::Sprite:
                return stored.SpriteValue.Share();
            case FieldType::DateTime:
                return FieldValue::LongToDateTime(stored.LongValue);
            case FieldType::Uint:
                return stored.UintValue;
            case FieldType::Long:
                return stored.LongValue;
            case FieldType::TimeSpan:
                return FieldValue::LongToTimeSpan(stored.LongValue);
            default:
                return {};  // buffers and objects aren't stored
        }
    }();
    // Held by a shared pointer, so copies of the value carry the path along without copying its
    // text.
    if (value.IsSprite()) value._spritePath = std::make_shared<const std::string>(stored.SpriteValue.Path());
}

Json JsonForm<FieldValue>::Write(const FieldValue& value, Dialect dialect) {
    // IntValue and LongValue give 0 for types they don't cover, so they need no check. A buffer or
    // an object leaves only its type here and is read back as Null.
    StoredFieldValue stored{.Type = value.Type(), .IntValue = value.IntValue(), .LongValue = value.LongValue()};
    if (const auto* number = value.As<std::uint32_t>()) stored.UintValue = *number;
    if (const auto* number = value.As<float>()) stored.FloatValue = *number;
    if (const auto* text = value.As<std::string>()) stored.StringValue = *text;
    // A sprite that was set from code has no path, and its slot stays empty.
    if (value.IsSprite() && value._spritePath) stored.SpriteValue = {*value.As<SharedSprite>(), *value._spritePath};
    return WriteValue(stored, dialect);
}
