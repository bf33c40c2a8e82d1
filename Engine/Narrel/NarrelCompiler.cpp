/*
 * Compiles plain dialogue scripts into programs of steps, with tables of their texts, tags and
 * hints. A builder goes over the scripts in passes: it collects the names of nodes and variables,
 * compiles the computed variables, checks outside references, builds the nodes and finally reports
 * line ids that are still wanted. The order matters, because later passes look up names that
 * earlier ones entered. Within a node, indentation cuts the lines into blocks that are compiled
 * recursively. Their steps are appended to the current node, and jumps get their destinations once
 * these are known.
 */
#include "Narrel/NarrelCompiler.h"

#include "Narrel/NarrelConditions.h"
#include "Narrel/NarrelExpression.h"
#include "Narrel/NarrelText.h"
#include "Narrel/NarrelTypeChecker.h"

#include <algorithm>
#include <ranges>
#include <set>
#include <span>

#include <fmt/format.h>

namespace {

// Text is a view into the script, which has to outlive its lines. Indentation counts characters,
// so a tab weighs as much as one space.
struct ScriptLine {
    int Number;
    std::size_t Indentation;
    std::string_view Text;  // empty for a blank line
};
using ScriptLines = std::span<const ScriptLine>;

std::vector<ScriptLine> SplitLines(std::string_view script) {
    std::vector<ScriptLine> lines;
    for (int number = 1; !script.empty(); ++number) {
        const auto end = std::min(script.find('\n'), script.size());
        const auto line = script.substr(0, end);
        // The last line may lack its line break; end + 1 would then lie beyond the script, and
        // remove_prefix must not go there.
        script.remove_prefix(std::min(end + 1, script.size()));
        const auto text = Trimmed(line);
        if (!text.starts_with("//")) lines.push_back({number, std::min(line.find_first_not_of(" \t"), line.size()), text});
    }
    return lines;
}

// "[name]" begins a node.
std::string_view NodeName(const ScriptLine& line) {
    // An indented "[name]" is no node. "[]" gives an empty name like any ordinary line, so callers
    // take an empty result for "no node".
    const bool isNode = line.Indentation == 0 && line.Text.starts_with('[') && line.Text.ends_with(']');
    return isNode ? Trimmed(line.Text.substr(1, line.Text.size() - 2)) : std::string_view();
}

// "<<if $x>>" gives "if $x".
std::optional<std::string_view> CommandIn(std::string_view text) {
    // The two signs can't overlap, so there are at least four characters and the subtraction below
    // can't wrap. "<<>>" gives an empty command rather than none.
    if (!text.starts_with("<<") || !text.ends_with(">>")) return {};
    return Trimmed(text.substr(2, text.size() - 4));
}

// Whether the text begins with the word, which is cut off.
bool TakeWord(std::string_view& text, std::string_view word) {
    // Only a whole word counts: "iffy" doesn't begin with "if", while "if" alone leaves an empty
    // text. On failure the text is untouched, so that callers can try one word after another.
    if (!text.starts_with(word) || (text.size() > word.size() && text[word.size()] != ' ')) return false;
    text = Trimmed(text.substr(word.size()));
    return true;
}

// Cuts the next line and everything indented below it from a block.
struct Statement {
    ScriptLine Head;
    ScriptLines Below;
};
// The block must not be empty. With indentations 0, 4, 8, 0 the head is the first line, the next
// two are below it, and the block keeps the last. At least the head is cut off, which is what
// brings the loops over a block to their end.
Statement TakeStatement(ScriptLines& block) {
    const auto& head = block.front();
    std::size_t end = 1;
    while (end < block.size() && block[end].Indentation > head.Indentation) ++end;
    const Statement statement{head, block.subspan(1, end - 1)};
    block = block.subspan(end);
    return statement;
}

// An option deeper than the given indentation doesn't count, as it belongs to a statement above
// it.
bool IsOption(ScriptLines block, std::size_t indentation) {
    return !block.empty() && block.front().Indentation == indentation && block.front().Text.starts_with("> ");
}

// Signs that no dialogue begins with: without these checks a slip of the pen would be spoken.
constexpr std::pair<std::string_view, std::string_view> Slips[] = {
    {"<<", "expected '>>' at the end of the line"},
    {">", "expected a space after '>'"},
    {"~", "expected a translation to be indented right below its line"},
    {"[", "expected '[node]' at the very beginning of the line"},
};

// Holds the state of one compilation. The lambdas stored in _types and _names capture this, so a
// builder has to stay where it was made and can't be copied or moved.
class ScriptBuilder {
public:
    ScriptBuilder(const NarrelVocabulary& vocabulary, std::map<std::string, NarrelCompiler::Check> checks)
        : _vocabulary(vocabulary), _types(vocabulary, std::move(checks)) {
        // The set is read when a check runs, not here. It is complete once Declare has seen all
        // scripts, so a script may name a node that comes later.
        _types.AddType("node", [this](std::string_view name) {
            if (!_nodes.contains(std::string(name))) Refuse("there is no node '{}'", name);
        });
        _types.AddType("conditions", [this](std::string_view conditions) {
            CheckConditions(conditions,
                            [this](const std::string& name) { return KindOrReport([&] { return KindOfStored(name); }); });
        });
        _names.Variable = [this](const std::string& name) { return KindOrReport([&] { return KindOf(name); }); };
        // A function of the vocabulary hides one of the same name in _operators.
        _names.Function = [this](const std::string& name) -> const NarrelSignature* {
            const auto found = _vocabulary.Functions.find(name);
            return found == _vocabulary.Functions.end() ? _operators.FindSignature(name) : &found->second;
        };
    }

