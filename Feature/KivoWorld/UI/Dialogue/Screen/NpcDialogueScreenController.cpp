/*
 * Serves queued requests by running each as a conversation on the screen. MakeRun wraps a request
 * with its NPC and its condition for opening; ConverseAsync then waits for the camera, starts a
 * session, borrows the shared widgets and hands everything to the runner. Ducking, captions and
 * widgets are restored by scope guards, so a cancelled or failed conversation gives them back as
 * well. An exit tap, or a score change that leaves the shown NPC locked, ends it through Close.
 */
#include "UI/Dialogue/Screen/NpcDialogueScreenController.h"

#include "Audio/Voices/ITtsService.h"
#include "Dialogue/IDialogueManager.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/IGiveItemPresenter.h"
#include "Npc/INpcManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcController.h"
#include "Records/EnumNames.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Speaking/ISpeakingMediaView.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "UI/Dialogue/Screen/FlashcardRoundControls.h"
#include "UI/Dialogue/Screen/HumanoidDialogueViewController.h"
#include "UI/Speaking/SpeakingVectaView.h"
#include "Widgets/GiveItemTutorialView.h"
#include "Widgets/IScreenVectaPanelProvider.h"

#include <fmt/format.h>

namespace {

constexpr double CameraFocusTimeoutSeconds = 2;

}  // namespace

void NpcDialogueScreenController::Construct(ConstructBase<AbstractScreenController>, IDialogueManager& dialogues,
                                            INpcDialogueRequestQueue& requests, INpcUnlocks& unlocks, INpcManager& npcs,
                                            INpcDialogueRunner& runner, ITtsService& tts, IAudioDuckingManager& ducking,
                                            IScreenVectaPanelProvider& widgets, ISceneCompositionManager& scenes,
                                            ISubscriber<WorldScoreChangedSignal>& worldScoreChanged) {
    // Just the addresses are kept, so these services have to outlive the controller.
    _dialogues = &dialogues;
    _requests = &requests;
    _unlocks = &unlocks;
    _npcs = &npcs;
    _runner = &runner;
    _tts = &tts;
    _ducking = &ducking;
    _widgets = &widgets;
    _scenes = &scenes;
    worldScoreChanged.Subscribe(*this, [this](const auto&) { HandleWorldScoreChanged(); });
}

void NpcDialogueScreenController::OnStarted() {
    _view->DialogueViewExitClicked.Subscribe(*this, [this] { Close(); });
    if (_speakingMediaView) _speakingMediaView->OnCancelClicked().Subscribe(*this, [this] { Close(); });
    Serve(*_requests, [this](NpcDialogueRequest request) { return MakeRun(std::move(request)); });
}

bool NpcDialogueScreenController::IsFree() const { return AbstractScreenController::IsFree() && !_scenes->IsTransitioning(); }

void NpcDialogueScreenController::HandleWorldScoreChanged() {
    // NpcKey::None has no lock to check, so a welcome stays open whatever the score does.
    if (ShownNpcKey() != NpcKey::None && !_unlocks->IsUnlocked(ShownNpcKey())) Close();
}

ScreenRun NpcDialogueScreenController::MakeRun(NpcDialogueRequest request) {
    // A welcome is filed under no NPC, even if its request names one, which exempts it from both
    // unlock checks.
    const NpcKey npcKey = request.IsWelcome ? NpcKey::None : request.NpcKey;
    // The request is copied into the closure because Show may be called after this method has
    // returned. MayOpen looks up the lock when it is asked, so an NPC locked since the request is
    // refused.
    return {.Show = [this, request](CancelToken token) { return ConverseAsync(request, std::move(token)); },
            .NpcKey = npcKey,
            .MayOpen = [this, npcKey] { return npcKey == NpcKey::None || _unlocks->IsUnlocked(npcKey); }};
}

