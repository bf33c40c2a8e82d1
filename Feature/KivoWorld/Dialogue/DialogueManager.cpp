/*
 * Plays dialogue from a merged Narrel program and hands it out one piece of content at a time. A
 * start cancels what was running, sets the node sequence and pumps the machine until there is a
 * line, options, a wait or the end; advancing and choosing pump it further. The machine's
 * callbacks for lines, options, commands and completion only take notes, which Step turns into
 * content after Continue has returned. Two numbers guard against stale work: _activeSession tells
 * which session may drive the dialogue, and _conversation lets a running Pump notice that a
 * command has replaced or ended its conversation.
 */
#include "Dialogue/DialogueManager.h"

#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/DialogueFunctionRegistrar.h"
#include "Dialogue/NarrelContent.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Foundation/KivoWorldLog.h"
#include "Journal/IJournalManager.h"
#include "Records/EnumNames.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Commands without a wait and steps that report nothing give no content, so a script that loops
// over them would otherwise keep Pump from ever returning.
constexpr int MaximumPumpSteps = 1000;

}  // namespace

DialogueManager::DialogueManager(INarrelProjectRegistry& registry, IJournalManager& journal, INarrelVariables& variables,
                                 DialogueCommandDispatcher& commands, IDialogueLineLookup& lineLookup,
                                 const std::vector<IDialogueFunctionSet*>& functions,
                                 const std::vector<IEntryPointFilter*>& filters,
                                 ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged)
    : _registry(registry),
      _journal(journal),
      _commands(commands),
      _lineLookup(lineLookup),
      _evaluate([&journal, filters](const std::string& condition) {
          // A condition that is held back is refused before the journal is asked, so Compare runs
          // only when no filter objects.
          const auto holdsBack = [&](const IEntryPointFilter* filter) { return filter->IsHeldBack(condition); };
          return std::ranges::none_of(filters, holdsBack) && journal.Compare(condition);
      }),
      _machine(variables, {.Line =
                               [this](const NarrelLine& line) {
                                   _pending = Pending::Line;
                                   _pendingLine = line;
                               },
                           .Options =
                               [this](const std::vector<NarrelOption>& options) {
                                   _pending = Pending::Options;
                                   _pendingOptions = options;
                               },
                           .Command =
                               [this](const std::string& text) {
                                   _pending = Pending::Command;
                                   _pendingCommand = text;
                               },
                           .NodeStarted = [this](const std::string& node) { _currentNodeName = node; },
                           .NodeCompleted = [](const std::string&) {},
                           .DialogueCompleted = [this] { _pending = Pending::Complete; },
                           .Debug = [](const std::string& message) { KivoWorldLog.Log(message); },
                           .Error = [](const std::string& message) { KivoWorldLog.Error(message); }}) {
    DialogueFunctionRegistrar::RegisterAll(functions, _machine.Functions);
    LoadProjects();
    registryChanged.Subscribe(*this, [this](const auto&) {
        // The old conversation must end before SetProgram replaces the program it runs on. Session
        // numbers start at 1, so 0 matches no session, and those still held by callers become
        // stale.
        CancelRunning();
        _activeSession = 0;
        LoadProjects();
    });
}

void DialogueManager::LoadProjects() {
    std::vector<const NarrelProgram*> programs;
    for (const auto& project : _registry.Projects()) programs.push_back(project->Program.get());
    const auto merged =
        std::make_shared<NarrelProgram>(MergePrograms(programs, [](const std::string& message) { KivoWorldLog.Error(message); }));
    _machine.SetProgram(merged);
    for (const auto* program : programs) _journal.SeedDeclaredVariables(*program);
    _entryNodes.Rebuild(*merged);
}

void DialogueManager::CancelRunning() {
    ++_conversation;
    _machine.Stop();
    _isActive = false;
    _pending = Pending::None;
    _currentNodeName.clear();
    _current = {};
    _nodeSequence.clear();
    _nextNode = 0;
    // Last, and with a fresh source already in place: code that wakes on the cancellation finds
    // the state reset, and a conversation that it starts gets a token that is not cancelled.
    std::exchange(_cancellation, CancelSource()).Cancel();
}

// Unknown names are logged and left out: of a, x and b with x unknown, a and b are played. When
// none is left, the running conversation is cancelled all the same and the session begins with
// empty content.
DialogueSession DialogueManager::StartDialogueSequence(const std::vector<std::string>& nodeNames) {
    std::vector<std::string> known;
    for (const auto& name : nodeNames) {
        if (HasNode(name))
            known.push_back(name);
        else
            KivoWorldLog.Error("Cannot include unknown node '" + name + "' in dialogue sequence");
    }
    return Start(std::move(known));
}