    NarrelDay Day;

    // Collects the names that other scripts may use. Computed variables wait until all others are known.
    void Declare(const std::string& project, const std::string& file, const std::vector<ScriptLine>& lines) {
        _file = file;
        auto& program = FindProgram(project);
        bool inNodes = false;
        for (const auto& line : lines) {
            Try(line, [&] {
                const auto node = NodeName(line);
                // This is set before a repeated node is refused; otherwise the lines below that
                // node would be taken for variables.
                inNodes |= !node.empty();
                if (!node.empty() && !_nodes.insert(std::string(node)).second) Refuse("node '{}' comes twice", node);
                if (!inNodes && !line.Text.empty()) DeclareVariable(program, line);
            });
        }
    }

    // Runs after Declare has seen all scripts, so that expressions can read variables of any of
    // them. The kind found here replaces the provisional one from DeclareVariable. A computed
    // variable that reads a later one still sees the provisional kind.
    void DeclareComputed() {
        for (const auto& waiting : _computed) {
            _file = waiting.File;
            Try(waiting.Line, [&] {
                // The variable joins its program only if its expression compiles; a refusal leaves
                // the program without it.
                NarrelSmartVariable variable{waiting.Name, {}};
                _variables[waiting.Name] = Compile(waiting.Expression, variable.Steps);
                FindProgram(waiting.Project).SmartVariables.push_back(std::move(variable));
            });
        }
    }

    // Skips the variables, which Declare has handled, and then cuts the lines into nodes, each
    // reaching from its name to the line before the next name.
    void Build(const std::string& project, const std::string& file, ScriptLines lines,
               const std::vector<const NarrelGlossary*>& glossaries) {
        _file = file;
        _glossaries = glossaries;
        while (!lines.empty() && NodeName(lines.front()).empty()) lines = lines.subspan(1);
        while (!lines.empty()) {
            std::size_t end = 1;
            while (end < lines.size() && NodeName(lines[end]).empty()) ++end;
            FindProgram(project).Nodes.push_back(BuildNode(lines.first(end)));
            lines = lines.subspan(end);
        }
    }

