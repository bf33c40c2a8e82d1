/*
 * Runs the world as one activity whose lifecycle steps load, enter, leave and unload it. Construct
 * has to come before those steps, because the service pointers are null until then. The first
 * scene, its transition, the debug menu and the quality level are serialised settings, while the
 * subscription and the two flags belong to the running activity. The flags let cleanup match what
 * was really done.
 */
#pragma once
#include "Assets/Asset.h"
#include "Foundation/SceneId.h"
#include "Lifecycle/AbstractActivity.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Scene/Template.h"

// Declarations are enough for the pointers and references in this header; the .cpp includes the
// full types.
class EngioBridge;
class GemBoxActionService;
class IDailyContentLoader;
class IKivoWorldTrackingCoordinator;
class IPlayerStateService;
class ISceneCompositionManager;
class KivoWorldActivityFilter;
class KivoWorldNetwork;
class WorldActionQueue;
struct IQualityLevelSwitcher;
struct LateQuestCompletionSignal;
struct QuestCompletedSignal;

// Launches the world in its order: the learner's state, the day's content, the first place. A launch that fails is reported to
// the host once.
class KivoWorldActivity final : public AbstractActivity {
public:
    void Construct(ConstructBase<AbstractActivity>, IQualityLevelSwitcher& qualityLevelSwitcher,
                   ISceneCompositionManager& compositions, IKivoWorldTrackingCoordinator& tracking,
                   IDailyContentLoader& contentLoader, IPlayerStateService& playerState,
                   INpcDialogueRequestQueue& dialogueRequests, KivoWorldActivityFilter& messages, EngioBridge& bridge,
                   ISubscriber<QuestCompletedSignal>& questCompleted, ISubscriber<LateQuestCompletionSignal>& lateCompletions,
                   KivoWorldNetwork& network, WorldActionQueue& actions, GemBoxActionService& gems);

    // The network gate takes over the new launch.
    void OnStartedAgain(const LifecyclePayload& newPayload) override;

    // Lets assets load before other background work, until it is restored or the world is unloaded.
    void BoostLoadingPriority();
    // Does nothing if no boost is in force, so it may be called more than once.
    void RestoreLoadingPriority();

private:
    // Gives the boost back even if the activity is destroyed without being unloaded. After an
    // unload the flag is already false.
    void OnDestroyed() override { RestoreLoadingPriority(); }
    Task<> CreateLifecycle(CancelToken token) override;
    Task<> LoadDependencies(CancelToken token) override;
    Task<> ConstructScene(CancelToken token) override;
    Task<> EnterTransition(CancelToken token) override;
    Task<> ExitTransition(CancelToken token) override;
    Task<> DeconstructScene(CancelToken token) override;
    Task<> UnloadDependencies(CancelToken token) override;
    Task<> Dispose(CancelToken token) override;

    Task<> LoadWorldAsync(CancelToken token);
    Task<> LoadPlayerStateAsync(CancelToken token);
    void SubscribeToSpeechRecognitionMessages();
    void SendQuestCompleted();

    // This and the next three fields are serialised, so the values here are just defaults.
    SceneId _initialSceneId = SceneId::Overworld;
    // Handed to the composition manager together with the first scene.
    Asset<Template> _initialTransitionPrefab;
    // Optional; CreateLifecycle switches it off if it is set.
    Ref<SceneObject> _debugMenuPrefab;
    // The name of the level that LoadDependencies applies.
    std::string _qualityLevel = "KivoWorld";

    // Borrowed services, set in Construct. The lifecycle steps use them without a null check.
    IQualityLevelSwitcher* _qualityLevelSwitcher = nullptr;
    ISceneCompositionManager* _compositions = nullptr;
    IKivoWorldTrackingCoordinator* _tracking = nullptr;
    IDailyContentLoader* _contentLoader = nullptr;
    IPlayerStateService* _playerState = nullptr;
    INpcDialogueRequestQueue* _dialogueRequests = nullptr;
    KivoWorldActivityFilter* _messages = nullptr;
    EngioBridge* _bridge = nullptr;
    ISubscriber<QuestCompletedSignal>* _questCompleted = nullptr;
    KivoWorldNetwork* _network = nullptr;
    WorldActionQueue* _actions = nullptr;
    GemBoxActionService* _gems = nullptr;

    // Filled in ConstructScene and ended in Dispose.
    Subscription _questCompletedSubscription;
    // True while this activity owes the asset loader a call to RestorePriority.
    bool _hasLoadingPriorityBoost = false;
    // Turns true at the end of ConstructScene; EnterTransition and ExitTransition read it.
    bool _startupLoaded = false;

public:
    using Serialised =
        Members<KivoWorldActivity, &KivoWorldActivity::_initialSceneId, &KivoWorldActivity::_initialTransitionPrefab,
                &KivoWorldActivity::_debugMenuPrefab, &KivoWorldActivity::_qualityLevel>;
};
