#include "Composition/KivoWorldActivityLifecycleScope.h"

#include "Assets/AssetLoader.h"
#include "Audio/AudioDuckingManager.h"
#include "Audio/AudioLanes.h"
#include "Audio/HapticsManager.h"
#include "Audio/SfxManager.h"
#include "Audio/Voices/TtsService.h"
#include "Bridge/EngioBridge.h"
#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Camera/CameraController.h"
#include "Camera/CameraOccluderFader.h"
#include "Canvas/EventSystem.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Composition/Signals/WorldSignals.h"
#include "Content/ContentDebugSettings.h"
#include "Content/ContentManager.h"
#include "Content/ContentService.h"
#include "Content/DailyContentLoader.h"
#include "Content/TtsCatalog.h"
#include "Conversation/ParlavoService.h"
#include "Conversation/ParlavoSocket.h"
#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/DialogueLineLookup.h"
#include "Dialogue/DialogueManager.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Dialogue/InterfaceStrings.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Dialogue/PostDialogueManager.h"
#include "Environment/HostPlatform.h"
#include "Flashcards/FlashcardDrillController.h"
#include "Flashcards/Grading/BridgeSpeechLexemeGrader.h"
#include "Flashcards/KeywordVocabularyDeckSource.h"
#include "Foundation/FeatureGates.h"
#include "Friendship/FriendshipManager.h"
#include "Gems/GemBoxActionService.h"
#include "Gems/GemBoxManager.h"
#include "Gems/GemBoxPlacementManager.h"
#include "Gems/GemCollectStreak.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Identity/IUserCredentialsStore.h"
#include "Input/Input.h"
#include "Input/InputHandler.h"
#include "Inventory/Art/ArtifactTextureDecoder.h"
#include "Inventory/Art/RemoteInventorySpriteCatalog.h"
#include "Inventory/Art/RemoteSpriteRegistry.h"
#include "Inventory/Art/SpriteFileCache.h"
#include "Inventory/GetItemPresenter.h"
#include "Inventory/GiveItemPresenter.h"
#include "Inventory/InventoryDialogueFunctions.h"
#include "Inventory/InventoryManager.h"
#include "Journal/JournalManager.h"
#include "Journal/WorldContextStore.h"
#include "Language/LanguageDialogueFunctions.h"
#include "Language/LanguageManager.h"
#include "Lifecycle/ActivityLoadTrackingContext.h"
#include "Loop/ThreadPool.h"
#include "MiniGame/MiniGameSessionManager.h"
#include "Network/KivoWorldNetwork.h"
#include "Network/WorldNetworkFactories.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcItemHandoffManager.h"
#include "Npc/NpcUnlockManager.h"
#include "Npc/Placement/NpcManager.h"
#include "Npc/Wandering/NpcNavigationManager.h"
#include "Onboarding/DevOnboardingScoreSimulator.h"
#include "Onboarding/OnboardingDialogueCoordinator.h"
#include "Onboarding/OnboardingLocatorDirectory.h"
#include "Onboarding/OnboardingNpcFilter.h"
#include "Onboarding/OnboardingQuestGuidancePresenter.h"
#include "Onboarding/OnboardingQuestHold.h"
#include "Onboarding/OnboardingSession.h"
#include "Onboarding/OnboardingStepActionService.h"
#include "Onboarding/OnboardingUiPresenter.h"
#include "Onboarding/OnboardingUnlockHold.h"
#include "PlayerState/PlayerStateService.h"
#include "PlayerState/PlayerStateXpManager.h"
#include "Props/PropLabelManager.h"
#include "Quest/Actions/QuestActionService.h"
#include "Quest/DialogueNodeSpeakingInfoIndex.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Quest/IQuestManager.h"
#include "Quest/Navigation/QuestDestinationResolver.h"
#include "Quest/Navigation/QuestNavigator.h"
#include "Quest/QuestManager.h"
#include "Reactions/ReactionManager.h"
#include "Reading/Placement/ReadingPlacementManager.h"
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"
#include "Scene/Scenes.h"
#include "Scenes/SceneCompositionManager.h"
#include "ServiceMap/IServiceMappingRepo.h"
#include "Session/QuestCompletePresentationQueue.h"
#include "Session/SessionEndEndManager.h"
#include "Session/SessionProgress.h"
#include "Shop/ShopManager.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "Shop/ShopOrderConversationExtension.h"
#include "Shop/ShopUIPresenter.h"
#include "Shop/ShopkeeperDirectory.h"
#include "Speaking/Capture/BridgeSpeakingTranscriptProvider.h"
#include "Speaking/Conversation/ParlavoSpeakingConversation.h"
#include "Speaking/SpeakingCaptionSettings.h"
#include "Speaking/SpeakingExercisePresenter.h"
#include "Speaking/SpeakingVoiceService.h"
#include "Storage/Folders.h"
#include "Storage/Preferences.h"
#include "Tracking/KivoWorldTrackingCoordinator.h"
#include "Tracking/TrackingService.h"
#include "Tremorlux/TremorluxPlayer.h"
#include "Tv/TvImageCatalog.h"
#include "Tv/TvScreenPresenter.h"
#include "Tv/TvScreenRequest.h"
#include "UI/Dialogue/Screen/NpcDialogueRunner.h"
#include "UI/Guidance/UiPointer.h"
#include "UI/Guidance/UiVisibilityCoordinator.h"
#include "UI/Hud/WorldLevelProgressAnchor.h"
#include "UI/Markers/PoiManager.h"
#include "UI/QuestIndicator/EdgePlaces.h"
#include "Unlocks/Arrivals/NpcUnlockPresenter.h"
#include "Unlocks/INpcUnlockPresenter.h"
#include "Unlocks/UnlockPresentationQueue.h"
#include "Web/WebClient.h"
#include "Web/WebSockets.h"
#include "Widgets/ScreenVectaPanelProvider.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/IWorldLevels.h"
#include "WorldLevel/IWorldScoreManager.h"
#include "WorldLevel/LevelUpPresentationQueue.h"
#include "WorldLevel/RewardPresentationDirector.h"
#include "WorldLevel/WorldLevelUnlockManager.h"
#include "WorldLevel/WorldScoreManager.h"