    void CheckReference(const std::string& place, const std::string& type, const std::string& value) {
        try {
            _types.Check(type, value, place);
        } catch (const NarrelScriptError& error) { Day.Problems.push_back(place + ": " + error.what()); }
    }

    // Has to come after the last Build, since only then are all texts entered.
    void ReportMissingLines() {
        for (const auto& [id, place] : _types.NeededLines())
            if (!Day.Texts.contains(id))
                Day.Problems.push_back(fmt::format("{}: expected a line tagged #{} somewhere", place, id));
    }

private:
    struct ComputedVariable {
        std::string Project, File, Name;
        ScriptLine Line;
        std::string_view Expression;
    };

    template <class... Arguments>
    [[noreturn]] static void Refuse(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
        throw NarrelScriptError(fmt::format(format, std::forward<Arguments>(arguments)...));
    }

    // One mistake doesn't hide the next: the line is reported, and compiling goes on after it.
    void Try(const auto& action) {
        try {
            action();
        } catch (const NarrelScriptError& error) { Report(error.what()); }
    }
    // Calls may nest, as when a branch is compiled inside its "if". Problems inside are placed at
    // the inner line, and the outer number returns afterwards, so that later problems of the outer
    // statement are placed correctly.
    void Try(const ScriptLine& line, const auto& action) {
        const int outerLine = std::exchange(_line, line.Number);
        Try(action);
        _line = outerLine;
    }
    void Report(std::string_view problems) {  // one a line
        for (const auto problem : std::views::split(problems, '\n'))
            Day.Problems.push_back(fmt::format("{}: {}", Place(), std::string_view(problem)));
    }
    std::string Place() const { return fmt::format("{}:{}", _file, _line); }

    // Adding a program can move the others in memory, so a returned reference holds only until a
    // new name is asked for.
    NarrelProgram& FindProgram(const std::string& name) {
        for (auto& program : Day.Programs)
            if (program.Name == name) return program;
        Day.Programs.emplace_back().Name = name;
        return Day.Programs.back();
    }

    std::optional<NarrelKind> FindVariable(const std::string& name) const {
        // Variables of the scripts come before those of the vocabulary.
        if (const auto own = _variables.find(name); own != _variables.end()) return own->second;
        // The vocabulary is asked for the part before "__": "$met__anna" is looked up as "$met".
        // Without "__" find gives npos, and the whole name is used. CheckVariable then gets the
        // full name.
        const auto found = _vocabulary.Variables.find(name.substr(0, name.find("__")));
        if (found == _vocabulary.Variables.end()) return {};
        _types.CheckVariable(name);
        return found->second;
    }

    NarrelKind KindOf(const std::string& name) const {
        const auto kind = FindVariable(name);
        if (!kind) Refuse("unknown variable '{}'", name);
        return *kind;
    }

    // Refuses computed variables, which FindVariable knows as well as the stored ones.
    NarrelKind KindOfStored(const std::string& name) const {
        const auto kind = KindOf(name);
        if (std::ranges::find(_computed, name, &ComputedVariable::Name) != _computed.end())
            Refuse("'{}' is computed, and conditions know only what is stored", name);
        return kind;
    }

    // A name that is refused could stand for anything, so that the rest of its line is checked too.
    NarrelKind KindOrReport(const auto& find) {
        auto kind = NarrelKind::Any;
        Try([&] { kind = find(); });
        return kind;
    }

    // The steps may already hold earlier code, such as the rest of a node. Only those added from
    // first on are checked, so that no call is checked twice.
    NarrelKind Compile(std::string_view expression, NarrelSteps& steps) {
        const auto first = steps.size();
        const auto kind = CompileExpression(expression, _names, steps);
        _types.CheckCalls(std::span(steps).subspan(first), Place());
        return kind;
    }

