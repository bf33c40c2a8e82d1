/*
 * Runs the nodes of a dialogue program on a stack of values and reports lines, commands, options
 * and events to the handlers. SetProgram and SetNode come first; each Continue then runs steps
 * until one reports content, the dialogue ends or fails, or the step limit is reached. After
 * options, SelectOption must come before the next Continue. The machine also computes smart
 * variables for the variable store, through TryCompute, on a stack of their own. Exceptions thrown
 * by steps end in Fail, which stops the dialogue.
 */
#include "Narrel/NarrelMachine.h"

#include "Narrel/NarrelText.h"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

namespace {

constexpr int StepsPerCall = 1000;               // a script that loops must not freeze the app
constexpr std::size_t MostSmartVariables = 200;  // that one variable may need

}  // namespace

NarrelMachine::NarrelMachine(INarrelVariables& variables, NarrelHandlers handlers)
    : _variables(variables), _handlers(std::move(handlers)) {
    // The store is given the address of this machine, which the destructor takes back, so the
    // store must outlive the machine.
    _variables.SetSmartVariables(this);
}

NarrelMachine::~NarrelMachine() {
    _variables.SetProgram(nullptr);
    _variables.SetSmartVariables(nullptr);
}

void NarrelMachine::SetProgram(std::shared_ptr<const NarrelProgram> program) {
    // Comes first, as _node points into the old program, which the next line may free.
    Stop();
    _program = std::move(program);
    _nodes.clear();
    for (const auto& node : _program->Nodes) _nodes.emplace(node->Name, node.get());
    _variables.SetProgram(_program);
}

const NarrelNode* NarrelMachine::FindNode(const std::string& name) const {
    const auto found = _nodes.find(name);
    return found == _nodes.end() ? nullptr : found->second;
}

bool NarrelMachine::SetNode(const std::string& name) {
    const auto* node = FindNode(name);
    if (!node) return false;
    Stop();
    _node = node;
    return true;
}

void NarrelMachine::Stop() {
    _node = nullptr;
    _next = 0;
    _started = _waitsForOption = false;
    _stack.clear();
    _options.clear();
}

void NarrelMachine::SelectOption(int id) {
    const auto found = std::ranges::find(_options, id, [](const PendingOption& option) { return option.Option.Id; });
    if (!_waitsForOption || found == _options.end()) return Fail(fmt::format("there is no option {} to select", id));
    _next = found->Destination;
    _waitsForOption = false;
    _options.clear();
}

void NarrelMachine::Continue() {
    if (_waitsForOption) return Fail("an option must be selected first");
    // _spins is cleared only after content, so a script that keeps looping sends its Debug message
    // once rather than at each Continue.
    if (std::exchange(_reported, false)) _spins = false;
    try {
        RunSteps();
    } catch (const std::exception& error) { Fail(error.what()); }
}

template <>
void NarrelMachine::Run(const NarrelStep::RunLine& step) {
    _handlers.Line({step.LineId, TakeTexts(step.Substitutions)});
    _reported = true;
}

template <>
void NarrelMachine::Run(const NarrelStep::RunCommand& step) {
    const auto values = TakeTexts(step.Substitutions);
    auto words = step.Words;
    if (!values.empty())
        for (auto& word : words) word = FillPlaceholders(word, values);
    _handlers.Command(JoinCommand(words));
    _reported = true;
}

template <>
void NarrelMachine::Run(const NarrelStep::AddOption& step) {
    const int id = static_cast<int>(_options.size());
    // The texts come off first: the script pushes them after the condition, which lies beneath
    // them.
    auto substitutions = TakeTexts(step.Substitutions);
    const bool isAvailable = !step.HasCondition || TakeCondition();
    _options.push_back({{id, {step.LineId, std::move(substitutions)}, isAvailable}, step.Destination});
}

template <>
void NarrelMachine::Run(const NarrelStep::ShowOptions&) {
    if (_options.empty()) throw std::runtime_error("there are no options to show");
    std::vector<NarrelOption> options;
    for (const auto& pending : _options) options.push_back(pending.Option);
    // Set before the handler runs, which may then call SelectOption at once; it gets a copy of the
    // options, as that call clears _options.
    _waitsForOption = _reported = true;
    _handlers.Options(options);
}

template <>
void NarrelMachine::Run(const NarrelStep::Push& step) {
    _stack.push_back(step.Value);
}

template <>
void NarrelMachine::Run(const NarrelStep::PushVariable& step) {
    _stack.push_back(Read(step.Name));
}

template <>
void NarrelMachine::Run(const NarrelStep::Pop&) {
    Take(1);
}

template <>
void NarrelMachine::Run(const NarrelStep::Call& step) {
    _stack.push_back(Functions.Call(step.Function, Take(step.Arguments)));
}

