/*
 * Takes single comparisons and changes apart and carries them out on values, without keeping any
 * state. Split cuts the text into key, operator and raw right side; the caller turns these into
 * JournalValues and passes them to TryCompare, or to IsRemove and then TryApply. TryCompare and
 * TryApply return whether the operation could be made, and its outcome comes separately in
 * `result`.
 */
#include "Journal/JournalDsl.h"

#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"

#include <span>

#include <fmt/format.h>
#include <unicode/uchar.h>

namespace {

using Comparison = JournalConstants::Comparison;
using Modification = JournalConstants::Modification;

// The earliest operator splits the text; where two begin at the same place, the first of the list wins.
std::optional<JournalDsl::Parts> Split(std::string_view expression, std::span<const std::string_view> operators) {
    for (std::size_t i = 0; i < expression.size(); ++i)
        for (const auto op : operators) {
            if (!expression.substr(i).starts_with(op)) continue;
            const auto key = Trimmed(expression.substr(0, i));
            // An operator at the very start ends the search, even if others follow.
            if (key.empty()) return {};
            return JournalDsl::Parts{std::string(key), std::string(op), std::string(Trimmed(expression.substr(i + op.size())))};
        }
    return {};
}

bool IsWordCharacter(UChar32 character) {
    const auto type = u_charType(character);
    return u_isalpha(character) || type == U_DECIMAL_DIGIT_NUMBER || type == U_NON_SPACING_MARK ||
           type == U_CONNECTOR_PUNCTUATION;
}

bool IsEmptyText(const JournalValue& value) {
    return value.Type == JournalValueType::String && (!value.StringValue || value.StringValue->empty());
}

}  // namespace

std::optional<JournalDsl::Parts> JournalDsl::TryParseComparison(std::string_view expression) {
    // "<=" has to stand before "<" and ">=" before ">", since they begin at the same place: in
    // "$visits >= 3" an earlier ">" would leave "= 3" as the value.
    static constexpr std::string_view operators[] = {
        Comparison::EqualTo,  Comparison::NotEqualTo,           Comparison::LessThanOrEqualTo,
        Comparison::LessThan, Comparison::GreaterThanOrEqualTo, Comparison::GreaterThan};
    return Split(expression, operators);
}

std::optional<JournalDsl::Parts> JournalDsl::TryParseModification(std::string_view expression) {
    // The order is free here: in "$visits += 1" the "+=" begins one character before its "=".
    static constexpr std::string_view operators[] = {Modification::Set, Modification::Decrement, Modification::Increment};
    return Split(expression, operators);
}

bool JournalDsl::IsVariableReference(std::string_view text) {
    // The first character after "$" must be an ASCII letter or "_", while later ones may be word
    // characters of any script: "$1" is no reference, "$a1" is one.
    constexpr std::string_view starts = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz_";
    if (text.size() < 2 || text[0] != '$' || starts.find(text[1]) == std::string_view::npos) return false;
    for (std::size_t place = 2; place < text.size();)
        if (!IsWordCharacter(TakeCharacter(text, place))) return false;
    return true;
}

bool JournalDsl::TryCompare(const JournalValue& current, const std::string& op, const JournalValue& compareTo, bool entryExists,
                            bool& result) {
    result = false;
    const bool asksEquality = op == Comparison::EqualTo || op == Comparison::NotEqualTo;
    // Comparing with empty text asks whether the key exists, so this comes before the type check,
    // which a number would fail. With no entry and "==", false == false gives true.
    if (IsEmptyText(compareTo) && asksEquality) {
        result = entryExists == (op == Comparison::NotEqualTo);
        return true;
    }
    if (current.Type != compareTo.Type) {
        KivoWorldLog.Error(
            fmt::format("Encountered mismatched types ({} vs. {})", EnumName(current.Type), EnumName(compareTo.Type)));
        return false;
    }
    if (asksEquality) {
        // For "!=" the right side is false, so unequal values give true.
        result = AreEqual(current, compareTo) == (op == Comparison::EqualTo);
        return true;
    }
    // Both types are the same by now, so looking at one is enough.
    if (compareTo.Type != JournalValueType::Number) {
        KivoWorldLog.Error(fmt::format("Encountered unsupported type ({}) for an ordering comparison", EnumName(compareTo.Type)));
        return false;
    }
    return TryCompareNumbers(current.NumberValue, op, compareTo.NumberValue, result);
}

// An operator that doesn't order returns false and leaves `result` as it was.
bool JournalDsl::TryCompareNumbers(float left, const std::string& op, float right, bool& result) {
    constexpr float epsilon = JournalConstants::ComparisonEpsilon;
    if (op == Comparison::LessThan)
        result = left < right;
    else if (op == Comparison::LessThanOrEqualTo)
        result = IsLessThanOrApproximatelyEqualTo(left, right, epsilon);
    else if (op == Comparison::GreaterThan)
        result = left > right;
    else if (op == Comparison::GreaterThanOrEqualTo)
        result = IsGreaterThanOrApproximatelyEqualTo(left, right, epsilon);
    else
        return false;
    return true;
}

bool JournalDsl::IsRemove(const std::string& op, const JournalValue& value) {
    return op == Modification::Set && IsEmptyText(value);
}

bool JournalDsl::TryApply(const JournalValue& current, const std::string& op, const JournalValue& operand, JournalValue& result) {
    // Setting ignores the current value and its type; for the default stores,
    // JournalManager::Write turns down a change of type.
    if (op != Modification::Set) return TryApplyDelta(current, op, operand, result);
    result = operand;
    return true;
}

bool JournalDsl::TryApplyDelta(const JournalValue& current, const std::string& op, const JournalValue& operand,
                               JournalValue& result) {
    if (current.Type != JournalValueType::Number || operand.Type != JournalValueType::Number) {
        KivoWorldLog.Error(fmt::format("Encountered non-number types ({}, {}) for an increment/decrement", EnumName(current.Type),
                                       EnumName(operand.Type)));
        return false;
    }
    // Any operator but "+=" subtracts here: 5 with "-=" and 2 gives 3.
    result =
        JournalValue::Number(current.NumberValue + (op == Modification::Increment ? operand.NumberValue : -operand.NumberValue));
    return true;
}
