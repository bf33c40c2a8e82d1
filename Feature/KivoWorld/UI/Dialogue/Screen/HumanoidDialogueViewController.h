/*
 * Declares the panel that a conversation drives through INpcDialogueView, while its owner listens
 * to DialogueViewExitClicked. The line on show, its cancel token and its voice are fields, so
 * playback can start again without being handed them. Two pending actions, one without a value and
 * one with an int, match the two calls that a conversation awaits.
 */
#pragma once
#include "Audio/AudioAssets.h"
#include "Messaging/MessageChannel.h"
#include "Npc/NpcSignals.h"
#include "Scene/Component.h"
#include "UI/Dialogue/Screen/INpcDialogueView.h"
#include "UI/PendingAction.h"

class HumanoidDialogueView;
class IHintManager;
class IKivoWorldTrackingCoordinator;
class INpcDisplayNames;
class IScreenVectaPanelProvider;
class ISfxManager;
class ITtsService;
class SpeakerVectaView;
class VoicePlayback;

// Fills the dialogue panel with hinted lines and answers, plays their voices, and turns taps into what a conversation awaits.
class HumanoidDialogueViewController final : public Component, public INpcDialogueView {
public:
    void Construct(IHintManager& hints, IKivoWorldTrackingCoordinator& tracking, INpcDisplayNames& displayNames, ITtsService& tts,
                   ISubscriber<NpcTalkingChangedSignal>& talkingChanged, IScreenVectaPanelProvider& widgets, ISfxManager& sfx);

    // Line and token come by value, since the task can outlive the caller's arguments.
    Task<> ShowLineAsync(DialogueLine line, bool autoContinueAfterVoice, CancelToken token) override;
    void ShowLine(const DialogueLine& line, CancelToken token) override;
    Task<std::optional<int>> ShowOptionsAsync(std::vector<DialogueOption> options, CancelToken token) override;
    bool IsVoicePlaying() const override;
    void DisableReplay() override;
    void EnableReplay() override;
    void Hide() override;
    void HideButtons() override;
    void ShowExitOnly() override;
    void ReplayLine() { StartPlayback(true); }

    // What is awaited stays pending: whoever runs the conversation cancels it.
    Event<> DialogueViewExitClicked;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void PresentLine(const DialogueLine& line, bool autoContinueAfterVoice, const CancelToken& token);
    std::string SpeakerNameOf(const DialogueLine& line) const;
    void OnPanelShown(const std::string& state);
    void StartPlayback(bool replay);
    void EndPresentation();
    void ReleaseSpeakerAnimation();

    void OnButtonClicked();
    void OnContinueClicked();
    void OnExitClicked();
    // Takes an id, not a place in the list: a conversation may shuffle the options before it
    // passes them here.
    void OnOptionClicked(int optionId);

    Ref<HumanoidDialogueView> _view;
    Asset<SfxAsset> _buttonSfx;

    IHintManager* _hints = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    INpcDisplayNames* _displayNames = nullptr;
    ITtsService* _tts = nullptr;
    IScreenVectaPanelProvider* _widgets = nullptr;
    ISfxManager* _sfx = nullptr;

    // A shared_ptr can be destroyed while VoicePlayback is merely forward declared, as it is here;
    // a unique_ptr would need the full type wherever this class's destructor is generated.
    std::shared_ptr<VoicePlayback> _voice;
    Ref<SpeakerVectaView> _speakerAnimation;
    // A copy, because ShowLine gets its line by reference and returns at once, while a replay may
    // come much later.
    DialogueLine _currentLine;
    bool _hasReplayAudio = false, _autoContinueAfterVoice = false;
    CancelToken _dialogueToken;
    PendingAction<> _pendingContinue;
    PendingAction<int> _pendingChoice;

    using Self = HumanoidDialogueViewController;

public:
    using Serialised = Members<Self, &Self::_view, &Self::_buttonSfx>;
};
