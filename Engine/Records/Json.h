#pragma once
#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct JsonMember;

// A JSON document as a tree. Members keep their order, whole numbers all 64 bits. A default one is absent, which is not null.
class Json {
public:
    enum class Kind { Absent, Null, Bool, Integer, Number, Text, List, Object };
    using List = std::vector<Json>;
    using Object = std::vector<JsonMember>;

    Json() noexcept;
    Json(std::nullptr_t) noexcept;
    Json(float value);  // prints with a float's few digits
    Json(double value) noexcept;
    Json(std::string text) noexcept;
    Json(std::string_view text);
    Json(const char* text);
    Json(List items) noexcept;
    Json(Object members) noexcept;
    template <std::same_as<bool> T>
    Json(T value) noexcept;
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    Json(T value) noexcept;
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();

    // Throws JsonError with the place of the mistake; the message never quotes the text.
    static Json Parse(std::string_view text);
    std::string Print(bool indented = false) const;

    Kind GetKind() const { return Kind(_value.index()); }
    bool IsAbsent() const { return GetKind() == Kind::Absent; }
    bool IsNull() const { return GetKind() == Kind::Null; }
    bool HasValue() const { return GetKind() > Kind::Null; }
    bool IsText() const { return GetKind() == Kind::Text; }
    bool IsList() const { return GetKind() == Kind::List; }
    bool IsObject() const { return GetKind() == Kind::Object; }

    // The value, or the fallback when it is of another kind.
    bool Bool(bool otherwise = false) const;
    std::int64_t Integer(std::int64_t otherwise = 0) const;
    double Number(double otherwise = 0) const;
    const std::string& Text() const;  // or empty
    const List& Items() const;        // or none
    const Object& Members() const;    // or none

    // What isn't there is absent, at any depth: json["user"]["id"].Integer().
    const Json& operator[](std::string_view name) const;
    const Json& At(std::size_t index) const;

    // An absent or null value becomes an object or a list first.
    Json& Set(std::string_view name, Json value);
    Json& Append(Json item);
    bool Remove(std::string_view name);

    bool operator==(const Json&) const;

private:
    std::variant<std::monostate, std::nullptr_t, bool, std::int64_t, double, std::string, List, Object> _value;
};

struct JsonMember {
    std::string Name;
    Json Value;
    bool operator==(const JsonMember&) const = default;
};

template <std::same_as<bool> T>
Json::Json(T value) noexcept : _value(value) {}
template <std::integral T>
    requires(!std::same_as<T, bool>)
Json::Json(T value) noexcept : _value(std::int64_t(value)) {}

// A text that isn't JSON, or a value that doesn't fit its record. Says where, and never quotes the text.
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