    // Enters a variable as a constant or puts it on the list for DeclareComputed. The first '='
    // divides name and value, so "$is_regular = $visits >= 3" keeps its ">=" in the expression.
    void DeclareVariable(NarrelProgram& program, const ScriptLine& line) {
        const auto sign = line.Text.find('=');
        const std::string name(Trimmed(line.Text.substr(0, sign)));
        if (sign == std::string_view::npos || !name.starts_with('$')) Refuse("expected '$name = value' or '[node]'");
        if (FindVariable(name)) Refuse("variable '{}' exists already", name);
        const auto expression = Trimmed(line.Text.substr(sign + 1));

        NarrelSteps steps;
        // Variables of later scripts aren't known yet, so each name passes as Any here. The steps
        // serve only to tell a constant from a computed value and are then dropped.
        const NarrelNames none{[](const auto&) { return NarrelKind::Any; }, _names.Function};
        const auto kind = CompileExpression(expression, none, steps);
        _variables[name] = kind;
        // A constant compiles to a single Push. Anything longer, or a single step of another type,
        // is computed.
        const auto* constant = steps.size() == 1 ? std::get_if<NarrelStep::Push>(&steps.front()) : nullptr;
        if (constant)
            program.Variables.push_back({name, constant->Value});
        else
            _computed.push_back({program.Name, _file, name, line, expression});
    }

    // Headers run up to the first blank line, and the rest is dialogue. _node, _lineCount and
    // _optionType belong to this node and are set anew here, before BuildBlock relies on them.
    std::shared_ptr<const NarrelNode> BuildNode(ScriptLines lines) {
        auto node = std::make_shared<NarrelNode>();
        node->Name = NodeName(lines.front());
        _node = node.get();
        _lineCount = 0;
        const auto head = lines.front();
        for (lines = lines.subspan(1); !lines.empty() && !lines.front().Text.empty(); lines = lines.subspan(1))
            Try(lines.front(), [&] { AddHeader(lines.front().Text); });
        // Depends on the node, so it has to wait until the headers are in.
        _optionType = _types.OptionTypeOf(*node);
        Try(head, [&] {
            Day.Places[node->Name] = Place();
            _types.CheckNeededHeaders(*node);
        });

        std::vector<ScriptLine> body;
        // Blank lines must go: an empty one has indentation 0 and would end an indented block too
        // early in TakeStatement.
        std::ranges::copy_if(lines, std::back_inserter(body), [](const ScriptLine& line) { return !line.Text.empty(); });
        BuildBlock(body);
        return node;
    }

    // Only the first colon divides, so a value may contain others. The header is added before its
    // check, and stays on the node even if its value is refused.
    void AddHeader(std::string_view text) {
        const auto colon = text.find(':');
        if (colon == std::string_view::npos) Refuse("expected 'header: value', or an empty line before the dialogue");
        const NarrelHeader header{std::string(Trimmed(text.substr(0, colon))), std::string(Trimmed(text.substr(colon + 1)))};
        _node->Headers.push_back(header);
        _types.CheckHeader(header, Place());
    }

    // Compiles the statements of one level, whose indentation is that of the first line. Deeper
    // lines are handed to the statement above them and come back here through BuildIf and
    // BuildOptions.
    void BuildBlock(ScriptLines block) {
        const auto indentation = block.empty() ? 0 : block.front().Indentation;
        while (!block.empty()) {
            Try(block.front(), [&] {
                if (IsOption(block, indentation)) return BuildOptions(block);
                // The statement is cut off before anything can be refused. After a refusal the
                // loop therefore goes on with the next statement instead of meeting the same one
                // again.
                const auto [head, below] = TakeStatement(block);
                if (head.Indentation != indentation) Refuse("expected the indentation of the lines above");
                auto command = CommandIn(head.Text);
                if (!command) return BuildLine(head, below);
                if (TakeWord(*command, "if")) return BuildIf(*command, {head, below}, block);
                if (!below.empty()) Refuse("expected no lines indented below this one");
                BuildCommand(*command);
            });
        }
    }

