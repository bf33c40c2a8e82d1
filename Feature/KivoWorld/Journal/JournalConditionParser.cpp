/*
 * Evaluates a condition text in two passes. Tokenize cuts it into parentheses, joining operators
 * and the conditions between them, and Parser then walks these tokens by recursive descent,
 * handing the text of each condition it reaches to the callback. The parser's methods share one
 * position, which moves forward through Accept or, when the parser gives up, to the end. A refused
 * token stays unread, which is how Evaluate notices leftovers.
 */
#include "Journal/JournalConditionParser.h"

#include "Foundation/KivoWorldLog.h"
#include "Journal/JournalValue.h"
#include "Narrel/NarrelText.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

using Token = JournalConditionParser::Token;
using Logic = JournalConstants::Logic;
using enum JournalConditionParser::TokenType;

// "&&" binds tighter than "||".
class Parser {
public:
    Parser(const std::vector<Token>& tokens, const JournalConditionParser::EvaluateCondition& evaluate)
        : _tokens(tokens), _evaluate(evaluate) {}

    std::size_t Place() const { return _next; }

    // The right side is parsed before `||` looks at `value`; the other way round, a true left side
    // would skip the call and leave its tokens unread.
    bool ParseOrExpression() {
        bool value = ParseAndExpression();
        while (Accept(Or)) value = ParseAndExpression() || value;
        return value;
    }

private:
    bool ParseAndExpression() {
        bool value = ParsePrimaryExpression();
        while (Accept(And)) value = ParsePrimaryExpression() && value;
        return value;
    }

    bool ParsePrimaryExpression() {
        if (_next == _tokens.size()) return Refuse("Encountered unexpected end of expression");
        if (Accept(Condition)) return _evaluate(_tokens[_next - 1].Value);
        // _tokens[_next] exists here: the end was ruled out first, and an Accept that fails
        // doesn't move.
        if (!Accept(LeftParen)) return Refuse("Encountered unexpected token: " + _tokens[_next].Value);
        // 500 open parentheses pass; the next one finds _depth at 500. Each level costs three
        // nested calls.
        if (_depth == DeepestParentheses) return GiveUp("Encountered too many nested parentheses in condition expression");
        ++_depth;
        const bool value = ParseOrExpression();
        --_depth;
        return Accept(RightParen) ? value : Refuse("Encountered missing closing parenthesis in condition expression");
    }

    bool Accept(JournalConditionParser::TokenType type) {
        const bool accepted = _next < _tokens.size() && _tokens[_next].Type == type;
        if (accepted) ++_next;
        return accepted;
    }
    bool Refuse(std::string why) const {
        if (!_hasGivenUp) KivoWorldLog.Error(std::move(why));
        return false;
    }
    // Jumping to the end makes the outer calls return instead of reading on, and the flag silences
    // their complaints about missing parentheses. It is set after Refuse, so that this one message
    // is still logged.
    bool GiveUp(std::string why) {
        Refuse(std::move(why));
        _next = _tokens.size();
        _hasGivenUp = true;
        return false;
    }

    static constexpr int DeepestParentheses = 500;  // the text comes from outside, the stack has an end
    const std::vector<Token>& _tokens;
    const JournalConditionParser::EvaluateCondition& _evaluate;
    std::size_t _next = 0;
    int _depth = 0;
    bool _hasGivenUp = false;
};

// Where the condition that begins here ends. Parentheses inside it stay in it when they balance.
std::size_t FindEndOfCondition(std::string_view text) {
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '(') ++depth;
        // Only a parenthesis without a partner in this condition ends it. In "f(a || b) && c" the
        // depth is 1 at "||", so the condition runs on to "&&".
        if (text[i] == ')' && depth-- == 0) return i;
        if (depth == 0 && (text.substr(i).starts_with(Logic::And) || text.substr(i).starts_with(Logic::Or))) return i;
    }
    return text.size();
}

}  // namespace

bool JournalConditionParser::IsComplexExpression(std::string_view expression) {
    return expression.find_first_of("()") != std::string_view::npos || expression.contains(Logic::And) ||
           expression.contains(Logic::Or);
}

std::vector<Token> JournalConditionParser::Tokenize(std::string_view expression) {
    std::vector<Token> tokens;
    constexpr std::pair<std::string_view, TokenType> signs[] = {
        {"(", LeftParen}, {")", RightParen}, {Logic::And, And}, {Logic::Or, Or}};
    for (auto rest = Trimmed(expression); !rest.empty(); rest = Trimmed(rest)) {
        const auto* sign = std::ranges::find_if(signs, [&](const auto& entry) { return rest.starts_with(entry.first); });
        if (sign != std::end(signs)) {
            tokens.push_back({sign->second, std::string(sign->first)});
            rest.remove_prefix(sign->first.size());
            continue;
        }
        // No sign starts here, so the end is at least one character on and the loop always
        // advances.
        const auto end = FindEndOfCondition(rest);
        tokens.push_back({Condition, std::string(Trimmed(rest.substr(0, end)))});
        rest.remove_prefix(end);
    }
    return tokens;
}

bool JournalConditionParser::Evaluate(const std::string& expression, const EvaluateCondition& evaluateSingleCondition) {
    const auto tokens = Tokenize(expression);
    Parser parser(tokens, evaluateSingleCondition);
    const bool value = parser.ParseOrExpression();
    if (parser.Place() == tokens.size()) return value;
    // The position counts tokens, not characters: "$a == 1)" stops at token 1, the parenthesis.
    KivoWorldLog.Error(fmt::format("Encountered malformed expression: unexpected token '{}' at position {} in '{}'",
                                   tokens[parser.Place()].Value, parser.Place(), expression));
    return false;
}
