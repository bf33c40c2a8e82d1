/*
 * Checks the conditions in a script's header without evaluating them. The text is consumed from
 * the front as comparisons joined by "&&" or "||", with parentheses around them. Each comparison
 * is checked for its form and for kinds that fit, where the caller's function gives the kind of a
 * variable. The first mistake is thrown.
 */
#include "Narrel/NarrelConditions.h"

#include "Narrel/NarrelExpression.h"
#include "Records/TextCase.h"
#include "Text/Trimmed.h"

#include <algorithm>
#include <charconv>

#include <fmt/format.h>

namespace {

NarrelKind KindOfLiteral(std::string_view text) {
    if (text.empty()) return NarrelKind::Any;  // "$name ==" asks whether the variable has no value
    if (EqualAnyCase(text, "true") || EqualAnyCase(text, "false")) return NarrelKind::Bool;
    float number = 0;
    // The whole text has to be a number: "3" is one, while "3a" stops at the "a" and is a text.
    return std::from_chars(text.begin(), text.end(), number).ptr == text.end() ? NarrelKind::Number : NarrelKind::Text;
}

class ConditionChecker {
public:
    ConditionChecker(std::string_view text, const std::function<NarrelKind(const std::string&)>& kindOf)
        : _rest(text), _kindOf(kindOf) {}

    // Whether "&&" binds tighter than "||" makes no difference to a check, so one loop with a
    // depth suffices. A ")" too many isn't accepted at depth 0, stays in _rest and is refused
    // below.
    void CheckAll() {
        do {
            while (Accept("(")) ++_depth;
            CheckComparison(TakeComparison());
            while (_depth > 0 && Accept(")")) --_depth;
        } while (Accept("&&") || Accept("||"));
        if (!_rest.empty()) throw NarrelScriptError(fmt::format("expected '&&' or '||' at '{}'", _rest));
        if (_depth > 0) throw NarrelScriptError("expected ')' at the end of the conditions");
    }

private:
    bool Accept(std::string_view sign) {
        _rest = Trimmed(_rest);
        if (!_rest.starts_with(sign)) return false;
        _rest.remove_prefix(sign.size());
        return true;
    }

    std::string_view TakeComparison() {
        // Signs that don't occur give npos, so the size wins if nothing follows.
        const auto end = std::min({_rest.find("&&"), _rest.find("||"), _rest.find_first_of("()"), _rest.size()});
        const auto comparison = Trimmed(_rest.substr(0, end));
        _rest.remove_prefix(end);
        return comparison;
    }

    void CheckComparison(std::string_view text) const {
        // Longer signs come first; otherwise "<=" would be read as "<" with the value "= 3".
        constexpr std::string_view signs[] = {"==", "!=", "<=", ">=", "<", ">"};
        const auto at = std::min(text.find_first_of("=!<>"), text.size());
        const auto* sign = std::ranges::find_if(signs, [&](auto candidate) { return text.substr(at).starts_with(candidate); });
        // Without a sign the value becomes "=", which the next check refuses. The same check
        // refuses a second comparison, as in "$a < $b < 3".
        const auto value = sign == std::end(signs) ? "=" : Trimmed(text.substr(at + sign->size()));
        if (!text.starts_with('$') || value.find_first_of("=<>&|") != value.npos)
            throw NarrelScriptError(fmt::format("expected one comparison like '$name == true', got '{}'", text));
        if (value.contains('"')) throw NarrelScriptError("expected texts in conditions to stand without quotes");

        const auto left = _kindOf(std::string(Trimmed(text.substr(0, at))));
        const auto right = value.starts_with('$') ? _kindOf(std::string(value)) : KindOfLiteral(value);
        if (left != right && left != NarrelKind::Any && right != NarrelKind::Any)
            throw NarrelScriptError(fmt::format("'{}' compares {} with {}", text, Describe(left), Describe(right)));
        // An empty value can only be compared with "==" or "!=".
        const bool orders = sign->front() == '<' || sign->front() == '>';
        if (orders && (value.empty() || right == NarrelKind::Bool || right == NarrelKind::Text))
            throw NarrelScriptError(fmt::format("'{}' takes numbers, in '{}'", *sign, text));
    }

    std::string_view _rest;
    // Only a reference, so the function has to outlive the checker.
    const std::function<NarrelKind(const std::string&)>& _kindOf;
    int _depth = 0;
};

}  // namespace

void CheckConditions(std::string_view conditions, const std::function<NarrelKind(const std::string&)>& kindOf) {
    ConditionChecker(conditions, kindOf).CheckAll();
}
