/*
 * Checks headers, tags, commands, calls and variables against the vocabulary. Most checks find the
 * type that belongs to a name and hand the value to Check, which runs the registered function for
 * that type and then compares the value with the listed ones. Check also gathers the line ids that
 * accepted values need, so NeededLines is complete only after all scripts went through. The
 * vocabulary is held by reference and must outlive the checker.
 */
#include "Narrel/NarrelTypeChecker.h"

#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"

#include <algorithm>
#include <charconv>
#include <ranges>

#include <fmt/format.h>

namespace {

constexpr std::size_t MostValuesListed = 20;

[[noreturn]] void RefuseUnknown(std::string_view type, std::string_view value, const std::vector<std::string>& known) {
    auto message = fmt::format("unknown {} '{}'", type, value);
    // A long list would bury the message, so above this limit only the unknown name is reported.
    if (!known.empty() && known.size() <= MostValuesListed)
        message += fmt::format("; expected one of: {}", fmt::join(known, ", "));
    throw NarrelScriptError(message);
}

template <class Rule>
const Rule& RuleFor(std::string_view what, const std::string& name, const std::map<std::string, Rule>& rules) {
    // The result refers into `rules`. There is no return after the loop because RefuseUnknown
    // always throws.
    if (const auto found = rules.find(name); found != rules.end()) return found->second;
    std::vector<std::string> known;
    for (const auto& rule : rules) known.push_back(rule.first);
    RefuseUnknown(what, name, known);
}

// The value as the vocabulary spells it.
std::string CheckListed(const std::string& name, const NarrelValueType& type, std::string_view value, bool anyCase) {
    // A type without a list accepts every value.
    if (!type.Values) return std::string(value);
    const auto matches = [&](const std::string& known) { return anyCase ? EqualAnyCase(known, value) : known == value; };
    const auto found = std::ranges::find_if(*type.Values, matches);
    if (found == type.Values->end()) RefuseUnknown(name, value, *type.Values);
    return *found;
}

void CheckInteger(std::string_view value) {
    int number = 0;
    const auto [end, error] = std::from_chars(value.begin(), value.end(), number);
    // Both tests are needed: "12a" parses as 12 but stops before the end, and a number too big for
    // int sets the error. A leading plus sign or space is refused too.
    if (error != std::errc() || end != value.end())
        throw NarrelScriptError(fmt::format("expected a whole number, got '{}'", value));
}

// One unknown name doesn't hide the next: the error has a line for each.
template <class Items>
void CheckEach(const Items& items, const auto& check) {
    std::string problems;
    // Only script errors are collected; any other exception ends the loop at once. Checks may
    // nest, as a bad tag list inside a command does, and then their lines are joined into the
    // outer message.
    for (const auto& item : items) try {
            check(item);
        } catch (const NarrelScriptError& error) { problems += (problems.empty() ? "" : "\n") + std::string(error.what()); }
    if (!problems.empty()) throw NarrelScriptError(problems);
}

}  // namespace

NarrelTypeChecker::NarrelTypeChecker(const NarrelVocabulary& vocabulary, std::map<std::string, TypeCheck> checks)
    : _vocabulary(vocabulary), _checks(std::move(checks)) {
    // These two replace checks of the same name that the caller passed in. The second captures
    // `this`, which would point to the wrong object in a copy.
    AddType("integer", CheckInteger);
    AddType("tags", [this](std::string_view tags) {
        if (_vocabulary.NodeTags.empty()) return;
        CheckEach(SplitTags(tags), [this](const std::string& tag) { RuleFor("node tag", tag, _vocabulary.NodeTags); });
    });
}

void NarrelTypeChecker::Check(const std::string& type, std::string_view value, const std::string& place) {
    // A type may have a function, a vocabulary entry, both or neither; with neither, every value
    // passes.
    if (const auto check = _checks.find(type); check != _checks.end()) check->second(value);
    const auto found = _vocabulary.Types.find(type);
    if (found == _vocabulary.Types.end()) return;
    const auto listed = CheckListed(type, found->second, value, found->second.AnyCase);
    // The id is built from the vocabulary's spelling, so a value typed in other letter case needs
    // the same line. With the pattern "greet_{0}" and the value "Ana" it is "line:greet_Ana".
    // emplace keeps the place that was noted first.
    for (const auto& line : found->second.Lines) _neededLines.emplace("line:" + FillPlaceholders(line, {listed}), place);
}

void NarrelTypeChecker::CheckHeader(const NarrelHeader& header, const std::string& place) {
    // Without declared headers the key itself serves as the type, so a "tags" header still has its
    // tags checked.
    if (_vocabulary.Headers.empty()) return Check(header.Key, header.Value, place);
    const auto type = _vocabulary.Headers.find(header.Key);
    if (type == _vocabulary.Headers.end())
        throw NarrelScriptError(fmt::format("unknown header '{}'; the dialogue begins after an empty line", header.Key));
    Check(type->second, header.Value, place);
}

