/*
 * Swaps the loaded scenes of one place for those of another. LoadAsync lets one change in at a
 * time and cleans up after it; ChangeAsync leaves the old place, enters the new one and, on
 * failure, returns to the old. Both directions share LeaveAsync and EnterAsync, which keep
 * _loadedScenes in step with what is really loaded, so a half-loaded place can be unloaded too.
 * UnloadAllAsync shuts out new changes, cancels the running one and waits for it before it
 * unloads.
 */
#include "Scenes/SceneCompositionManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Foundation/Stopwatch.h"
#include "Foundation/TaskFailures.h"
#include "Logging/Failure.h"
#include "Network/KivoWorldNetwork.h"
#include "Npc/INpcManager.h"
#include "Scene/Scenes.h"
#include "Scenes/ISceneTransition.h"
#include "Tasks/Finally.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

SceneCompositionManager::SceneCompositionManager(const SceneCompositionRegistry& registry, Scope& scope, Scenes& scenes,
                                                 const Clocks& clocks, IPublisher<SceneUnloadingSignal>& sceneUnloading,
                                                 IPublisher<SceneActivatedSignal>& sceneActivated,
                                                 ISubscriber<LoadSceneCompositionRequestSignal>& loadRequests,
                                                 IKivoWorldTrackingCoordinator& tracking, INpcManager& npcManager,
                                                 KivoWorldNetwork& network)
    : _registry(registry),
      _scope(scope),
      _scenes(scenes),
      _clocks(clocks),
      _sceneUnloading(sceneUnloading),
      _sceneActivated(sceneActivated),
      _loadRequests(loadRequests),
      _tracking(tracking),
      _npcManager(npcManager),
      _network(network) {}

void SceneCompositionManager::Start() {
    // A requested change has no transition, so it skips the cover, the wait for characters and the
    // before-reveal steps. It is recorded in the history.
    _loadRequests.Subscribe(*this, [this](const auto& request) { LoadAsync(request.SceneId, {}, Uncancellable).Forget(); });
}

void SceneCompositionManager::SetPersistentScene(Scene& scene) { _persistentScene = scene; }

Task<> SceneCompositionManager::LoadAsync(SceneId sceneId, Asset<Template> transitionPrefab, bool recordHistory,
                                          CancelToken token) {
    if (_isTransitioning || _unloadsRunning > 0) co_return;
    Ended().ThrowIfCancelled();
    // Looked up before the flag is set: a throw here must not leave the manager in transition for
    // good.
    const SceneComposition composition = _registry.GetComposition(sceneId);
    const Ref<ISceneTransition> transition = GetOrCreateTransition(transitionPrefab);

    _isTransitioning = true;
    // Joins the caller's token with this object's end, and gives UnloadAllAsync something to
    // cancel.
    _change = CancelSource({token, Ended()});
    const auto change = ChangeAsync(sceneId, composition, transition, recordHistory, _change);
    // Waits without throwing, so the flag and the cover are reset after a failure as well.
    co_await Settled(change);
    _isTransitioning = false;
    if (transition) transition->ResetTransition();
    // Throws if the change was cancelled or no place could be entered, and then no activation is
    // published.
    const auto failed = co_await change;
    // After a failed attempt this is the place the learner was brought back to. The signal goes
    // out before the caller gets the original failure.
    _sceneActivated.Publish({*_currentSceneId});
    if (failed) co_await *failed;
}

Task<std::optional<Task<>>> SceneCompositionManager::ChangeAsync(SceneId sceneId, SceneComposition composition,
                                                                 Ref<ISceneTransition> transition, bool recordHistory,
                                                                 CancelToken token) {
    const auto previousId = _currentSceneId;
    // Taken before RecordHistory, so a failed change can put it back.
    const auto history = _history;
    _npcManager.PreloadForScene(sceneId);
    if (transition && previousId) co_await transition->TransitionOutAsync(token);
    // On the first load there is no place to fade out from.
    if (transition && !previousId) transition->CoverImmediately();
    co_await LeaveAsync(transition, token);
    // Must come before EnterAsync, which overwrites the _currentSceneId that is recorded here.
    if (recordHistory) RecordHistory(sceneId);

    const auto entering = EnterAsync(sceneId, std::move(composition), transition, token);
    // A success ends here. So does a failure with no place to return to, or under a cancelled
    // token; awaiting the task again then throws its error.
    if (co_await Settled(entering) || !previousId || token.IsCancelled()) {
        co_await entering;
        co_return std::nullopt;
    }

    _history = history;
    const auto returning = ReturnAsync(*previousId, transition, token);
    if (!co_await Settled(returning) && !token.IsCancelled()) _network.StartupFailed();
    co_await returning;
    // The return worked, so the failed attempt is handed back as a value for LoadAsync to rethrow
    // after its cleanup.
    co_return entering;
}

