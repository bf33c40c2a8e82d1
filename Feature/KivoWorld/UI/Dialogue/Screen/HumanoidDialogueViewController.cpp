/*
 * Runs a conversation's screen: it has the view show lines and options, plays the voice, and lets
 * callers wait for the player's answer. ShowLineAsync waits on _pendingContinue and
 * ShowOptionsAsync on _pendingChoice; the view's click events resolve them. The line, its token
 * and whether it can be spoken are kept for playback. The speaker animation is borrowed when a
 * panel is first shown and given back by EndPresentation or on destruction. Construct has to run
 * before OnCreated, which subscribes to the voice made there.
 */
#include "UI/Dialogue/Screen/HumanoidDialogueViewController.h"

#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Npc/NpcDisplayNames.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Dialogue/HintedLines.h"
#include "UI/Dialogue/Screen/HumanoidDialogueView.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/Dialogue/VoicePlayback.h"
#include "Widgets/IScreenVectaPanelProvider.h"

void HumanoidDialogueViewController::Construct(IHintManager& hints, IKivoWorldTrackingCoordinator& tracking,
                                               INpcDisplayNames& displayNames, ITtsService& tts,
                                               ISubscriber<NpcTalkingChangedSignal>& talkingChanged,
                                               IScreenVectaPanelProvider& widgets, ISfxManager& sfx) {
    _hints = &hints;
    _tracking = &tracking;
    _displayNames = &displayNames;
    _tts = &tts;
    _widgets = &widgets;
    _sfx = &sfx;
    _voice = MakeShared<VoicePlayback>(*this, tts, talkingChanged);
}

void HumanoidDialogueViewController::OnCreated() {
    _view->ExitClicked.Subscribe(*this, [this] { OnExitClicked(); });
    _view->ContinueClicked.Subscribe(*this, [this] { OnContinueClicked(); });
    _view->OptionClicked.Subscribe(*this, [this](int optionId) { OnOptionClicked(optionId); });
    _view->SpeakerClicked.Subscribe(*this, [this] { ReplayLine(); });
    _voice->TalkingChanged.Subscribe(*this, [this](bool isTalking) {
        // The voice can still report a change when the view is already gone.
        if (_view) _view->SetVoicePlaying(isTalking);
    });
    _voice->PlayedToEnd.Subscribe(*this, [this] {
        // Takes the same path as a press, button sound included.
        if (_autoContinueAfterVoice) OnContinueClicked();
    });
}

void HumanoidDialogueViewController::OnDestroyed() {
    _voice->Stop();
    ReleaseSpeakerAnimation();
}

Task<> HumanoidDialogueViewController::ShowLineAsync(DialogueLine line, bool autoContinueAfterVoice, CancelToken token) {
    PresentLine(line, autoContinueAfterVoice, token);
    // The wait is set up before playback starts, so that a continue raised by the voice finds it.
    const auto continued = _pendingContinue.WaitAsync(token);
    StartPlayback(false);
    co_await continued;
}

void HumanoidDialogueViewController::ShowLine(const DialogueLine& line, CancelToken token) {
    PresentLine(line, false, token);
    // This call doesn't wait, so a wait left by an earlier line must not be resolved by this
    // line's button.
    _pendingContinue.Clear();
    StartPlayback(false);
}

Task<std::optional<int>> HumanoidDialogueViewController::ShowOptionsAsync(std::vector<DialogueOption> options,
                                                                          CancelToken token) {
    token.ThrowIfCancelled();
    // Playback started while the options are shown runs under their token. The current line stays,
    // as it is still on the screen.
    _dialogueToken = token;
    _pendingContinue.Clear();

    std::vector<OptionDisplayData> cards;
    for (const auto& option : options)
        if (option.IsAvailable) cards.push_back({HintedLines::Build(*_hints, option), option});
    // Without a card nobody could answer, so the wait is skipped and the caller gets no choice.
    if (cards.empty()) {
        _view->Hide();
        co_return std::nullopt;
    }
    _view->DisplayOptions(cards);
    OnPanelShown("options");
    co_return co_await _pendingChoice.WaitAsync(token);
}

bool HumanoidDialogueViewController::IsVoicePlaying() const { return _voice->IsPlaying(); }

void HumanoidDialogueViewController::DisableReplay() {
    _voice->Stop();
    _hasReplayAudio = false;
    _view->SetReplayAvailable(false);
}

