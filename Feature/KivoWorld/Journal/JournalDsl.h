#pragma once
#include "Journal/JournalValue.h"

// One comparison ("$key >= 3") or change ("$key += 1") of one journal key.
struct JournalDsl {
    struct Parts {
        std::string Key;
        std::string Operator;
        std::string RawValue;
    };
    // Nothing without an operator, or without a key before it.
    static std::optional<Parts> TryParseComparison(std::string_view expression);
    static std::optional<Parts> TryParseModification(std::string_view expression);
    static bool IsVariableReference(std::string_view text);

    // Whether the comparison can be made; logs why not.
    static bool TryCompare(const JournalValue& current, const std::string& op, const JournalValue& compareTo, bool entryExists,
                           bool& result);
    static bool AreEqual(const JournalValue& a, const JournalValue& b) { return a == b; }
    // For the four operators that order. Only "<=" and ">=" have a tolerance.
    static bool TryCompareNumbers(float left, const std::string& op, float right, bool& result);

    // Whether the change takes the key out of the journal.
    static bool IsRemove(const std::string& op, const JournalValue& value);
    // Whether the change can be made; logs why not.
    static bool TryApply(const JournalValue& current, const std::string& op, const JournalValue& operand, JournalValue& result);
    static bool TryApplyDelta(const JournalValue& current, const std::string& op, const JournalValue& operand,
                              JournalValue& result);
};