template <>
void NarrelMachine::Run(const NarrelStep::Store& step) {
    const auto value = Take(1).front();
    // Goes back on the stack, so the script needs a Pop to drop it.
    _stack.push_back(value);
    if (const auto* flag = std::get_if<bool>(&value))
        _variables.SetValue(step.Variable, *flag);
    else if (const auto* number = std::get_if<float>(&value))
        _variables.SetValue(step.Variable, *number);
    else
        _variables.SetValue(step.Variable, ToText(value));
}

template <>
void NarrelMachine::Run(const NarrelStep::Jump& step) {
    _next = step.Destination;
}

template <>
void NarrelMachine::Run(const NarrelStep::JumpIfFalse& step) {
    if (!TakeCondition()) _next = step.Destination;
}

template <>
void NarrelMachine::Run(const NarrelStep::GoToNode& step) {
    // A copy, since SetNode replaces _node. _reported stays false, so the new node starts within
    // the same Continue.
    const auto left = _node->Name;
    if (!SetNode(step.Node)) throw std::runtime_error(fmt::format("there is no node '{}' to go to", step.Node));
    _handlers.NodeCompleted(left);
}

template <>
void NarrelMachine::Run(const NarrelStep::End&) {
    const auto left = _node->Name;
    Stop();
    // A handler below may set a new node; with this flag that one waits for the next Continue.
    _reported = true;
    _handlers.NodeCompleted(left);
    _handlers.DialogueCompleted();
}

void NarrelMachine::RunSteps() {
    for (int steps = 0; _node && !_reported; ++steps) {
        if (steps == StepsPerCall) {
            if (!std::exchange(_spins, true))
                _handlers.Debug(fmt::format("Node '{}' ran {} steps without content", _node->Name, steps));
            // Leaves _node and _next as they are, so the next Continue goes on from the same step.
            return;
        }
        if (!std::exchange(_started, true)) _handlers.NodeStarted(_node->Name);
        // One past the last step is a valid place, reached by running on or by a jump. Otherwise
        // _next moves on before the step runs, so that a jump can overwrite it.
        if (_next == _node->Steps.size())
            Run(NarrelStep::End{});
        else
            std::visit([this](const auto& step) { Run(step); }, _node->Steps[_next++]);
    }
}

bool NarrelMachine::TryCompute(const std::string& name, NarrelValue& value) {
    const auto* variable = _program->FindSmartVariable(name);
    if (!variable) return false;
    // Results are kept during the outermost read alone: a variable that several others need is
    // computed once, yet the next read sees fresh values.
    const bool isOutermost = _computed.empty();
    const auto [known, isNew] = _computed.try_emplace(name);  // empty for a variable that needs itself
    if (isNew) {
        // The steps get an empty stack, so they can't take values from a node that is halfway
        // through an expression.
        const auto outerStack = std::exchange(_stack, {});
        try {
            if (_computed.size() > MostSmartVariables) throw std::runtime_error("variable '" + name + "' needs too many others");
            for (const auto& step : variable->Steps) std::visit([this](const auto& held) { Run(held); }, step);
            known->second = Take(1).front();
        } catch (const std::exception& error) { Fail(error.what()); }
        _stack = outerStack;
    }
    // Still empty after a failure or for a variable that needs itself, which makes the result
    // false.
    value = known->second;
    if (isOutermost) _computed.clear();
    return value.index() != 0;
}

NarrelValue NarrelMachine::Read(const std::string& variable) const {
    bool flag = false;
    if (_variables.TryGetValue(variable, flag)) return flag;
    float number = 0;
    if (_variables.TryGetValue(variable, number)) return number;
    std::string text;
    if (_variables.TryGetValue(variable, text)) return text;
    return {};
}

std::vector<NarrelValue> NarrelMachine::Take(int count) {
    if (static_cast<std::size_t>(count) > _stack.size()) throw std::runtime_error("the script takes more values than it made");
    // Keeps the order in which the values were pushed: taking 2 from 1, 2, 3 gives 2, 3, so
    // arguments arrive as they were written.
    std::vector<NarrelValue> taken(std::make_move_iterator(_stack.end() - count), std::make_move_iterator(_stack.end()));
    _stack.resize(_stack.size() - count);
    return taken;
}

bool NarrelMachine::TakeCondition() {
    auto value = Take(1).front();
    // An empty value counts as false; a number or a text is an error.
    if (!TakeKind(value, NarrelKind::Bool))
        throw std::runtime_error(fmt::format("a condition is '{}', expected true or false", ToText(value)));
    return std::get<bool>(value);
}

std::vector<std::string> NarrelMachine::TakeTexts(int count) {
    std::vector<std::string> texts;
    for (const auto& value : Take(count)) texts.push_back(ToText(value));
    return texts;
}

void NarrelMachine::Fail(const std::string& why) {
    // Built before Stop, which clears the node. _next has moved on already while a step runs, so
    // the first step is shown as step 1.
    const auto where = _node ? fmt::format("Node '{}', step {}: ", _node->Name, _next) : std::string();
    Stop();
    _handlers.Error(where + why);
}
