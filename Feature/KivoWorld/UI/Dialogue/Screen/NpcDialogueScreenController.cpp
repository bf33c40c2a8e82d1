#include "UI/Dialogue/Screen/NpcDialogueScreenController.h"

#include "Audio/Voices/ITtsService.h"
#include "Dialogue/IDialogueManager.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/TaskFailures.h"
#include "Inventory/IGiveItemPresenter.h"
#include "Npc/INpcManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcController.h"
#include "Records/EnumNames.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Speaking/ISpeakingMediaView.h"
#include "Tasks/WhenAll.h"
#include "UI/Dialogue/Screen/FlashcardRoundControls.h"
#include "UI/Dialogue/Screen/HumanoidDialogueViewController.h"
#include "UI/Speaking/SpeakingVectaView.h"
#include "Widgets/GiveItemTutorialView.h"
#include "Widgets/IScreenVectaPanelProvider.h"

#include <fmt/format.h>

namespace {

constexpr double CameraFocusTimeoutSeconds = 2;
constexpr auto DialogueRunFailed = "Dialogue run failed";

}  // namespace

void NpcDialogueScreenController::Construct(ConstructBase<AbstractScreenController>, IDialogueManager& dialogues,
                                            INpcDialogueRequestQueue& requests, INpcUnlocks& unlocks, INpcManager& npcs,
                                            INpcDialogueRunner& runner, ITtsService& tts, IAudioDuckingManager& ducking,
                                            IScreenVectaPanelProvider& widgets, ISceneCompositionManager& scenes,
                                            const IPostDialogueGate& gate,
                                            ISubscriber<WorldScoreChangedSignal>& worldScoreChanged,
                                            IPublisher<DialogueCompletedSignal>& completed) {
    _dialogues = &dialogues;
    _requests = &requests;
    _unlocks = &unlocks;
    _npcs = &npcs;
    _runner = &runner;
    _tts = &tts;
    _ducking = &ducking;
    _widgets = &widgets;
    _scenes = &scenes;
    _gate = &gate;
    _completed = &completed;
    worldScoreChanged.Subscribe(*this, [this](const auto&) { HandleWorldScoreChanged(); });
}

void NpcDialogueScreenController::OnStarted() {
    _view->DialogueViewExitClicked.Subscribe(*this, [this] { CancelActiveRun(); });
    if (_speakingMediaView) _speakingMediaView->OnCancelClicked().Subscribe(*this, [this] { CancelActiveRun(); });
    DrainRequests(*_requests, [this](NpcDialogueRequest request) {
        // A run must not fail, or every later one would fail with it.
        _activeRun = LoggingFailure(RunDialogue(std::move(request), _activeRun), DialogueRunFailed);
    });
}

void NpcDialogueScreenController::HandleCancelRequested() {
    ++_cancelRequests;
    CancelActiveRun();
}

void NpcDialogueScreenController::CancelActiveRun() {
    if (!_runCancellation) return;
    _runCancellation->Cancel();
    _tts->Stop();
}

void NpcDialogueScreenController::HandleWorldScoreChanged() {
    if (_activeNpcKey != NpcKey::None && !_unlocks->IsUnlocked(_activeNpcKey)) CancelActiveRun();
}

Task<> NpcDialogueScreenController::RunDialogue(NpcDialogueRequest request, std::optional<Task<>> previousRun) {
    const int cancelRequestsBefore = _cancelRequests;
    CancelActiveRun();
    if (previousRun) co_await *previousRun;
    // A sign that was tapped while the town faded in is read before the welcome.
    co_await WaitUntil([this] { return !_scenes->IsTransitioning() && !_gate->IsDialogueGateActive(); },
                       CancelSource({_activity, Ended()}));
    // A character who was tapped during a fade may have been let go again before it is over.
    const bool isWithdrawn = !request.DialogueNodeNames && _cancelRequests != cancelRequestsBefore;
    if (request.IsWelcome || (_unlocks->IsUnlocked(request.NpcKey) && !isWithdrawn))
        co_await RunAnnounced(request);
    else
        _canceled->Publish({request.NpcKey});
}

Task<> NpcDialogueScreenController::RunAnnounced(NpcDialogueRequest request) {
    const NpcKey npcKey = _activeNpcKey = request.IsWelcome ? NpcKey::None : request.NpcKey;
    _runCancellation = CancelSource({_activity, Ended()});
    const bool isCompleted = co_await LoggingFailure(Converse(request, *_runCancellation), DialogueRunFailed);
    CleanUp();
    if (isCompleted)
        _completed->Publish({npcKey});
    else
        _canceled->Publish({npcKey});
}

Task<bool> NpcDialogueScreenController::Converse(NpcDialogueRequest request, CancelToken token) {
    _started->Publish({_activeNpcKey});
    if (!request.IsWelcome) co_await WaitForCameraFocusAsync(request.NpcKey, token);
    token.ThrowIfCancelled();
    DialogueSession session = request.DialogueNodeNames ? _dialogues->StartDialogueSequence(*request.DialogueNodeNames)
                                                        : _dialogues->StartNpcDialogue(request.NpcKey);
    const bool isEmpty = session.Current().IsEnd();
    if (isEmpty && request.IsWelcome) co_return false;
    if (!isEmpty) _ducked = _ducking->Duck();

    AcquireGiveItemTutorial();
    const NpcDialogueViews views{_view, AcquireSpeakingView(), _speakingMediaView, _getItemView, _giveItemView, _shopView};
    co_return co_await _runner->RunAsync(std::move(session), views, token);
}

Task<> NpcDialogueScreenController::WaitForCameraFocusAsync(NpcKey npcKey, CancelToken token) {
    NpcController* npc = _npcs->TryGetNpcControllerForKey(npcKey);
    if (!npc) co_return;
    CancelSource waiting({token});
    try {
        co_await WithTimeout(npc->WaitForCameraFocusAsync(waiting), CameraFocusTimeoutSeconds, Clock::Game);
    } catch (const TimedOut&) {
        waiting.Cancel();
        token.ThrowIfCancelled();
        KivoWorldLog.Warning(fmt::format("Camera focus for '{}' did not settle within {}s; starting dialogue anyway",
                                         EnumName(npcKey), CameraFocusTimeoutSeconds));
    }
}

// This also runs after the screen was destroyed.
void NpcDialogueScreenController::CleanUp() {
    _ducked.Dispose();
    ReleaseSpeakingView();
    ReleaseGiveItemTutorial();
    if (_speakingMediaView) _speakingMediaView->Hide();
    _runCancellation.reset();
    _activeNpcKey = NpcKey::None;
}

Ref<ISpeakingExerciseView> NpcDialogueScreenController::AcquireSpeakingView() {
    _acquiredSpeakingView = _widgets->TryAcquireWidget<SpeakingVectaView>();
    _flashcardRoundControls->SetSpeakingView(_acquiredSpeakingView);
    if (_acquiredSpeakingView) return _acquiredSpeakingView;
    KivoWorldLog.Error("No free SpeakingVectaView on the shared Vecta panel; falling back to the UI Toolkit speaking view");
    return _speakingView;
}

void NpcDialogueScreenController::ReleaseSpeakingView() {
    if (_flashcardRoundControls) _flashcardRoundControls->SetSpeakingView(nullptr);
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
    if (_giveItemView) _giveItemView->SetTutorial(nullptr);
    _widgets->ReleaseWidget(widget.get());
}