    // Each branch: condition, jump over the branch if false, the branch, jump to the end.
    void BuildIf(std::string_view condition, Statement branch, ScriptLines& block) {
        // With one step each for the condition and the two branches, the steps are: 0 condition, 1
        // JumpIfFalse to 4, 2 branch, 3 Jump to 5, 4 else branch. The end is 5.
        std::vector<std::size_t> jumpsToEnd;
        for (bool isElse = false;; isElse = condition.empty()) {
            // A mistake in the head is reported at its own line, and the branch is still built, so
            // that its mistakes show too.
            Try(branch.Head, [&] {
                if (branch.Below.empty()) Refuse("expected lines indented below '{}'", branch.Head.Text);
                if (!isElse) CompileCondition(condition);
            });
            const std::size_t over = isElse ? 0 : Emit(NarrelStep::JumpIfFalse{});
            BuildBlock(branch.Below);
            // The cut in TakeStatement or the previous round has left block at the line after the
            // branch. Nothing is taken from it unless it is an "else".
            auto next = block.empty() ? std::nullopt : CommandIn(block.front().Text);
            const bool goesOn = !isElse && next && TakeWord(*next, "else");
            // This jump has to be emitted before the destination below is set, so that a false
            // condition lands behind it, at the next branch, and not on it.
            if (goesOn) jumpsToEnd.push_back(Emit(NarrelStep::Jump{}));
            if (!isElse) std::get<NarrelStep::JumpIfFalse>(Steps()[over]).Destination = Here();
            if (!goesOn) break;
            branch = TakeStatement(block);
            if (!next->empty() && !TakeWord(*next, "if")) Refuse("expected 'else' or 'else if'");
            condition = *next;
        }
        for (const auto jump : jumpsToEnd) std::get<NarrelStep::Jump>(Steps()[jump]).Destination = Here();
    }

    // All options that follow each other, then what each leads to.
    void BuildOptions(ScriptLines& block) {
        // Holds the index of each AddOption step and the lines below it. Two options without
        // conditions or substitutions, with one step below each, give: 0 and 1 AddOption, 2
        // ShowOptions, 3 first body, 4 Jump, 5 second body, 6 Jump. Their destinations are 3 and
        // 5, and both jumps lead to 7.
        std::vector<std::pair<std::size_t, ScriptLines>> options;
        for (const auto indentation = block.front().Indentation; IsOption(block, indentation);) {
            // Cut off outside of Try, so that the loop moves on even if the option is refused.
            auto [head, below] = TakeStatement(block);
            Try(head, [&] {
                auto text = Trimmed(head.Text.substr(1));
                // Tags stand at the very end, behind a condition, and have to go first so that the
                // text then ends with ">>".
                const auto tags = TakeTags(text);
                NarrelStep::AddOption option;
                if (const auto begin = text.rfind("<<"); begin != std::string_view::npos) {
                    auto command = CommandIn(text.substr(begin));
                    if (!command || !TakeWord(*command, "if")) Refuse("expected '<<if condition>>' at the end of the option");
                    // The condition's steps come before those of the expressions in the text,
                    // which AddText compiles.
                    CompileCondition(*command);
                    option.HasCondition = true;
                    text = Trimmed(text.substr(0, begin));
                }
                // Takes the hints off the top of below, so that only the dialogue lines are left
                // for BuildBlock.
                const auto hints = TakeHints(below);
                option.LineId = AddText(text, tags, option.Substitutions);
                // If the node gives its options a type, their text is checked as a value of that
                // type instead of as speech. A text with expressions has no fixed value to check.
                // The inner Try keeps the option even if its value is refused.
                if (_optionType.empty())
                    AddSpeech(option.LineId, hints);
                else if (option.Substitutions == 0)
                    Try(head, [&] { _types.Check(_optionType, text, Place()); });
                options.emplace_back(Emit(std::move(option)), below);
            });
        }
        // Comes after all options and before the first body, so that running on from the last
        // AddOption doesn't lead into a body.
        Emit(NarrelStep::ShowOptions{});
        std::vector<std::size_t> jumpsToEnd;
        for (const auto& [option, below] : options) {
            std::get<NarrelStep::AddOption>(Steps()[option]).Destination = Here();
            BuildBlock(below);
            jumpsToEnd.push_back(Emit(NarrelStep::Jump{}));
        }
        for (const auto jump : jumpsToEnd) std::get<NarrelStep::Jump>(Steps()[jump]).Destination = Here();
    }