void NarrelTypeChecker::CheckLineTag(const std::string& tag, const std::string& place) {
    if (_vocabulary.LineTags.empty()) return;
    const auto colon = tag.find(':');
    const auto name = tag.substr(0, colon);
    const auto& type = RuleFor("line tag", name, _vocabulary.LineTags);
    // An empty type means that the tag takes no value. So "mood" is refused if its type is set,
    // and "mood:sad" if it is empty. Only the first colon separates; later ones belong to the
    // value.
    if (type.empty() != (colon == tag.npos))
        throw NarrelScriptError(fmt::format("expected '#{}{}', got '#{}'", name, type.empty() ? "" : ":value", tag));
    if (!type.empty()) Check(type, tag.substr(colon + 1), place);
}

void NarrelTypeChecker::CheckCommand(const NarrelStep::RunCommand& command, const std::string& place) {
    // The command must have at least one word. Unlike headers and tags, commands are refused when
    // the vocabulary lists none.
    const auto rule = _vocabulary.Commands.find(command.Words.front());
    if (rule == _vocabulary.Commands.end()) throw NarrelScriptError(fmt::format("unknown command '{}'", command.Words.front()));
    const auto& types = rule->second.Arguments;
    const auto given = command.Words.size() - 1;
    // With three types of which one is optional, two or three arguments pass: 1 + 1 is less than
    // 3, and 4 is more than 3. Adding on the left avoids an unsigned subtraction that could wrap.
    if (given + rule->second.Optional < types.size() || given > types.size())
        throw NarrelScriptError(
            fmt::format("'{}' takes these arguments: {}; got {}", rule->first, fmt::join(types, ", "), given));
    CheckEach(std::views::iota(std::size_t(0), given), [&](std::size_t i) {
        const auto& word = command.Words[i + 1];
        // A word with a placeholder gets its value when the script runs, so it can't be compared
        // here. Without substitutions a brace is ordinary text and is checked.
        const bool isComputed = command.Substitutions > 0 && word.contains('{');
        if (!isComputed) Check(types[i], word, place);
    });
}

// Only calls whose arguments are all constants can be checked.
void NarrelTypeChecker::CheckCalls(std::span<const NarrelStep::Any> expression, const std::string& place) {
    const auto isConstant = [](const NarrelStep::Any& step) { return std::holds_alternative<NarrelStep::Push>(step); };
    CheckEach(std::views::iota(std::size_t(0), expression.size()), [&](std::size_t i) {
        const auto* call = std::get_if<NarrelStep::Call>(&expression[i]);
        if (!call || call->Arguments == 0 || !_vocabulary.Subjects.contains(call->Function)) return;
        // Looks at as many steps before the call as it has arguments. If all are pushes, they are
        // exactly its arguments. For f(1, g(2)) the two steps before the call of f are the push of
        // 2 and the call of g, so f is skipped. The expression must hold the steps for the
        // arguments of its calls, or the span would be cut out of range.
        const auto arguments = expression.first(i).last(std::size_t(call->Arguments));
        if (!std::ranges::all_of(arguments, isConstant)) return;
        // Only the argument pushed first names the subject; the others aren't checked.
        Check(_vocabulary.Subjects.at(call->Function), ToText(std::get<NarrelStep::Push>(arguments.front()).Value), place);
    });
}

void NarrelTypeChecker::CheckVariable(const std::string& name) const {
    const auto gap = name.find("__");
    // For "trust__Ana" the subject is "trust" and the value "Ana". A name without a gap is looked
    // up whole, and one whose first part is no subject passes as an ordinary variable.
    const auto subject = _vocabulary.Subjects.find(name.substr(0, gap));
    if (subject == _vocabulary.Subjects.end()) return;
    if (gap == name.npos) throw NarrelScriptError(fmt::format("expected '{}__' and a {}", name, subject->second));
    const auto type = _vocabulary.Types.find(subject->second);
    // Letter case always matters in the name of a variable.
    if (type != _vocabulary.Types.end()) CheckListed(type->first, type->second, name.substr(gap + 2), false);
}

void NarrelTypeChecker::CheckNeededHeaders(const NarrelNode& node) const {
    // Stops at the first header that is missing. One that is present with an empty value is
    // enough.
    for (const auto& [tag, rule] : _vocabulary.NodeTags)
        for (const auto& header : rule.Headers)
            if (node.HasTag(tag) && !node.FindHeader(header))
                throw NarrelScriptError(fmt::format("a node tagged '{}' needs the header '{}'", tag, header));
}

std::string NarrelTypeChecker::OptionTypeOf(const NarrelNode& node) const {
    // When several tags of the node set a type for options, the first in the map's order of names
    // wins, not the first written in the node.
    for (const auto& [tag, rule] : _vocabulary.NodeTags)
        if (!rule.Options.empty() && node.HasTag(tag)) return rule.Options;
    return {};
}
