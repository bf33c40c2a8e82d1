/*
 * Takes the world through its lifecycle, from loading to disposal, with services that Construct
 * stores. LoadDependencies awaits player state, content and scenes one after the other, so a
 * failure in one keeps the later ones from starting. ConstructScene then sets _startupLoaded,
 * without which EnterTransition refuses to go on and ExitTransition skips its farewell work. The
 * quality level is applied before loading and restored when loading fails or the world is
 * unloaded. Completed quests are passed to the host as they are signalled.
 */
#include "Activity/KivoWorldActivity.h"

#include "Activity/KivoWorldLaunch.h"
#include "Assets/AssetLoader.h"
#include "Common/Errors.h"
#include "Common/QualityLevelSwitcher.h"
#include "Content/DailyContentLoader.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Gems/GemBoxActionService.h"
#include "Host/KivoWorldActivityCommand.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Network/KivoWorldNetwork.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "PlayerState/PlayerStateService.h"
#include "Quest/Actions/LateQuestCompletionSignal.h"
#include "Quest/QuestSignals.h"
#include "Runtime/Engine.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Tasks/Finally.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <fmt/format.h>

namespace {

// The host has covered the world by then.
constexpr double LongestGoodbyeSeconds = 3;

// Derives from Cancelled, so code that catches cancellation takes it as one and not as an ordinary
// error.
struct StartupIncomplete final : Cancelled {
    const char* what() const noexcept override { return "KivoWorld startup did not complete"; }
};

}  // namespace

void KivoWorldActivity::Construct(ConstructBase<AbstractActivity>, IQualityLevelSwitcher& qualityLevelSwitcher,
                                  ISceneCompositionManager& compositions, IKivoWorldTrackingCoordinator& tracking,
                                  IDailyContentLoader& contentLoader, IPlayerStateService& playerState,
                                  INpcDialogueRequestQueue& dialogueRequests, KivoWorldActivityFilter& messages,
                                  EngioBridge& bridge, ISubscriber<QuestCompletedSignal>& questCompleted,
                                  ISubscriber<LateQuestCompletionSignal>& lateCompletions, KivoWorldNetwork& network,
                                  WorldActionQueue& actions, GemBoxActionService& gems) {
    // The pointers are borrowed, so the services have to outlive their use here.
    _qualityLevelSwitcher = &qualityLevelSwitcher;
    _compositions = &compositions;
    _tracking = &tracking;
    _contentLoader = &contentLoader;
    _playerState = &playerState;
    _dialogueRequests = &dialogueRequests;
    _messages = &messages;
    _bridge = &bridge;
    _questCompleted = &questCompleted;
    _network = &network;
    _actions = &actions;
    _gems = &gems;
    lateCompletions.Subscribe(*this, [this](const auto&) { SendQuestCompleted(); });  // they come while the world loads
}

// A repeated start loads nothing again; just the startup id and network status are passed on.
void KivoWorldActivity::OnStartedAgain(const LifecyclePayload& newPayload) {
    const auto launch = KivoWorldLaunch::From(newPayload.Value());
    _network->BeginLaunch(launch.StartupId, launch.NetworkStatus);  // which ignores a launch without an id
}

void KivoWorldActivity::BoostLoadingPriority() {
    // The flag pairs one boost with one restore: two calls here followed by one
    // RestoreLoadingPriority leave no boost behind.
    if (!std::exchange(_hasLoadingPriorityBoost, true)) GetEngine().Get<AssetLoader>().BoostPriority();
}

void KivoWorldActivity::RestoreLoadingPriority() {
    // Both UnloadDependencies and OnDestroyed come here; whichever is second finds the flag false
    // and does nothing.
    if (std::exchange(_hasLoadingPriorityBoost, false)) GetEngine().Get<AssetLoader>().RestorePriority();
}

Task<> KivoWorldActivity::CreateLifecycle(CancelToken) {
    KivoWorldLog.Log("Initialize KivoWorld");
    if (_debugMenuPrefab) _debugMenuPrefab->SetActive(false);
    co_return;
}

Task<> KivoWorldActivity::LoadDependencies(CancelToken token) {
    // Applied before the first await, so both handlers below have to undo it before they pass the
    // error on.
    _qualityLevelSwitcher->Apply(_qualityLevel);
    try {
        co_await LoadWorldAsync(token);
    } catch (const Cancelled&) {
        // A cancelled launch isn't a failed one, so the network isn't told. This handler has to
        // stand before the general one, which would otherwise take cancellations too.
        _qualityLevelSwitcher->RestoreDefault();
        throw;
    } catch (...) {
        _qualityLevelSwitcher->RestoreDefault();
        // An ordinary error can still surface after cancellation, for instance from work that was
        // interrupted; that isn't reported as a failed start either.
        if (!token.IsCancelled()) _network->StartupFailed();
        throw;
    }
}

Task<> KivoWorldActivity::LoadWorldAsync(CancelToken token) {
    _tracking->TrackLaunch();
    KivoWorldLog.Log("Loading KivoWorld player state");
    co_await LoadPlayerStateAsync(token);
    KivoWorldLog.Log("Loading KivoWorld content");
    co_await _contentLoader->LoadAsync(token);
    KivoWorldLog.Log("Loading KivoWorld scenes");
    // The scene that holds this activity is named as the persistent one before the first
    // composition loads.
    _compositions->SetPersistentScene(Object().GetScene());
    co_await _compositions->LoadAsync(_initialSceneId, _initialTransitionPrefab, token);
}