Task<> NpcDialogueScreenController::ConverseAsync(NpcDialogueRequest request, CancelToken token) {
    // Stops the voice as soon as the token is cancelled, without waiting for the runner to unwind.
    const CancelCallback silence(token, [this] { _tts->Stop(); });
    const Finally hideCaptions([this] {
        if (_speakingMediaView) _speakingMediaView->Hide();
    });
    if (!request.IsWelcome) co_await WaitForCameraFocusAsync(request.NpcKey, token);
    token.ThrowIfCancelled();
    // Explicitly named nodes take precedence over the NPC's own dialogue.
    DialogueSession session = request.DialogueNodeNames ? _dialogues->StartDialogueSequence(*request.DialogueNodeNames)
                                                        : _dialogues->StartNpcDialogue(request.NpcKey);
    // An empty welcome ends here without being marked completed. Any other empty session still
    // goes to the runner, whose loop then makes no pass, so it counts as completed; the other
    // sounds are not lowered for it.
    const bool isEmpty = session.Current().IsEnd();
    if (isEmpty && request.IsWelcome) co_return;
    DuckHandle ducked = isEmpty ? DuckHandle() : _ducking->Duck();
    const Finally unduck([&ducked] { ducked.Dispose(); });

    AcquireGiveItemTutorial();
    const Finally returnTutorial([this] { ReleaseGiveItemTutorial(); });
    // Stands before the view is acquired in the next statement, so a failure there also releases
    // it. Guards run in reverse order: speaking view, tutorial, ducking, captions.
    const Finally returnSpeakingView([this] { ReleaseSpeakingView(); });
    const NpcDialogueViews views{_view, AcquireSpeakingView(), _speakingMediaView, _getItemView, _giveItemView, _shopView};
    // A cancelled run returns false and leaves the conversation unmarked.
    if (co_await _runner->RunAsync(std::move(session), views, token)) MarkCompleted();
}

Task<> NpcDialogueScreenController::WaitForCameraFocusAsync(NpcKey npcKey, CancelToken token) {
    NpcController* npc = _npcs->TryGetNpcControllerForKey(npcKey);
    if (!npc) co_return;
    // A linked source, cancelled along with the conversation but also able to end the camera wait
    // alone, which would otherwise go on after the timeout.
    CancelSource waiting({token});
    try {
        co_await WithTimeout(npc->WaitForCameraFocusAsync(waiting), CameraFocusTimeoutSeconds, Clock::Game);
    } catch (const TimedOut&) {
        waiting.Cancel();
        // If the conversation was cancelled by the time the wait ran out, it must end here and not
        // start late.
        token.ThrowIfCancelled();
        KivoWorldLog.Warning(fmt::format("Camera focus for '{}' did not settle within {}s; starting dialogue anyway",
                                         EnumName(npcKey), CameraFocusTimeoutSeconds));
    }
}

Ref<ISpeakingExerciseView> NpcDialogueScreenController::AcquireSpeakingView() {
    _acquiredSpeakingView = _widgets->TryAcquireWidget<SpeakingVectaView>();
    // Set before the test, so a failed attempt passes on an empty reference and the controls don't
    // keep an earlier widget.
    _flashcardRoundControls->SetSpeakingView(_acquiredSpeakingView);
    if (_acquiredSpeakingView) return _acquiredSpeakingView;
    KivoWorldLog.Error("No free SpeakingVectaView on the shared Vecta panel; falling back to the UI Toolkit speaking view");
    return _speakingView;
}

void NpcDialogueScreenController::ReleaseSpeakingView() {
    if (_flashcardRoundControls) _flashcardRoundControls->SetSpeakingView(nullptr);
    // The field is emptied first, so a second call releases nothing. Lock gives null when the
    // widget is already gone.
    if (const auto widget = std::exchange(_acquiredSpeakingView, nullptr).Lock()) _widgets->ReleaseWidget(widget.get());
}

void NpcDialogueScreenController::AcquireGiveItemTutorial() {
    _acquiredGiveItemTutorial = _widgets->TryAcquireWidget<GiveItemTutorialView>();
    if (!_acquiredGiveItemTutorial)
        return KivoWorldLog.Error(
            "No free GiveItemTutorialView on the shared Vecta panel; the give-item drag tutorial will not play");
    if (_giveItemView) _giveItemView->SetTutorial(&*_acquiredGiveItemTutorial);
}

void NpcDialogueScreenController::ReleaseGiveItemTutorial() {
    const auto widget = std::exchange(_acquiredGiveItemTutorial, nullptr).Lock();
    if (!widget) return;
    // Detached before it is released, so the item view no longer points at a widget that others
    // may acquire.
    if (_giveItemView) _giveItemView->SetTutorial(nullptr);
    _widgets->ReleaseWidget(widget.get());
}