Task<> SceneCompositionManager::LeaveAsync(Ref<ISceneTransition> transition, CancelToken token) {
    // With nothing loaded, as on the first load, no unloading signal is sent.
    if (_loadedScenes.empty()) co_return;
    _sceneUnloading.Publish({});
    co_await UnloadScenesAsync();
    if (!transition) co_return;
    co_await NextFrame(token);  // by then the memory of the scenes has gone, and with it their hold on assets
    _scenes.GetAssets().ReleaseUnused();
}

Task<> SceneCompositionManager::ReturnAsync(SceneId previousId, Ref<ISceneTransition> transition, CancelToken token) {
    co_await LeaveAsync(transition, token);  // whatever of the other place has been loaded
    co_await EnterAsync(previousId, _registry.GetComposition(previousId), transition, token);
}

Task<> SceneCompositionManager::EnterAsync(SceneId sceneId, SceneComposition composition, Ref<ISceneTransition> transition,
                                           CancelToken token) {
    const auto previousId = _currentSceneId;
    Stopwatch loading(_clocks);
    loading.Restart();
    co_await LoadScenesAsync(std::move(composition), token);
    if (transition) co_await WaitForCharactersAsync(sceneId, token);
    // Set only once the scenes are loaded, so a failed load leaves the previous id. The
    // before-reveal steps already see the new one.
    _currentSceneId = sceneId;
    // The time includes the wait for characters, but neither the before-reveal steps nor the fade.
    _tracking.TrackSceneLoad(previousId, sceneId, loading.Milliseconds());

    if (transition) co_await RunBeforeRevealStepsAsync(sceneId, token);
    if (transition) co_await transition->TransitionInAsync(token);
}

// Nothing lies behind the town.
void SceneCompositionManager::RecordHistory(SceneId next) {
    // Going from Overworld to A and then to B gives [Overworld, A]; a recorded change to Overworld
    // empties the list again.
    if (next == SceneId::Overworld)
        _history.clear();
    else if (_currentSceneId)
        _history.push_back(*_currentSceneId);
}

Task<> SceneCompositionManager::LoadScenesAsync(SceneComposition composition, CancelToken token) {
    std::vector<std::string> names = {composition.ActiveScene};
    names.insert(names.end(), composition.AdditiveScenes.begin(), composition.AdditiveScenes.end());
    for (const auto& name : names) {
        const auto scene = co_await _scenes.Load(name, LoadMode::Additive, Activation::HeldBack, token, {.Parent = _scope});
        // The composition's active scene comes first in the list, so it is the one that finds
        // _loadedScenes empty. It is made active before its objects wake.
        if (_loadedScenes.empty()) _scenes.SetActive(*scene);
        // Listed before it is activated, so LeaveAsync also unloads it if a later step fails.
        _loadedScenes.push_back(scene);
        _scenes.Activate(*scene);
    }
}

Task<> SceneCompositionManager::UnloadScenesAsync() {
    while (!_loadedScenes.empty()) {
        // Taken off the list before the wait, so two overlapping unloads can't take the same
        // scene. The last one loaded goes first.
        auto scene = std::move(_loadedScenes.back());
        _loadedScenes.pop_back();
        co_await _scenes.Unload(std::move(scene));
    }
}