DialogueSession DialogueManager::StartNpcDialogue(NpcKey npcKey) {
    CancelRunning();  // before the conditions are asked: who waits for the old conversation may change the journal
    const std::string owner(EnumName(npcKey));
    std::string nodeName;
    const bool found = _entryNodes.TryGetBestEligibleNpcNode(owner, _evaluate, nodeName) ||
                       _fallbackSelector.TrySelect(owner, _entryNodes, _evaluate, nodeName);
    return found ? StartNode(nodeName) : Start({});
}

DialogueSession DialogueManager::StartReadingDialogue(const std::string& readingKey) {
    CancelRunning();
    std::string nodeName;
    const bool found = _entryNodes.TryGetBestEligibleReadingNode(readingKey, _evaluate, nodeName);
    return found ? StartNode(nodeName) : Start({});
}

std::vector<TvEntryNode> DialogueManager::GetEligibleTvEntryNodes(const std::string& tvKey) {
    return _entryNodes.CollectEligibleTvNodes(tvKey, _evaluate);
}

std::vector<BulletinEntryNode> DialogueManager::GetEligibleBulletinEntryNodes(const std::string& bulletinKey) {
    return _entryNodes.CollectEligibleBulletinNodes(bulletinKey, _evaluate);
}

DialogueSession DialogueManager::StartNode(const std::string& nodeName) {
    if (HasNode(nodeName)) return Start({nodeName});
    KivoWorldLog.Error("Failed to start unknown node '" + nodeName + "'");
    return Start({});
}

DialogueSession DialogueManager::Start(std::vector<std::string> nodeNames) {
    CancelRunning();
    // Preset, so that an empty sequence still gets an active session number. Pump empties it only
    // when its conversation was replaced or cancelled, and then _activeSession must not be
    // overwritten. Example: a command in the very first dialogue starts another, which gets
    // session 1; the outer start then gets 2, but 1 stays active and 2 is stale from the
    // beginning.
    std::optional<DialogueContent> first = DialogueContent();
    _nodeSequence = std::move(nodeNames);
    _isActive = StartNextNode();
    if (_isActive) first = Pump();
    const int session = ++_lastSession;
    if (first) _activeSession = session;
    return {*this, session, first.value_or(DialogueContent())};
}

bool DialogueManager::StartNextNode() {
    // The check comes before the name is cleared, so after the last node CurrentNode can still
    // describe it for the end content.
    if (_nextNode == _nodeSequence.size()) return false;
    _currentNodeName.clear();
    return _machine.SetNode(_nodeSequence[_nextNode++]);
}

std::optional<DialogueContent> DialogueManager::Pump() {
    const int conversation = _conversation;
    for (int step = 0; step < MaximumPumpSteps; ++step) {
        auto content = Step();
        // The content belongs to the old conversation, and _current may already hold that of the
        // new one, so it must not be overwritten.
        if (conversation != _conversation) return {};
        if (content) return _current = std::move(*content);
    }
    KivoWorldLog.Error(fmt::format(
        "Dialogue pump exceeded {} consecutive Narrel steps without producing a line, options, or end; cancelling dialogue",
        MaximumPumpSteps));
    // Read before CancelRunning clears the node name; _current is set after it, since that is
    // cleared too.
    auto node = CurrentNode();
    CancelRunning();
    return _current = DialogueContent::ForEnd(std::move(node));
}

std::optional<DialogueContent> DialogueManager::Step() {
    // Reset first, so that a Continue that reports nothing is told apart from one that repeats the
    // previous report.
    _pending = Pending::None;
    _machine.Continue();
    switch (_pending) {
        case Pending::Line: {
            auto line = NarrelContent::ResolveLine(_lineLookup, _pendingLine.LineId, _pendingLine.Substitutions);
            return DialogueContent::ForLine(std::move(line), CurrentNode(), IsFollowedByOptions(_pendingLine.LineId));
        }
        case Pending::Options:
            return DialogueContent::ForOptions(BuildOptions(), CurrentNode());
        case Pending::Command: {
            std::optional<Task<>> waitTask;
            const auto text = _pendingCommand;  // the command may begin another conversation
            _commands.Execute(text, _cancellation.Token(), waitTask);
            return waitTask ? std::optional(DialogueContent::ForWait(*waitTask, CurrentNode())) : std::nullopt;
        }
        // Nothing was reported: while the machine still runs, Pump takes another step; once it has
        // stopped, the node counts as finished.
        case Pending::None:
            if (_machine.IsRunning()) return {};
            break;
        case Pending::Complete:
            break;
    }
    // An empty result makes Pump go on with the next node, so the end is given out only after the
    // last node of the sequence, or when SetNode refuses one.
    if (StartNextNode()) return {};
    _isActive = false;
    return DialogueContent::ForEnd(CurrentNode());
}

