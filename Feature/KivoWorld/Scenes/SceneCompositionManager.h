/*
 * Declares the manager that owns the loaded scenes of the current place and the state of a change.
 * A public load runs through ChangeAsync, which combines the private leave, enter and return
 * steps. _isTransitioning and _unloadsRunning guard the entrance, so those steps can share the
 * scene list, the history and the current id without two changes mixing.
 */
#pragma once
#include "Dialogue/DialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Scenes/SceneCompositionRegistry.h"
#include "Scenes/SceneSignals.h"

class Clocks;
class IKivoWorldTrackingCoordinator;
class INpcManager;
class ISceneTransition;
class KivoWorldNetwork;
class SceneObject;
class Scenes;
class Scope;

// A change covers the screen, swaps the scenes, gives the characters a moment to arrive, and reveals the screen again. A place
// that can't be loaded leads back to the one before; if that can't be loaded either, the launch is over.
class SceneCompositionManager final : public ISceneCompositionManager, public IStartable, public Living {
public:
    SceneCompositionManager(const SceneCompositionRegistry& registry, Scope& scope, Scenes& scenes, const Clocks& clocks,
                            IPublisher<SceneUnloadingSignal>& sceneUnloading, IPublisher<SceneActivatedSignal>& sceneActivated,
                            ISubscriber<LoadSceneCompositionRequestSignal>& loadRequests, IKivoWorldTrackingCoordinator& tracking,
                            INpcManager& npcManager, KivoWorldNetwork& network);
    void Start() override;
    // Doesn't wait: the unloading may still be going on when this returns.
    void Dispose() { UnloadAllAsync().Forget(); }

    std::optional<SceneId> CurrentSceneId() const override { return _currentSceneId; }
    bool IsTransitioning() const override { return _isTransitioning; }
    void SetPersistentScene(Scene& scene) override;

    using ISceneCompositionManager::LoadAsync;
    Task<> LoadAsync(SceneId sceneId, Asset<Template> transition, bool recordHistory, CancelToken token) override;
    Task<bool> NavigateBackAsync(Asset<Template> transition, CancelToken token) override;
    Task<> UnloadAllAsync() override;
    void DestroyTransitions() override;

    void AddBeforeRevealStep(BeforeRevealStep step) override { _beforeRevealSteps.push_back(std::move(step)); }
    void RemoveBeforeRevealStep(const BeforeRevealStep& step) override;

private:
    // Counted from the end of loading, and spent only when there is a transition.
    static constexpr double NpcRevealWaitSeconds = 0.5;
    // For each step, so three slow ones can hold the cover for twelve seconds.
    static constexpr double BeforeRevealStepCapSeconds = 4;

    // Gives the failed attempt if the learner is back where they were.
    Task<std::optional<Task<>>> ChangeAsync(SceneId sceneId, SceneComposition composition, Ref<ISceneTransition> transition,
                                            bool recordHistory, CancelToken token);
    Task<> LeaveAsync(Ref<ISceneTransition> transition, CancelToken token);
    Task<> EnterAsync(SceneId sceneId, SceneComposition composition, Ref<ISceneTransition> transition, CancelToken token);
    Task<> ReturnAsync(SceneId previousId, Ref<ISceneTransition> transition, CancelToken token);
    void RecordHistory(SceneId next);
    Task<> LoadScenesAsync(SceneComposition composition, CancelToken token);
    Task<> UnloadScenesAsync();
    Task<> WaitForCharactersAsync(SceneId sceneId, CancelToken token);
    Task<> RunBeforeRevealStepsAsync(SceneId sceneId, CancelToken token);
    // Null without a prefab, which callers take as a change with no cover.
    ISceneTransition* GetOrCreateTransition(const Asset<Template>& prefab);

    const SceneCompositionRegistry& _registry;
    Scope& _scope;
    Scenes& _scenes;
    const Clocks& _clocks;
    IPublisher<SceneUnloadingSignal>& _sceneUnloading;
    IPublisher<SceneActivatedSignal>& _sceneActivated;
    ISubscriber<LoadSceneCompositionRequestSignal>& _loadRequests;
    IKivoWorldTrackingCoordinator& _tracking;
    INpcManager& _npcManager;
    KivoWorldNetwork& _network;

    // Run in the order they were added; duplicates are kept.
    std::vector<BeforeRevealStep> _beforeRevealSteps;
    // In loading order, with the active scene in front. A scene is listed before it is activated
    // and taken off before it is unloaded.
    std::vector<std::shared_ptr<Scene>> _loadedScenes;
    // Keyed by the shared template, which the map therefore keeps alive. The instances belong to
    // their scene, so a Ref can go empty.
    std::map<std::shared_ptr<Template>, Ref<SceneObject>> _transitionCache;
    // The places to go back to, with the nearest at the end. The current place isn't put there
    // until it is left.
    std::vector<SceneId> _history;
    Ref<Scene> _persistentScene;
    // Empty before the first place has loaded and again after UnloadAllAsync.
    std::optional<SceneId> _currentSceneId;
    // Belongs to the latest change. Cancelling it also stops a return to the previous place.
    CancelSource _change;
    bool _isTransitioning = false;
    // Above zero while an UnloadAllAsync runs, and LoadAsync then returns at once.
    int _unloadsRunning = 0;
};
