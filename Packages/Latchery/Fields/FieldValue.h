#pragma once
#include "Latchery/Text/CharArray.h"
#include "Latchery/Text/DateTime.h"
#include "Maths/Color.h"
#include "Records/JsonForm.h"

#include <memory>
#include <typeinfo>
#include <variant>

class Sprite;

// Files store these numbers.
enum class FieldType : std::uint8_t {
    Null,
    String,
    Int,
    Float,
    Bool,
    Color,
    Sprite,
    DateTime,
    CharArray,
    Uint,
    Long,
    TimeSpan,
    Object
};

// Anything else that a field can hold.
struct IFieldObject {
    virtual ~IFieldObject() = default;
    virtual std::string ToString() const = 0;
    virtual bool Equals(const IFieldObject& other) const { return this == &other; }
};

// The value of a field. A CharArray belongs to whoever gave the value, who overwrites it with the next one.
class FieldValue {
public:
    // In the order of FieldType.
    using Payload = std::variant<std::monostate, std::string, std::int32_t, float, bool, Color32, std::shared_ptr<Sprite>,
                                 DateTime, std::shared_ptr<const CharArray>, std::uint32_t, std::int64_t, TimeSpan,
                                 std::shared_ptr<const IFieldObject>>;

    FieldValue() = default;
    template <class T>
        requires std::constructible_from<Payload, T>
    FieldValue(T value) : _payload(std::move(value)) {}
    FieldValue(Color color) : _payload(ToColor32(color)) {}

    static FieldValue Create(auto value) { return FieldValue(std::move(value)); }
    static FieldValue Null() { return {}; }

    const std::type_info* ObjectType = nullptr;  // travels with the value, for whoever made it; not compared

    FieldType Type() const { return FieldType(_payload.index()); }
    bool IsNull() const { return Type() == FieldType::Null; }
    bool IsInt() const { return Type() == FieldType::Int; }
    bool IsFloat() const { return Type() == FieldType::Float; }
    bool IsColor() const { return Type() == FieldType::Color; }
    bool IsSprite() const { return Type() == FieldType::Sprite; }
    bool IsDateTime() const { return Type() == FieldType::DateTime; }
    bool IsCharArray() const { return Type() == FieldType::CharArray; }
    bool IsLong() const { return Type() == FieldType::Long; }
    bool IsTimeSpan() const { return Type() == FieldType::TimeSpan; }
    // The payload, or null if it is of another type.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&_payload);
    }
    // Of an int, a bool or a color; 0 for all others.
    std::int32_t IntValue() const;
    bool BoolValue() const { return IntValue() != 0; }
    Color ColorValue() const { return ToColor(IntToColor32(IntValue())); }
    void SetColorValue(Color color) { _payload = ToColor32(color); }
    // Of a long, a date or a span; 0 for all others.
    std::int64_t LongValue() const;
    DateTime DateTimeValue() const { return LongToDateTime(LongValue()); }
    TimeSpan TimeSpanValue() const { return LongToTimeSpan(LongValue()); }

    // A color is none of the three, and times and buffers are only text: these throw std::out_of_range.
    std::string ToString() const;
    float ToFloat() const;
    bool ToBool() const;

    bool operator==(const FieldValue& other) const;
    std::size_t GetHashCode() const;

    // 0xRRGGBBAA
    static Color32 IntToColor32(std::int32_t packed);
    static std::int32_t Color32ToInt(Color32 color);
    static DateTime LongToDateTime(std::int64_t stored) { return DateTime::FromBinary(stored); }
    static TimeSpan LongToTimeSpan(std::int64_t ticks) { return TimeSpan(ticks); }

private:
    friend struct JsonForm<FieldValue>;

    template <class T>
    const T& Get() const {
        return std::get<T>(_payload);
    }
    [[noreturn]] void Reject(std::string_view wanted) const;

    Payload _payload;
    std::shared_ptr<const std::string> _spritePath;  // of a value that was read from a file, so that it can be written again
};

template <>
struct std::hash<FieldValue> {
    std::size_t operator()(const FieldValue& value) const { return value.GetHashCode(); }
};

// In files its type and the payload's field: {"type": "Float", "floatValue": 0.5}.
template <>
struct JsonForm<FieldValue> {
    static void Read(const Json& json, FieldValue& value, const JsonPlace& place);
    static Json Write(const FieldValue& value, Dialect dialect);
};
