#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Messaging/Event.h"
#include "Messaging/MessageChannel.h"
#include "Tasks/Task.h"

#include <map>
#include <optional>
#include <variant>

class IFlashcardDrillController;

// An argument of a command. Its default also says what kind of value it takes.
struct DialogueCommandParameter {
    using Value = std::variant<std::string, int, bool>;
    std::string Name;
    Value Default;
    bool IsOptional = false;
};

struct DialogueCommandHandler {
    using Arguments = std::vector<DialogueCommandParameter::Value>;
    std::vector<DialogueCommandParameter> Parameters;
    // A handler that gives a task makes the conversation wait for it.
    std::function<std::optional<Task<>>(const Arguments& arguments, const CancelToken& cancellation)> Method;
};

// Runs the commands of dialogue scripts. Most of them only publish a signal, and whoever owns the effect reacts.
class DialogueCommandDispatcher {
public:
    DialogueCommandDispatcher(IPublisher<AcceptQuestDialogueSignal>* acceptQuest,
                              IPublisher<CompleteOnboardingStepDialogueSignal>* completeOnboardingStep,
                              IPublisher<CompleteQuestDialogueSignal>* completeQuest,
                              IPublisher<EndSessionDialogueSignal>* endSession, IFlashcardDrillController* flashcards,
                              IPublisher<GrantItemDialogueSignal>* grantItem,
                              IPublisher<LoadSceneCompositionRequestSignal>* loadScene,
                              IPublisher<PointAtDialogueSignal>* pointAt, IPublisher<PutAwayItemDialogueSignal>* putAwayItem,
                              IPublisher<RetryQuestDialogueSignal>* retryQuest, IPublisher<RevokeItemDialogueSignal>* revokeItem,
                              IPublisher<UiVisibilityDialogueSignal>* uiVisibility);

    // Whether a handler ran without failing. The task is there only when the conversation must wait for it.
    bool Execute(const std::string& commandText, const CancelToken& cancellation, std::optional<Task<>>& waitTask);
    // With the text of each command, before it runs: for tools that show what a script does.
    Event<std::string> Executing;

    const std::map<std::string, DialogueCommandHandler>& Handlers() const { return _handlers; }

private:
    // Adds a command whose signal is made of its arguments.
    template <class Signal, class MakeSignal>
    void Add(const char* name, IPublisher<Signal>* publisher, std::vector<DialogueCommandParameter> parameters,
             MakeSignal makeSignal);

    std::map<std::string, DialogueCommandHandler> _handlers;
};