Task<> SceneCompositionManager::WaitForCharactersAsync(SceneId sceneId, CancelToken token) {
    // The deadline is fixed before the frame wait, which counts towards it: a frame of 0.2 seconds
    // leaves 0.3 for the characters, and one of 0.7 leaves 0.
    const double deadline = _clocks.Real() + NpcRevealWaitSeconds;
    co_await NextFrame(token, Phase::EndOfFrame);  // the scene's components have started, and asked for their characters
    const auto secondsLeft = static_cast<float>(std::max(0.0, deadline - _clocks.Real()));
    co_await _npcManager.WaitForPendingSpawnsAsync(sceneId, secondsLeft, token);
    co_await AtPhase(Phase::EndOfFrame, token);
}

Task<> SceneCompositionManager::RunBeforeRevealStepsAsync(SceneId sceneId, CancelToken token) {
    // A copy, because steps can be added or removed while one is awaited.
    for (const auto& step : std::vector(_beforeRevealSteps)) {
        if (!step.IsAlive()) continue;
        try {
            const auto running = step(sceneId, token);
            CancelSource patience({token});  // a step that overruns goes on by itself
            patience.CancelAfter(BeforeRevealStepCapSeconds);
            // Returns when the step ends, its time is up or the change is cancelled; the checks
            // below tell these apart.
            co_await Quietly(running.Until(patience));
            // A cancelled step stops the entering, while any other failure is only logged and the
            // next step runs.
            if (running.IsCancelled()) throw Cancelled();
        } catch (const Cancelled&) { throw; } catch (...) {
            KivoWorldLog.Error("A before-reveal step failed: " + Failure(std::current_exception()).Message);
        }
        token.ThrowIfCancelled();
    }
}

Task<bool> SceneCompositionManager::NavigateBackAsync(Asset<Template> transition, CancelToken token) {
    if (_history.empty()) co_return false;
    // Checked before the pop, so a dropped request doesn't cost a history entry. True only says
    // that there is somewhere to go back to.
    if (_isTransitioning) co_return true;
    const SceneId previous = _history.back();
    _history.pop_back();
    // Not recorded, or going back from B to A would put B on the history and the next step back
    // would lead there again.
    co_await LoadAsync(previous, std::move(transition), false, std::move(token));
    co_return true;
}

// A change that went on meanwhile would load its scenes after the world has ended.
Task<> SceneCompositionManager::UnloadAllAsync() {
    // From here on LoadAsync starts nothing. It is a count because calls can overlap, and the
    // first to finish must not let changes in again.
    ++_unloadsRunning;
    const Finally done([this] {
        _currentSceneId.reset();
        _history.clear();
        --_unloadsRunning;
    });
    _change.Cancel();
    // The cancelled change may still be adding to _loadedScenes, so the unloading waits until it
    // has settled.
    if (_isTransitioning) co_await WaitUntil([this] { return !_isTransitioning; }, Uncancellable);
    _sceneUnloading.Publish({});
    co_await UnloadScenesAsync();
}

void SceneCompositionManager::RemoveBeforeRevealStep(const BeforeRevealStep& step) {
    // Removes the first equal step only; one that was added twice has to be removed twice. An
    // unknown step is ignored.
    if (const auto found = std::ranges::find(_beforeRevealSteps, step); found != _beforeRevealSteps.end())
        _beforeRevealSteps.erase(found);
}

ISceneTransition* SceneCompositionManager::GetOrCreateTransition(const Asset<Template>& prefab) {
    if (!prefab) return nullptr;
    // One instance is kept for each template, and is made anew if its object has been destroyed.
    auto& instance = _transitionCache[prefab.Share()];
    if (!instance) {
        auto& made = _scenes.Instantiate(*prefab, nullptr, Activation::HeldBack);
        // Moved while it is still held back, so it lives in the persistent scene and outlasts the
        // places it covers.
        if (const auto persistent = _persistentScene.Lock()) _scenes.Move(made, *persistent);
        made.SetActive(true);
        instance = made;
    }
    return instance->Find<ISceneTransition>();
}

void SceneCompositionManager::DestroyTransitions() {
    // The cache is emptied first, so the loop runs over a map that nothing else can reach.
    for (const auto& [prefab, instance] : std::exchange(_transitionCache, {}))
        if (instance) instance->Destroy();
}
