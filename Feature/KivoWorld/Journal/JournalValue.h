#pragma once
#include <optional>
#include <string>
#include <string_view>

// A text that may be absent, which is not the same as empty.
using JournalText = std::optional<std::string>;

enum class JournalValueType { None, Bool, Number, String };

// One thing that the journal remembers.
struct JournalValue {
    JournalValueType Type = JournalValueType::None;
    bool BoolValue = false;
    float NumberValue = 0;
    JournalText StringValue = {};

    static JournalValue Bool(bool value);
    static JournalValue Number(float value);
    static JournalValue String(JournalText value);
    static JournalValue GetDefault(JournalValueType type);  // what a missing entry reads as

    JournalText ToString() const;
    bool operator==(const JournalValue& other) const;  // numbers within the journal's tolerance
    std::size_t GetHashCode() const;
};

// What a store tells its listeners about each effective write or erase.
struct JournalChange {
    std::string Key;
    JournalValue OldValue;
    JournalValue NewValue;
    bool Removed = false;
};

struct JournalConstants {
    static constexpr std::string_view KeyPrefix = "$";
    static constexpr float ComparisonEpsilon = 1e-5f;  // two numbers this close are equal

    struct Comparison {
        static constexpr std::string_view EqualTo = "==", NotEqualTo = "!=";
        static constexpr std::string_view LessThan = "<", LessThanOrEqualTo = "<=";
        static constexpr std::string_view GreaterThan = ">", GreaterThanOrEqualTo = ">=";
    };
    struct Modification {
        static constexpr std::string_view Set = "=", Increment = "+=", Decrement = "-=";
    };
    struct Logic {
        static constexpr std::string_view And = "&&", Or = "||";
    };
};

struct JournalValueParsing {
    // "true" and "false" in any letter case are Bools, what reads as a number is one, all else is a String.
    static JournalValue Parse(const JournalText& raw);
};
