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
    // Whether the change takes the key out of the journal.
    static bool IsRemove(const std::string& op, const JournalValue& value);
    static bool TryApplyDelta(const JournalValue& current, const std::string& op, const JournalValue& operand,
                              JournalValue& result);
};