void HumanoidDialogueViewController::EnableReplay() {
    // Asked again, so the button stays off for a line that can't be spoken.
    _hasReplayAudio = _tts->CanSpeak(_currentLine);
    _view->SetReplayAvailable(_hasReplayAudio);
}

void HumanoidDialogueViewController::Hide() {
    EndPresentation();
    _view->Hide();
}

void HumanoidDialogueViewController::HideButtons() { _view->HideButtons(); }

void HumanoidDialogueViewController::ShowExitOnly() {
    // Comes first, so that the animation is already given back when the view changes.
    EndPresentation();
    _view->ShowExitOnly();
}

void HumanoidDialogueViewController::PresentLine(const DialogueLine& line, bool autoContinueAfterVoice,
                                                 const CancelToken& token) {
    // A cancelled call leaves the line on the screen and the stored state as they were.
    token.ThrowIfCancelled();
    _currentLine = line;
    _dialogueToken = token;
    _autoContinueAfterVoice = autoContinueAfterVoice;
    _hasReplayAudio = _tts->CanSpeak(line);
    // Showing a line removes the cards, so an open choice could no longer be answered.
    _pendingChoice.Clear();
    _view->DisplayLine(line, SpeakerNameOf(line), HintedLines::Build(*_hints, line));
    OnPanelShown("line");
}

std::string HumanoidDialogueViewController::SpeakerNameOf(const DialogueLine& line) const {
    const std::string written = line.Speaker.value_or("");
    const NpcKey speaker = NpcHelper::GetNpcKeyFromString(written);
    // A speaker without a key keeps the name as written in the line; a missing one counts as
    // empty.
    return speaker == NpcKey::None ? written : _displayNames->GetDisplayName(speaker);
}

void HumanoidDialogueViewController::OnPanelShown(const std::string& state) {
    _view->SetReplayAvailable(_hasReplayAudio);
    // Borrowed once and kept from line to options. If none is to be had, the next panel tries
    // again. The view is visible by now, so the animation can start as soon as it is set.
    if (!_speakerAnimation) {
        _speakerAnimation = _widgets->TryAcquireWidget<SpeakerVectaView>();
        if (_speakerAnimation) _view->SetSpeakerAnimation(&*_speakerAnimation);
    }
    _tracking->TrackUiShow("dialogue", "dialogue_bubble", "dialogue_panel", state);
}

void HumanoidDialogueViewController::StartPlayback(bool replay) {
    // Stopped even when the new line has no audio, or the voice of the last one would run on.
    _voice->Stop();
    if (_hasReplayAudio) _voice->Start(_currentLine, replay, _dialogueToken);
}

void HumanoidDialogueViewController::EndPresentation() {
    _voice->Stop();
    ReleaseSpeakerAnimation();
    _hasReplayAudio = false;
    _pendingContinue.Clear();
    _pendingChoice.Clear();
}

void HumanoidDialogueViewController::ReleaseSpeakerAnimation() {
    // The member is emptied first, so a second call, such as destruction after Hide, does nothing.
    // The lock also covers a widget that no longer exists.
    const auto animation = std::exchange(_speakerAnimation, nullptr).Lock();
    if (!animation) return;
    // The view has to let go before the release, or it would go on steering a widget that may have
    // another user.
    if (_view) _view->SetSpeakerAnimation(nullptr);
    _widgets->ReleaseWidget(animation.get());
}

void HumanoidDialogueViewController::OnButtonClicked() {
    _voice->Stop();
    _sfx->Play(_buttonSfx);
}

void HumanoidDialogueViewController::OnContinueClicked() {
    OnButtonClicked();
    // Resolved last, because the caller may go on at once and start the next line, whose voice
    // must not be stopped by this press.
    _pendingContinue.Resolve();
}

void HumanoidDialogueViewController::OnExitClicked() {
    OnButtonClicked();
    // Resolves neither wait; whoever listens decides how the conversation ends.
    DialogueViewExitClicked.Raise();
}

void HumanoidDialogueViewController::OnOptionClicked(int optionId) {
    OnButtonClicked();
    // The cards go before the choice is resolved, since the caller may show new options right away
    // and these must not be cleared. A second tap also finds no card.
    _view->ClearOptions();
    _pendingChoice.Resolve(optionId);
}
