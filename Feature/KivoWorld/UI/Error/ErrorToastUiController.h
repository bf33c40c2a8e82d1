#pragma once
#include "Messaging/MessageChannel.h"
#include "Scene/Component.h"
#include "Speaking/SpeakingSignals.h"
#include "Tasks/Task.h"

class ErrorToastView;
class IDialogueLineLookup;
struct NpcRegistry;

// The ids of the toast's two lines.
struct ErrorToastTags {
    static constexpr const char* ErrorLabelTag = "error_label";
    static constexpr const char* ErrorToastTag = "error_toast";
};

// Tells the learner for a moment that something went wrong in a conversation.
class ErrorToastUiController final : public Component {
public:
    void Construct(const NpcRegistry& npcs, IDialogueLineLookup& lines, ISubscriber<ShowErrorSignal>& showError);

private:
    Task<> DisplayAsync(NpcKey npcKey, CancelToken token);

    Ref<ErrorToastView> _view;
    float _displaySeconds = 2;

    const NpcRegistry* _npcs = nullptr;
    IDialogueLineLookup* _lines = nullptr;
    Lifetime _display{*this};  // of the latest error

public:
    using Serialised = Members<ErrorToastUiController, &ErrorToastUiController::_view, &ErrorToastUiController::_displaySeconds>;
};