    // The hints are taken from below first; whatever remains is refused at the end, after the line
    // itself has been entered and emitted.
    void BuildLine(const ScriptLine& head, ScriptLines below) {
        auto text = head.Text;
        for (const auto& [sign, problem] : Slips)
            if (text.starts_with(sign)) Refuse("{}", problem);
        const auto tags = TakeTags(text);
        NarrelStep::RunLine line;
        line.LineId = AddText(text, tags, line.Substitutions);
        AddSpeech(line.LineId, TakeHints(below));
        Emit(std::move(line));
        if (!below.empty()) Refuse("expected only hints ('~ word = translation') below a line");
    }

    // Tries the built-in commands first and treats everything else as a command with words. "end"
    // has to stand alone: "end quest" is an ordinary command.
    void BuildCommand(std::string_view command) {
        if (TakeWord(command, "set")) return BuildSet(command);
        if (TakeWord(command, "go")) {
            _types.Check("node", command, Place());
            Emit(NarrelStep::GoToNode{std::string(command)});
            return;
        }
        if (command == "end") return static_cast<void>(Emit(NarrelStep::End{}));

        NarrelStep::RunCommand step;
        // The steps of the expressions are emitted here, ahead of the command that uses their
        // values. The words then hold "{0}", "{1}" in their place.
        step.Words = SplitCommand(TakeExpressions(command, step.Substitutions));
        if (step.Words.empty()) Refuse("expected a command");
        if (step.Substitutions == 0)
            for (auto& word : step.Words) word = FillPlaceholders(word, {});
        _types.CheckCommand(step, Place());
        Emit(std::move(step));
    }

    // Handles "=", "+=" and "-=". The check for sign == 0 also guards the look at the character
    // before it.
    void BuildSet(std::string_view text) {
        const auto sign = text.find('=');
        if (sign == std::string_view::npos || sign == 0) Refuse("expected 'set $name = value'");
        const char change = text[sign - 1];
        const bool changes = change == '+' || change == '-';
        const std::string name(Trimmed(text.substr(0, changes ? sign - 1 : sign)));
        const auto kind = KindOf(name);

        auto expression = std::string(Trimmed(text.substr(sign + 1)));
        // "$a -= 1 - 2" becomes "$a - (1 - 2)"; without the parentheses it would subtract 1 and
        // then 2 more.
        if (changes) expression = fmt::format("{} {} ({})", name, change, expression);
        const auto given = Compile(expression, Steps());
        // Any on either side fits every kind, so a name already reported as unknown causes no
        // second problem here.
        if (kind != given && kind != NarrelKind::Any && given != NarrelKind::Any)
            Refuse("'{}' holds {}, got {}", name, Describe(kind), Describe(given));
        Emit(NarrelStep::Store{name});
        Emit(NarrelStep::Pop{});
    }

    void CompileCondition(std::string_view condition) {
        const auto kind = Compile(condition, Steps());
        if (kind != NarrelKind::Bool && kind != NarrelKind::Any) Refuse("a condition is true or false, got {}", Describe(kind));
    }