NodeMetadata DialogueManager::CurrentNode() const {
    const auto* node = _machine.FindNode(_currentNodeName);
    return node ? NarrelContent::BuildNodeMetadata(*node) : NodeMetadata();
}

std::vector<DialogueOption> DialogueManager::BuildOptions() const {
    std::vector<DialogueOption> options;
    for (const auto& [id, line, isAvailable] : _pendingOptions) {
        DialogueOption option{.Id = id, .Text = {}, .LineId = line.LineId, .IsAvailable = isAvailable, .Metadata = {}};
        option.Text = NarrelContent::ResolveOptionText(_lineLookup, line.LineId, line.Substitutions, option.Metadata);
        options.push_back(std::move(option));
    }
    return options;
}

// Whether only the conditions and texts of options stand between the line and the options themselves.
bool DialogueManager::IsFollowedByOptions(const std::string& lineId) const {
    const auto* node = _machine.FindNode(_currentNodeName);
    if (!node) return false;
    const auto& steps = node->Steps;
    const auto line = std::ranges::find_if(steps, [&](const auto& step) {
        const auto* held = std::get_if<NarrelStep::RunLine>(&step);
        return held && held->LineId == lineId;
    });
    if (line == steps.end()) return false;

    auto place = static_cast<std::size_t>(line - steps.begin()) + 1;
    // At most as many steps as the node has are looked at, so jumps that form a circle end the
    // search instead of hanging it.
    for (std::size_t seen = 0; place < steps.size() && seen < steps.size(); ++seen, ++place) {
        const auto& step = steps[place];
        if (std::holds_alternative<NarrelStep::AddOption>(step) || std::holds_alternative<NarrelStep::ShowOptions>(step))
            return true;
        if (const auto* jump = std::get_if<NarrelStep::Jump>(&step)) {
            // The loop's ++place makes up for the minus one: a jump to 7 sets 6 and goes on at 7.
            // For 0 the unsigned value wraps round, and the increment brings it back to 0.
            place = static_cast<std::size_t>(jump->Destination) - 1;
            continue;
        }
        const bool isPassedOver = std::holds_alternative<NarrelStep::Push>(step) ||
                                  std::holds_alternative<NarrelStep::PushVariable>(step) ||
                                  std::holds_alternative<NarrelStep::Pop>(step) || std::holds_alternative<NarrelStep::Call>(step);
        if (!isPassedOver) return false;
    }
    return false;
}

DialogueContent DialogueManager::AdvanceSession(int session) {
    // Checked first, since _current belongs to the active conversation and must not be given to a
    // stale session.
    if (session != _activeSession) {
        KivoWorldLog.Error("Advance called on a stale or cancelled dialogue session");
        return {};
    }
    if (!_isActive) {
        KivoWorldLog.Error("Advance called with no active dialogue");
        return _current;
    }
    if (!_current.IsLine() && !_current.IsWait()) {
        KivoWorldLog.Error(
            fmt::format("Advance is only valid after a line or a wait (current block is {})", EnumName(_current.Kind)));
        return _current;
    }
    return Pump().value_or(DialogueContent());
}

DialogueContent DialogueManager::ChooseSession(int session, int optionId) {
    if (session != _activeSession) {
        KivoWorldLog.Error("Choose called on a stale or cancelled dialogue session");
        return {};
    }
    if (!_isActive) {
        KivoWorldLog.Error("Choose called with no active dialogue");
        return _current;
    }
    if (!_current.IsOptions()) {
        KivoWorldLog.Error(fmt::format("Choose is only valid after options (current block is {})", EnumName(_current.Kind)));
        return _current;
    }
    const auto option = std::ranges::find(_current.Options, optionId, &DialogueOption::Id);
    // Options whose condition failed are listed too, so a matching id alone is not enough.
    if (option == _current.Options.end() || !option->IsAvailable) {
        KivoWorldLog.Error(fmt::format("Option id {} is not a selectable option in the current block", optionId));
        return _current;
    }
    _machine.SelectOption(optionId);
    return Pump().value_or(DialogueContent());
}

void DialogueManager::EndSession(int session) {
    // A session also ends when it is destroyed, possibly after a newer one has begun; ignoring the
    // stale number keeps the newer conversation running.
    if (session != _activeSession) return;
    CancelRunning();
    _activeSession = 0;
}