Task<> KivoWorldActivity::LoadPlayerStateAsync(CancelToken token) {
    const auto request = _playerState->EnsureLoaded();
    co_await request->WhenComplete().Until(token);
    // The wait can end through cancellation too, and then there may be no result to read below.
    token.ThrowIfCancelled();

    const auto& result = request->Result();
    if (!result.IsSuccess) {
        // A blank message falls back to the general text. With "timeout" the error reads
        // "KivoWorld could not load player state: timeout".
        const std::string why = result.RawErrorMessage.value_or("");
        throw InvalidOperation(IsBlank(why) ? "KivoWorld requires authenticated player state"
                                            : "KivoWorld could not load player state: " + why);
    }
    // Loaded state isn't enough, as the player must also be eligible. The check fills in the
    // problem, which becomes the error's message.
    if (std::string problem; !result.Value().TryValidateKivoWorldEligibility(problem)) throw InvalidOperation(problem);
}

Task<> KivoWorldActivity::ConstructScene(CancelToken) {
    KivoWorldLog.Log("Construct KivoWorld");
    SubscribeToSpeechRecognitionMessages();
    _questCompletedSubscription =
        _questCompleted->Subscribe(*this, [this](const QuestCompletedSignal&) { SendQuestCompleted(); });
    // Set last, so it stays false if a subscription above throws.
    _startupLoaded = true;
    co_return;
}

Task<> KivoWorldActivity::EnterTransition(CancelToken) {
    // Stops before the session start is tracked, so a world that never finished loading doesn't
    // count as entered.
    if (!_startupLoaded) throw StartupIncomplete();
    KivoWorldLog.Log("Enter KivoWorld");
    _tracking->TrackSessionStart();
    // With no welcome nodes, no dialogue is requested.
    if (const auto& welcome = _contentLoader->WelcomeDialogueNodeNames(); !welcome.empty())
        _dialogueRequests->Request(NpcDialogueRequest::ForWelcome(welcome));
    co_return;
}

Task<> KivoWorldActivity::ExitTransition(CancelToken) {
    KivoWorldLog.Log("Exit KivoWorld");
    // After an incomplete start the exit neither collects gems nor waits. Otherwise it passes 3
    // seconds as the longest wait for the learner's actions.
    if (_startupLoaded) {
        _gems->CollectLooseGems();
        co_await _actions->WaitForLearnersActionsAsync(LongestGoodbyeSeconds);  // the rest is sent in the next visit
    }
    _tracking->TrackSessionEnd();
}

Task<> KivoWorldActivity::DeconstructScene(CancelToken) {
    KivoWorldLog.Log("Deconstruct KivoWorld");
    co_return;
}

Task<> KivoWorldActivity::UnloadDependencies(CancelToken) {
    // Runs when the coroutine ends, also if unloading the scenes throws, so the quality level
    // doesn't stay behind.
    const Finally restore([this] { _qualityLevelSwitcher->RestoreDefault(); });
    RestoreLoadingPriority();
    KivoWorldLog.Log("Unload KivoWorld");
    co_await _compositions->UnloadAllAsync();
    co_await NextFrame(Uncancellable);  // by then the memory of the scenes has gone, and with it their hold on assets
    // Has to come after the unload and the frame's wait, or assets still held by the scenes would
    // count as used.
    GetEngine().Get<Assets>().ReleaseUnused();
}

Task<> KivoWorldActivity::Dispose(CancelToken) {
    KivoWorldLog.Log("Dispose KivoWorld");
    // Ends the forwarding of QuestCompletedSignal that ConstructScene began.
    _questCompletedSubscription.Dispose();
    co_return;
}

// The handlers just write to the log and capture nothing, so speech messages don't change the
// activity's state.
void KivoWorldActivity::SubscribeToSpeechRecognitionMessages() {
    using enum KivoWorldActivityMessage;
    _messages->Subscribe<SpeechRecognitionStartedPayload>(*this, SpeechRecognitionStarted,
                                                          [](const auto&) { KivoWorldLog.Log("Speech recognition started"); });
    _messages->Subscribe<SpeechRecognitionStartFailedPayload>(*this, SpeechRecognitionStartFailed, [](const auto& failure) {
        KivoWorldLog.Log(fmt::format("Speech recognition start failed: {}", EnumName(failure.Reason)));
    });
    _messages->Subscribe<SpeechRecognitionTranscriptionPayload>(*this, SpeechRecognitionTranscription, [](const auto& heard) {
        KivoWorldLog.Log(fmt::format("Speech recognition transcription (isFinal: {}, error: {}): {}",
                                     heard.IsFinal ? "True" : "False", heard.Error ? EnumName(*heard.Error) : "",
                                     fmt::join(heard.Transcriptions, ", ")));
    });
    _messages->Subscribe<SpeechRecognitionEndedPayload>(*this, SpeechRecognitionEnded, [](const auto& end) {
        KivoWorldLog.Log(fmt::format("Speech recognition ended: {}", EnumName(end.Reason)));
    });
}

// Serves both ordinary and late completions. The command names no quest, and the send isn't
// awaited, so callers don't learn whether it arrived.
void KivoWorldActivity::SendQuestCompleted() {
    const KivoWorldActivityCommand command{.Type = KivoWorldActivityCommandType::QuestCompleted};
    _bridge->Native().SendMessageAsync(ToJson(command, Dialect::Bridge)).Forget();
}
