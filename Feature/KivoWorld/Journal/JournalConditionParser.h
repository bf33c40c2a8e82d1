#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Joins single conditions with "&&", "||" and parentheses. Every condition is evaluated, whatever the others gave.
struct JournalConditionParser {
    enum class TokenType { Condition, And, Or, LeftParen, RightParen };
    struct Token {
        TokenType Type;
        std::string Value;
    };
    using EvaluateCondition = std::function<bool(const std::string&)>;

    static bool IsComplexExpression(std::string_view expression);
    static std::vector<Token> Tokenize(std::string_view expression);
    static bool Evaluate(const std::string& expression, const EvaluateCondition& evaluateSingleCondition);
};
