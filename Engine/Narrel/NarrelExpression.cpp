/*
 * Compiles an expression in a single pass into steps for a stack machine, without a syntax tree:
 * operands come first, then the call that uses them, so "1 + 2 * 3" becomes push 1, push 2, push
 * 3, call "multiply", call "add". The parsing methods consume text from the front of _rest, append
 * steps that leave one value on the stack and return its kind. Operators and named functions both
 * end in Call, which checks those kinds against the signature. On an error the steps appended so
 * far stay in the caller's list.
 */
#include "Narrel/NarrelExpression.h"

#include <charconv>

#include <fmt/format.h>

namespace {

struct Operator {
    std::string_view Sign;
    std::string_view Function;
    int Binding;  // the higher, the tighter
};

// Longer signs first, so that "<=" isn't read as "<".
constexpr Operator Operators[] = {
    {"||", "or", 1},        {"&&", "and", 2},           {"==", "equal", 3},
    {"!=", "not_equal", 3}, {"<=", "less_or_equal", 4}, {">=", "greater_or_equal", 4},
    {"<", "less", 4},       {">", "greater", 4},        {"+", "add", 5},
    {"-", "subtract", 5},   {"*", "multiply", 6},       {"/", "divide", 6},
};

bool IsNameCharacter(char character) {
    return character == '_' || (character >= '0' && character <= '9') || ((character | 0x20) >= 'a' && (character | 0x20) <= 'z');
}

class Parser {
public:
    Parser(std::string_view text, const NarrelNames& names, NarrelSteps& steps) : _rest(text), _names(names), _steps(steps) {}

    NarrelKind ParseAll() {
        const auto kind = Parse(0);
        if (!_rest.empty()) throw NarrelScriptError(fmt::format("expected the end of the expression at '{}'", _rest));
        return kind;
    }

private:
    // Operators that bind tighter than `binding`, from left to right.
    NarrelKind Parse(int binding) {
        auto left = ParseOperand();
        while (const auto* next = FindOperator()) {
            // Equal binding stops too, which groups from the left: in "8 - 3 - 2" the inner
            // Parse(5) returns after 3, giving (8 - 3) - 2 = 3. In "1 + 2 * 3" it goes on, as 6 is
            // above 5.
            if (next->Binding <= binding) break;
            Accept(next->Sign);
            // Both sides are computed at run time, even for "&&" and "||"; the right one isn't
            // skipped when the left decides the result.
            const auto right = Parse(next->Binding);
            left = Call(std::string(next->Function), next->Sign, {left, right});
        }
        return left;
    }

    NarrelKind ParseOperand() {
        if (Accept("(")) {
            const auto kind = Parse(0);
            Expect(")");
            return kind;
        }
        // Takes a single operand, so "!$a == $b" means "(!$a) == $b".
        if (Accept("!")) return Call("not", "!", {ParseOperand()});
        if (!_rest.empty() && _rest.front() == '"') return ParseText();
        if (Accept("$")) {
            const auto name = "$" + TakeName();
            const auto kind = _names.Variable(name);
            if (!kind) throw NarrelScriptError(fmt::format("unknown variable '{}'", name));
            _steps.push_back(NarrelStep::PushVariable{name});
            return *kind;
        }
        // Comes before the minus sign below, so that "-5" is a single push; "-$x" is compiled as 0
        // - $x.
        if (const auto number = TakeNumber()) return Push(*number, NarrelKind::Number);
        if (Accept("-")) {
            // Zero must go on the stack before the operand's steps, as it is the left side of the
            // subtraction.
            Push(0.0f, NarrelKind::Number);
            return Call("subtract", "-", {NarrelKind::Number, ParseOperand()});
        }
        const auto name = TakeName();
        if (name == "true" || name == "false") return Push(name == "true", NarrelKind::Bool);
        if (name.empty()) throw NarrelScriptError(fmt::format("expected a value at '{}'", _rest));
        return ParseCall(name);
    }

    NarrelKind ParseText() {
        std::string text;
        for (std::size_t i = 1; i < _rest.size(); ++i) {
            if (_rest[i] == '"') {
                Skip(i + 1);
                return Push(std::move(text), NarrelKind::Text);
            }
            // A backslash keeps the next character as it is: \" gives a quote and \n the letter n.
            if (_rest[i] == '\\' && i + 1 < _rest.size()) ++i;
            text += _rest[i];
        }
        throw NarrelScriptError("expected a closing quote");
    }