    // Cuts "#tag #tag" from the end of the text.
    static std::vector<std::string> TakeTags(std::string_view& text) {
        // "Hola. #a #b" leaves "Hola." and gives a, b. Tags are found from the end, so each is put
        // in front of those before it to keep their written order.
        std::vector<std::string> tags;
        while (true) {
            // Without a blank find_last_of gives npos, and adding 1 wraps to 0. The loop stops
            // there, so a text that is nothing but "#a" stays text. A lone "#" isn't a tag either.
            const auto begin = text.find_last_of(" \t") + 1;
            if (begin == 0 || text.size() < begin + 2 || text[begin] != '#') break;
            tags.emplace(tags.begin(), text.substr(begin + 1));
            text = Trimmed(text.substr(0, begin));
        }
        return tags;
    }

    // Takes the "~" lines at the top of below and moves it past them, refused ones included, so
    // that the caller sees only what follows.
    NarrelGlossary TakeHints(ScriptLines& below) {
        NarrelGlossary hints;
        for (; !below.empty() && below.front().Text.starts_with('~'); below = below.subspan(1))
            Try(below.front(), [&] { hints.Add(below.front().Text.substr(1)); });
        return hints;
    }

    // Compiles "{expression}" and leaves "{0}", "{1}" … in the text.
    std::string TakeExpressions(std::string_view text, int& count) {
        // "Llevas {$visits} cafés" becomes "Llevas {0} cafés", with the steps for $visits appended
        // to the node. count goes up with each expression and ends as the number of substitutions.
        std::string result;
        for (std::size_t i = 0; i < text.size(); ++i) {
            const bool isDouble = i + 1 < text.size() && text[i + 1] == text[i];
            if (text[i] != '{' || isDouble) {
                if (text[i] == '}' && !isDouble) Refuse("expected '{{' before '}}'; write '}}}}' for a single brace");
                // A doubled brace is copied as two characters, and i++ steps over the second, so
                // that it isn't mistaken for the start or end of an expression.
                result.append(isDouble && (text[i] == '{' || text[i] == '}') ? text.substr(i++, 2) : text.substr(i, 1));
                continue;
            }
            std::size_t end = i + 1;
            // A '}' within quotes doesn't end the expression, and a backslash hides the character
            // after it. That skip can carry end past the last character, hence the >= below.
            for (bool quoted = false; end < text.size() && (quoted || text[end] != '}'); ++end) {
                if (text[end] == '"') quoted = !quoted;
                if (text[end] == '\\') ++end;
            }
            if (end >= text.size()) Refuse("expected '}}' after the expression");
            Compile(text.substr(i + 1, end - i - 1), Steps());
            result += fmt::format("{{{}}}", count++);
            i = end;
        }
        return result;
    }

    // Enters a line in the day's tables and gives its id.
    std::string AddText(std::string_view text, const std::vector<std::string>& tags, int& substitutions) {
        // The count goes up for each line and option, even if a tag replaces the id. If the second
        // line of node "n" is tagged, the third is still "line:n_3".
        auto id = fmt::format("line:{}_{}", _node->Name, ++_lineCount);
        std::vector<std::string> kept;
        // A "line:" tag becomes the id and isn't kept among the tags.
        for (const auto& tag : tags) tag.starts_with("line:") ? void(id = tag) : kept.push_back(tag);
        if (Day.Texts.contains(id)) Refuse("line id '{}' comes twice", id);

        // Sets substitutions, which the next line reads. If an expression is refused, no text is
        // entered.
        const auto resolved = TakeExpressions(text, substitutions);
        Day.Texts[id] = substitutions == 0 ? FillPlaceholders(resolved, {}) : resolved;
        Day.Places[id] = Place();
        // Each tag has its own Try, so a refused one neither hides the others nor loses the line.
        for (const auto& tag : kept) Try([&] { _types.CheckLineTag(tag, Place()); });
        if (!kept.empty()) Day.Tags[id] = std::move(kept);
        return id;
    }