// One table, because its order counts: it is the one in which entry points are initialised, started and ticked, and in which they
// hear of signals.
// NOLINTNEXTLINE(readability-function-size)
void KivoWorldActivityLifecycleScope::Configure(Scope& scope) {
    ActivityLifecycleScope::Configure(scope);
    const KivoWorldSettings& settings = *_settings;
    const bool forcesOnboarding = settings.OnboardingDebug.ForceOnboarding();
    scope.RegisterValue(_settings);  // services refer to them, and their tasks may outlast this component

    // The host, the backend and the learner.
    scope.Register<KivoWorldActivityFilter>();
    scope.Register<KivoWorldTrackingCoordinator>().As<IKivoWorldTrackingCoordinator>();
    scope.Register<ContentDebugSettings>().As<IContentDebugSettings, IServiceMappingProvider>();
    scope.RegisterFactory(CreateWorldClient);
    scope.RegisterFactory(CreateNetwork).As<IKivoWorldNetwork>();
    scope.Register<PlayerStateService>().As<IPlayerStateService, IPlayerStateReader>().EntryPoint();
    scope.RegisterValue(settings.JournalBankJson->ToBank());
    scope.Register<JournalManager>().As<IJournalManager, INarrelVariables>();

    // Items.
    scope.Register<InventoryBank>();
    scope.Register<InventoryManager>().As<IInventoryManager>().Eager();
    scope.Register<RemoteInventorySpriteCatalog>().As<IInventorySpriteCatalog>();
    scope.Register<ArtifactTextureDecoder>().As<ITextureDecoder>();
    scope.Register<SpriteFileCache>().As<ISpriteFileCache>();
    scope.Register<RemoteSpriteRegistry>().As<IInventorySpriteRegistry, IRemoteSpriteLoader>();
    scope.Register<GiveItemPresenter>().As<IGiveItemPresenter>();
    scope.Register<GetItemPresenter>().As<IGetItemPresenter>();

    // Shops.
    scope.Register<ShopCatalog>();
    scope.Register<ShopManager>().As<IShopManager>().Eager();
    scope.Register<ShopOrderConversationExtension>().As<ISpeakingExerciseExtension>();
    scope.Register<ShopMenuRequestQueue>().As<IShopMenuRequestQueue>();
    scope.Register<ShopUIPresenter>().As<IShopUIPresenter>();
    scope.RegisterInstance(*settings.ShopkeeperLocatorRegistry);
    scope.Register<ShopkeeperDirectory>().As<IShopkeeperDirectory>();

    // Television, reading and the bulletin board.
    scope.Register<TvImageCatalog>().As<ITvImageCatalog>();
    scope.Register<TvScreenRequestQueue>().As<ITvScreenRequestQueue>();
    scope.Register<TvScreenPresenter>(TvScreenPresenter::ChannelChangeSfx{settings.ChannelChangeSfx}).As<ITvScreenPresenter>();
    scope.Register<ReadingScreenRequestQueue>().As<IReadingScreenRequestQueue>();
    scope.Register<ReadingScreenPresenter>().As<IReadingScreenPresenter>();
    scope.RegisterInstance(*settings.ReadingRegistry);
    scope.Register<ReadingPlacementManager>().As<IReadingPlacementManager>();
    scope.Register<BulletinScreenRequestQueue>().As<IBulletinScreenRequestQueue>();
    scope.Register<BulletinScreenPresenter>(Named<"pageChangeSfx", Asset<SfxAsset>>{settings.PageChangeSfx})
        .As<IBulletinScreenPresenter>();

    // Quests and friendship.
    scope.Register<QuestManager>(Named<"confirmLocally", bool>{forcesOnboarding}).As<IQuestManager>().EntryPoint();
    scope.Register<QuestActionService>().EntryPoint();
    scope.Register<DialogueNodeSpeakingInfoIndex>().As<IDialogueNodeSpeakingInfoIndex>();
    scope.Register<QuestDestinationResolver>().As<IQuestDestinationResolver>();
    scope.Register<QuestNavigator>().As<IQuestNavigator>();
    scope.Register<FriendshipManager>().As<IFriendshipManager>().EntryPoint();

    // What floats over the world.
    scope.RegisterInstance(*settings.ReactionRegistry);
    scope.Register<ReactionManager>().As<IReactionManager>().EntryPoint();
    scope.Register<PoiManager>().As<IPoiManager>();
    scope.Register<EdgePlaces>();

    // Gems.
    scope.RegisterInstance(*settings.GemBoxRegistry);
    scope.Register<GemBoxPlacementManager>().As<IGemBoxPlacementManager>();
    scope.Register<GemCollectStreak>().As<IGemCollectStreak>();
    scope.Register<GemBoxManager>().As<IGemBoxManager>().EntryPoint();
    scope.Register<GemBoxActionService>().EntryPoint();

    // Props and the learner's progress.
    scope.Register<PropLabelManager>().As<IPropLabelManager>();
    scope.Register<PlayerStateXpManager>().As<IXpManager>().EntryPoint();
    scope.Register<SessionProgress>().As<ISessionProgress>().EntryPoint();
    scope.Register<QuestCompletePresentationQueue>(settings.UnlockTravelTransitionPrefab)
        .As<IQuestCompletePresentationQueue>()
        .EntryPoint();

    // World levels and what they unlock.
    scope.RegisterInstance(*settings.WorldUnlockIcons);
    scope.Register<WorldLevelDefinitions>().As<IWorldLevelDefinitions, IWorldLevelDefinitionsWriter>();
    scope.Register<WorldScoreManager>().As<IWorldScoreManager, IWorldScoreDebug>().EntryPoint();
    scope.Register<WorldLevelUnlockManager>().As<IWorldLevelUnlocks>().Eager();
    scope.Register<UnlockPresentationQueue>(settings.UnlockTravelTransitionPrefab)
        .As<IUnlockPresentationQueue>()
        .EntryPoint()
        .Eager();

    // Pooled objects.
    scope.RegisterInstance(*settings.PrefabPoolConfig);
    scope.Register<PrefabPool>(Named<"parent", Ref<SceneObject>>{Object()}).As<IPrefabPool>().Eager();
    scope.Register<ScreenVectaPanelProvider>(settings.ScreenVectaPanelPrefab).As<IScreenVectaPanelProvider>().EntryPoint();

    // Flashcards.
    const Named<"correctAnswerSfx", Asset<SfxAsset>> correctAnswerSfx{settings.CorrectAnswerSfx};
    scope.Register<KeywordVocabularyDeckSource>().As<IVocabularyDeckSource>();
    scope.Register<FlashcardDrillController>(correctAnswerSfx).As<IFlashcardDrillController>().EntryPoint();

    // The end of a visit.
    scope.Register<FeatureGateManager>().As<IFeatureGates, IFeatureGatesDebug>();
    scope.Register<SessionEndEndManager>().As<ISessionEndManager>().EntryPoint();

    // The camera.
    scope.Register<CameraController>().As<ICameraController>();
    scope.Register<CameraOccluderFader>().As<ICameraOccluderFader>().EntryPoint();
    scope.Register<WorldLevelProgressAnchor>().As<IWorldLevelProgressAnchor, IWorldLevelProgressAnchorRegistry>();

    // Dialogue.
    scope.Register<WorldContextStore>(Named<"hourOverride", int>{settings.TimeOfDayHourOverride});
    scope.OnBuilt([](Scope& world) { world.Get<IJournalManager>().RegisterStore(&world.Get<WorldContextStore>()); });
    scope.Register<LanguageManager>().As<ILanguageManager, ILanguageDebug>();
    scope.Register<NarrelProjectRegistry>().As<INarrelProjectRegistry>();
    scope.OnBuilt([&settings](Scope& world) {
        world.Get<INarrelProjectRegistry>().Add(InterfaceStrings::Load(world.Get<Assets>(), settings.UiStringsProject));
    });
    scope.Register<DialogueManager>().As<IDialogueManager>().Eager();
    scope.Register<DialogueCommandDispatcher>();
    scope.Register<LanguageDialogueFunctions>().As<IDialogueFunctionSet>();
    scope.Register<InventoryDialogueFunctions>().As<IDialogueFunctionSet>();
    scope.Register<DialogueLineLookup>().As<IDialogueLineLookup>();
    scope.Register<NpcDisplayNames>().As<INpcDisplayNames>();

    // What follows a conversation.
    scope.Register<LevelUpPresentationQueue>().As<IWorldLevelIncreasedPresentationQueue>().Eager();
    scope.Register<RewardPresentationDirector>().As<IRewardPresentationDirector>();
    scope.Register<PostDialogueManager>().As<IPostDialogueGate>().Eager();

    // Speaking.
    scope.Register<ParlavoSocket>().As<IParlavoSocket>().Eager();
    scope.Register<ParlavoService>().As<IParlavoService>().EntryPoint();
    scope.RegisterValue(settings.AiApiConfig);
    scope.RegisterValue(settings.ParlavoVoiceMap);
    scope.Register<SpeakingCaptionSettings>().As<ISpeakingCaptionSettings>();
    scope.Register<BridgeSpeakingTranscriptProvider>().As<ISpeakingTranscriptProvider>();
    scope.Register<BridgeSpeechLexemeGrader>().As<ISpeechLexemeGrader>();
    scope.Register<ParlavoSpeakingConversation>().As<ISpeakingConversation>();
    scope.Register<SpeakingVoiceService>().As<ISpeakingVoiceService>();
    scope.Register<SpeakingExercisePresenter>(correctAnswerSfx).As<ISpeakingExercisePresenter>();

    // Sound.
    scope.Register<TtsService>(_ttsAudioSource).As<ITtsService>().EntryPoint();
    scope.RegisterInstance(*settings.AudioConfig);
    scope.Register<AudioClipRegistry>().As<IAudioClipRegistry>();
    scope.Register<HapticsManager>().As<IHapticsManager>().Eager();
    scope.Register<SfxManager>(_sfxOneShotSource).As<ISfxManager>().EntryPoint();
    scope.Register<MusicManager>(MusicManager::SourceA{_musicSourceA}, MusicManager::SourceB{_musicSourceB}).As<IMusicManager>();
    scope.Register<AmbienceManager>(AmbienceManager::SourceA{_ambienceSourceA}, AmbienceManager::SourceB{_ambienceSourceB})
        .As<IAmbienceManager>();
    scope.Register<AudioDuckingManager>().As<IAudioDuckingManager>();

    // Signals, and the touches that become some of them.
    AddWorldSignals(scope);
    scope.Register<InputHandler>().EntryPoint();

    // The day's content.
    scope.Register<HintManager>().As<IHintManager>().EntryPoint();
    scope.Register<ContentService>().As<IContentService>().EntryPoint();
    scope.Register<ContentManager>().As<IContentManager>().EntryPoint();
    scope.Register<TtsCatalog>().As<ITtsCatalog>();
    scope
        .Register<DailyContentLoader>(Named<"localProjects", DailyContentLoader::Projects>{},
                                      Named<"localOnboardingProjects", DailyContentLoader::Projects>{},
                                      Named<"localWelcomeEntryNodeNames", std::vector<std::string>>{},
                                      Named<"localKeywords", DailyContentLoader::Keywords>{},
                                      Named<"forceLocalContent", bool>{forcesOnboarding || settings.ForceLocalContent})
        .As<IDailyContentLoader>();

    // The first visit.
    scope.RegisterValue(settings.OnboardingDebug);
    scope.RegisterValue(settings.OnboardingLocatorOverrides);
    scope.Register<OnboardingSession>().As<IOnboardingSession>().EntryPoint();
    scope.Register<OnboardingStepActionService>().EntryPoint();
    scope.Register<OnboardingQuestHold>().Eager();
    scope.Register<OnboardingLocatorDirectory>().As<IOnboardingLocatorDirectory>();
    scope.Register<OnboardingNpcFilter>().As<IOnboardingNpcFilter>();
    scope.Register<OnboardingUnlockHold>().As<IUnlockPresentationHold>();
    if (forcesOnboarding) scope.Register<DevOnboardingScoreSimulator>().EntryPoint();
    scope.Register<OnboardingUiPresenter>().EntryPoint();
    scope.Register<OnboardingQuestGuidancePresenter>().EntryPoint();
    scope.Register<OnboardingDialogueCoordinator>().As<IOnboardingDialogueCoordinator>().EntryPoint();

    // Guidance.
    scope.Register<UiVisibilityCoordinator>().As<IUiVisibilityCoordinator>().Eager();
    scope.Register<UiPointer>().As<IUiPointer>().Eager();

    // Characters.
    scope.RegisterInstance(*settings.NpcRegistry);
    scope.Register<NpcUnlockManager>().As<INpcUnlocks>();
    scope.Register<NpcManager>().As<INpcManager>();
    scope.Register<NpcUnlockPresenter>().As<INpcUnlockPresenter, IUnlockPresenter>().Eager();
    scope.Register<NpcDialogueRequestQueue>().As<INpcDialogueRequestQueue>();
    scope.Register<NpcDialogueRunner>().As<INpcDialogueRunner>();
    scope.RegisterValue(settings.NpcWanderConfig);
    scope.Register<NpcNavigationManager>().EntryPoint();
    scope.Register<NpcItemHandoffManager>().As<INpcItemHandoffManager>().EntryPoint();

    // Places.
    scope.RegisterInstance(*settings.SceneCompositionRegistry);
    scope.Register<SceneCompositionManager>().As<ISceneCompositionManager>().EntryPoint();
    scope.Register<MiniGameSessionManager>().As<IMiniGameSessionManager>().EntryPoint();

    if (const auto* overrides = scope.Find<KivoWorldOverrides>()) overrides->Install(scope);
}