    NarrelKind ParseCall(const std::string& name) {
        Expect("(");
        std::vector<NarrelKind> arguments;
        if (!Accept(")")) {
            do arguments.push_back(Parse(0));
            while (Accept(","));
            Expect(")");
        }
        return Call(name, name, arguments);
    }

    // Checks what is known at compile time. `function` is looked up, while `shown` is what the
    // author typed, such as "&&" for "and". An argument of kind Any passes here, and its real kind
    // is checked when the call runs.
    NarrelKind Call(const std::string& function, std::string_view shown, const std::vector<NarrelKind>& arguments) {
        const auto* signature = _names.Function(function);
        if (!signature) throw NarrelScriptError(fmt::format("unknown function '{}'", shown));
        const auto& parameters = signature->Parameters;
        if (parameters.size() != arguments.size())
            throw NarrelScriptError(fmt::format("'{}' takes {} argument(s), got {}", shown, parameters.size(), arguments.size()));
        for (std::size_t i = 0; i < arguments.size(); ++i)
            if (!CanBe(arguments[i], parameters[i]))
                throw NarrelScriptError(
                    fmt::format("'{}' takes {}, got {}", shown, Describe(parameters[i]), Describe(arguments[i])));
        // Equality takes any two kinds by its signature, so the mismatch in "1 == true" has to be
        // caught here.
        const bool isComparison = function == "equal" || function == "not_equal";
        if (isComparison && !CanBe(arguments[0], arguments[1]))
            throw NarrelScriptError(
                fmt::format("'{}' compares {} with {}", shown, Describe(arguments[0]), Describe(arguments[1])));

        _steps.push_back(NarrelStep::Call{function, static_cast<int>(arguments.size())});
        if (function == "add") {  // numbers add up, everything else is joined as text
            // 1 + 2 is a number; a variable of unknown kind plus 1 may be either, hence Any; true
            // + 1 can only be text.
            const bool areNumbers = arguments[0] == NarrelKind::Number && arguments[1] == NarrelKind::Number;
            const bool mayBeNumbers = CanBe(arguments[0], NarrelKind::Number) && CanBe(arguments[1], NarrelKind::Number);
            return areNumbers ? NarrelKind::Number : mayBeNumbers ? NarrelKind::Any : NarrelKind::Text;
        }
        return signature->Result;
    }
    static bool CanBe(NarrelKind given, NarrelKind wanted) {
        return given == wanted || given == NarrelKind::Any || wanted == NarrelKind::Any;
    }

    NarrelKind Push(NarrelValue value, NarrelKind kind) {
        _steps.push_back(NarrelStep::Push{std::move(value)});
        return kind;
    }

    void Skip(std::size_t count) {
        _rest.remove_prefix(count);
        // Without the min, blanks at the end would give npos, and removing more than the view
        // holds is undefined.
        _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t"), _rest.size()));
    }
    bool Accept(std::string_view sign) {
        Skip(0);
        if (!_rest.starts_with(sign)) return false;
        Skip(sign.size());
        return true;
    }
    void Expect(std::string_view sign) {
        if (!Accept(sign)) throw NarrelScriptError(fmt::format("expected '{}' at '{}'", sign, _rest));
    }
    const Operator* FindOperator() const {
        for (const auto& candidate : Operators)
            if (_rest.starts_with(candidate.Sign)) return &candidate;
        return nullptr;
    }
    std::string TakeName() {
        std::size_t length = 0;
        while (length < _rest.size() && IsNameCharacter(_rest[length])) ++length;
        std::string name(_rest.substr(0, length));
        Skip(length);
        return name;
    }
    std::optional<float> TakeNumber() {
        float number = 0;
        const auto digits = _rest.find_first_not_of('-');
        // The first character that isn't "-" must be a digit at place 0 or 1, so "--5" isn't a
        // number and from_chars can't accept "inf" or "nan".
        if (digits > 1 || digits >= _rest.size() || _rest[digits] < '0' || _rest[digits] > '9') return {};
        const auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
        if (error != std::errc()) throw NarrelScriptError(fmt::format("the number at '{}' is too large", _rest));
        Skip(end - _rest.data());
        return number;
    }

    std::string_view _rest;
    const NarrelNames& _names;
    NarrelSteps& _steps;
};

}  // namespace

NarrelKind CompileExpression(std::string_view text, const NarrelNames& names, NarrelSteps& steps) {
    return Parser(text, names, steps).ParseAll();
}