    // Checks who says a line that is shown to the learner, and finds its hints.
    void AddSpeech(const std::string& id, const NarrelGlossary& ownHints) {
        // AddText has to have entered the id before, as at() throws for a missing key.
        const auto [speaker, body] = SplitSpeaker(Day.Texts.at(id));
        if (speaker) Try([&] { _types.Check(_vocabulary.Speakers, *speaker, Place()); });

        const auto tags = Day.Tags.find(id);
        // Lines with one of these tags get no hints, nor do scripts without glossaries.
        const auto needsNone = [](const std::string& tag) { return tag == "from_language" || tag == "no_translate"; };
        if (_glossaries.empty() || (tags != Day.Tags.end() && std::ranges::any_of(tags->second, needsNone))) return;

        auto glossaries = _glossaries;
        // The line's own hints go in front, so that they are asked before the shared glossaries.
        // The pointer serves only for this call.
        glossaries.insert(glossaries.begin(), &ownHints);
        std::vector<std::string> unknown;
        Day.Hints[id] = NarrelGlossary::FindHints(body, glossaries, unknown);
        // Reported rather than thrown, so the line is still emitted.
        if (!unknown.empty()) Report(fmt::format("expected a translation of: {}", fmt::join(unknown, ", ")));
    }

    NarrelSteps& Steps() { return _node->Steps; }
    // The index of the next step to be emitted, which is where a jump to "after this" has to lead.
    int Here() const { return static_cast<int>(_node->Steps.size()); }
    // Gives the new step's index rather than a reference, because later steps can move the list in
    // memory.
    std::size_t Emit(NarrelStep::Any step) {
        Steps().push_back(std::move(step));
        return Steps().size() - 1;
    }

    const NarrelVocabulary& _vocabulary;
    NarrelTypeChecker _types;
    const NarrelFunctions _operators;
    NarrelNames _names;
    // The kinds of the variables that scripts declare, both stored and computed.
    std::map<std::string, NarrelKind> _variables;
    // Filled by Declare in script order. Its views point into the sources, which have to last
    // until DeclareComputed.
    std::vector<ComputedVariable> _computed;
    std::set<std::string> _nodes;

    std::string _file;
    std::vector<const NarrelGlossary*> _glossaries;
    // The line being compiled, for Place; it is changed only through Try.
    int _line = 0;
    // Points to the node that BuildNode is filling.
    NarrelNode* _node = nullptr;
    std::string _optionType;
    int _lineCount = 0;
};

}  // namespace

NarrelCompiler::NarrelCompiler(NarrelVocabulary vocabulary) : _vocabulary(std::move(vocabulary)) {}

void NarrelCompiler::Add(std::string project, std::string file, std::string_view script,
                         std::vector<const NarrelGlossary*> glossaries) {
    _sources.push_back({std::move(project), std::move(file), std::string(script), std::move(glossaries)});
}

void NarrelCompiler::AddReference(std::string place, std::string type, std::string value) {
    _references.push_back({std::move(place), std::move(type), std::move(value)});
}

// Each call starts with a new builder, so compiling again doesn't carry over names or problems.
NarrelDay NarrelCompiler::Compile() const {
    ScriptBuilder builder(_vocabulary, _checks);
    // Keeps the split lines from Declare for Build. Their texts are views into _sources, which
    // this const method leaves unchanged.
    std::vector<std::vector<ScriptLine>> scripts;
    for (const auto& source : _sources)
        builder.Declare(source.Project, source.File, scripts.emplace_back(SplitLines(source.Script)));
    builder.DeclareComputed();
    for (const auto& [place, type, value] : _references) builder.CheckReference(place, type, value);
    for (std::size_t i = 0; i < _sources.size(); ++i)
        builder.Build(_sources[i].Project, _sources[i].File, scripts[i], _sources[i].Glossaries);
    builder.ReportMissingLines();
    // Day is a member of a local, which return alone would copy, hence the move.
    return std::move(builder.Day);
}
