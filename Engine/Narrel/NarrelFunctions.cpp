/*
 * Holds the functions behind the operators of dialogue expressions and runs them by name. The
 * constructor registers them with their signatures, FindSignature lets a caller check a call in
 * advance, and Call converts the arguments to the kinds of the signature before it runs the
 * function. The function bodies rely on that conversion. An empty value counts as false, 0 or ""
 * wherever one of these kinds is wanted.
 */
#include "Narrel/NarrelFunctions.h"

#include <concepts>
#include <stdexcept>

#include <fmt/format.h>

namespace {

constexpr std::size_t LongestJoinedText = 65536;  // a script that doubles a text in a loop must not use up the memory

float Number(const NarrelValue& value) { return std::get<float>(value); }
bool Flag(const NarrelValue& value) { return std::get<bool>(value); }

// Gives an empty side the kind of the other one, so an empty value equals false, 0 or "".
// Different kinds stay as they are and compare as unequal; two empty values are equal.
bool AreEqual(NarrelValue a, NarrelValue b) {
    if (a.index() == 0) std::swap(a, b);
    TakeKind(b, static_cast<NarrelKind>(a.index()));
    return a == b;
}

}  // namespace

bool TakeKind(NarrelValue& value, NarrelKind kind) {
    // The casts rely on NarrelKind listing its kinds in the order of the alternatives of
    // NarrelValue, with the empty one first, in the place of Any.
    if (kind == NarrelKind::Any || value.index() == static_cast<std::size_t>(kind)) return true;
    if (value.index() != 0) return false;
    if (kind == NarrelKind::Bool) value = false;
    if (kind == NarrelKind::Number) value = 0.0f;
    if (kind == NarrelKind::Text) value = std::string();
    return true;
}

std::string Describe(NarrelKind kind) {
    constexpr const char* names[] = {"a value", "true or false", "a number", "a text"};
    return names[static_cast<int>(kind)];
}

NarrelFunctions::NarrelFunctions() {
    using enum NarrelKind;
    using Arguments = std::span<const NarrelValue>;
    const auto addNumeric = [this](const char* name, auto compute) {
        constexpr bool compares = std::same_as<decltype(compute(1.0f, 1.0f)), bool>;
        Add(name, {{Number, Number}, compares ? Bool : Number},
            [compute](Arguments a) -> NarrelValue { return compute(::Number(a[0]), ::Number(a[1])); });
    };
    addNumeric("less", std::less<float>());
    addNumeric("less_or_equal", std::less_equal<float>());
    addNumeric("greater", std::greater<float>());
    addNumeric("greater_or_equal", std::greater_equal<float>());
    addNumeric("subtract", std::minus<float>());
    addNumeric("multiply", std::multiplies<float>());
    addNumeric("divide", [](float a, float b) {
        if (b == 0) throw std::runtime_error("division by zero");
        return a / b;
    });
    Add("add", {{Any, Any}, Any}, [](Arguments a) -> NarrelValue {
        // Copies, since TakeKind may change one side before the other fails: empty plus "x" must
        // join the empty value, not a 0. Two empty values add up to 0.
        NarrelValue left = a[0], right = a[1];
        if (TakeKind(left, Number) && TakeKind(right, Number)) return ::Number(left) + ::Number(right);
        auto joined = ToText(a[0]) + ToText(a[1]);
        if (joined.size() > LongestJoinedText)
            throw std::runtime_error(fmt::format("a text grew longer than {} bytes", LongestJoinedText));
        return joined;
    });
    Add("equal", {{Any, Any}, Bool}, [](Arguments a) { return AreEqual(a[0], a[1]); });
    Add("not_equal", {{Any, Any}, Bool}, [](Arguments a) { return !AreEqual(a[0], a[1]); });
    Add("and", {{Bool, Bool}, Bool}, [](Arguments a) { return Flag(a[0]) && Flag(a[1]); });
    Add("or", {{Bool, Bool}, Bool}, [](Arguments a) { return Flag(a[0]) || Flag(a[1]); });
    Add("not", {{Bool}, Bool}, [](Arguments a) { return !Flag(a[0]); });
}

const NarrelSignature* NarrelFunctions::FindSignature(const std::string& name) const {
    const auto found = _entries.find(name);
    // Adding entries doesn't move the existing ones in an unordered_map, so the pointer stays
    // valid after a later Add.
    return found == _entries.end() ? nullptr : &found->second.Signature;
}

void NarrelFunctions::Add(std::string name, NarrelSignature signature, Function function) {
    // The constructor has added the operators by the time others can call this, so they can't be
    // replaced.
    _entries.emplace(std::move(name), Entry{std::move(signature), std::move(function)});
}

NarrelValue NarrelFunctions::Call(const std::string& name, std::vector<NarrelValue> arguments) const {
    const auto found = _entries.find(name);
    if (found == _entries.end()) throw std::runtime_error(fmt::format("unknown function '{}'", name));
    const auto& parameters = found->second.Signature.Parameters;
    if (arguments.size() != parameters.size())
        throw std::runtime_error(
            fmt::format("function '{}' takes {} argument(s), got {}", name, parameters.size(), arguments.size()));
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const auto kind = parameters[i];
        // Converts in place, which is why the arguments are passed by value; the message counts
        // them from 1.
        if (!TakeKind(arguments[i], kind))
            throw std::runtime_error(fmt::format("argument {} of function '{}' is '{}', expected {}", i + 1, name,
                                                 ToText(arguments[i]), Describe(kind)));
    }
    return found->second.Run(arguments);
}
