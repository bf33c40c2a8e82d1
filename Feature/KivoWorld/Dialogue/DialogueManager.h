#pragma once
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/IEntryPointFilter.h"
#include "Dialogue/NpcFallbackSelector.h"
#include "Messaging/MessageChannel.h"
#include "Narrel/NarrelMachine.h"

class DialogueCommandDispatcher;
class IDialogueFunctionSet;
class IDialogueLineLookup;
class IJournalManager;
class INarrelProjectRegistry;
struct NarrelProjectRegistryChangedSignal;

// Runs all loaded dialogue projects as one program, and hands out their content one piece at a time.
class DialogueManager final : public IDialogueManager, public Living {
public:
    DialogueManager(INarrelProjectRegistry& registry, IJournalManager& journal, INarrelVariables& variables,
                    DialogueCommandDispatcher& commands, IDialogueLineLookup& lineLookup,
                    const std::vector<IDialogueFunctionSet*>& functions, const std::vector<IEntryPointFilter*>& filters,
                    ISubscriber<NarrelProjectRegistryChangedSignal>& registryChanged);

    bool IsActive() const override { return _isActive; }
    bool HasNode(const std::string& nodeName) const override { return _machine.FindNode(nodeName) != nullptr; }
    DialogueSession StartDialogueSequence(const std::vector<std::string>& nodeNames) override;
    DialogueSession StartNpcDialogue(NpcKey npcKey) override;
    std::vector<TvEntryNode> GetEligibleTvEntryNodes(const std::string& tvKey) override;
    DialogueSession StartTvDialogue(const TvEntryNode& entryNode) override { return StartNode(entryNode.NodeName); }
    DialogueSession StartReadingDialogue(const std::string& readingKey) override;
    std::vector<BulletinEntryNode> GetEligibleBulletinEntryNodes(const std::string& bulletinKey) override;
    DialogueSession StartBulletinDialogue(const BulletinEntryNode& entryNode) override { return StartNode(entryNode.NodeName); }

private:
    friend class DialogueSession;
    enum class Pending { None, Line, Options, Command, Complete };

    DialogueContent AdvanceSession(int session);
    DialogueContent ChooseSession(int session, int optionId);
    void EndSession(int session);

    void LoadProjects();
    void CancelRunning();
    DialogueSession StartNode(const std::string& nodeName);
    DialogueSession Start(std::vector<std::string> nodeNames);
    bool StartNextNode();
    // Runs the machine to the next content. None when a command has begun or ended another conversation meanwhile.
    std::optional<DialogueContent> Pump();
    std::optional<DialogueContent> Step();
    NodeMetadata CurrentNode() const;
    std::vector<DialogueOption> BuildOptions() const;
    bool IsFollowedByOptions(const std::string& lineId) const;

    INarrelProjectRegistry& _registry;
    IJournalManager& _journal;
    DialogueCommandDispatcher& _commands;
    IDialogueLineLookup& _lineLookup;
    const DialogueEntryNodes::ConditionEvaluator _evaluate;
    NarrelMachine _machine;
    DialogueEntryNodes _entryNodes;
    NpcFallbackSelector _fallbackSelector;

    // What the machine reported in the present step.
    Pending _pending = Pending::None;
    NarrelLine _pendingLine;
    std::vector<NarrelOption> _pendingOptions;
    std::string _pendingCommand;
    std::string _currentNodeName;

    bool _isActive = false;
    DialogueContent _current;  // the last that was handed out
    int _activeSession = 0;    // 0: none
    int _lastSession = 0;
    int _conversation = 0;  // counts starts and cancellations, to notice that a command began another conversation
    CancelSource _cancellation;
    std::vector<std::string> _nodeSequence;
    std::size_t _nextNode = 0;
};
