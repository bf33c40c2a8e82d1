#include "Composition/Signals/WorldSignals.h"

#include "Camera/CameraSignals.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/DialogueSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Flashcards/FlashcardSignals.h"
#include "Friendship/FriendshipSignals.h"
#include "Gems/GemSignals.h"
#include "Input/InputEvents.h"
#include "Interaction/InteractionSignals.h"
#include "Inventory/InventorySignals.h"
#include "Messaging/SignalRows.h"
#include "MiniGame/MiniGameSignals.h"
#include "Npc/NpcSignals.h"
#include "PlayerState/XpSignals.h"
#include "Quest/QuestSignals.h"
#include "Quest/QuestToastSignals.h"
#include "Scenes/SceneSignals.h"
#include "Session/SessionSignals.h"
#include "Speaking/SpeakingSignals.h"
#include "UI/Guidance/UiElement.h"
#include "UI/Markers/PoiSignals.h"
#include "WorldLevel/WorldLevelSignals.h"

void AddWorldSignals(Scope& scope) {
    AddSignals<RetryQuestDialogueSignal, AcceptQuestDialogueSignal, CompleteQuestDialogueSignal, GrantItemDialogueSignal,
               RevokeItemDialogueSignal, PutAwayItemDialogueSignal, LoadSceneCompositionRequestSignal,
               CompleteOnboardingStepDialogueSignal, UiVisibilityDialogueSignal, PointAtDialogueSignal, EndSessionDialogueSignal>(
        scope);
    AddSignals<QuestRetryRequestedSignal, QuestRetriedSignal, QuestAcquisitionRequestedSignal, QuestAcceptanceRequestedSignal,
               QuestAcceptedSignal, QuestCompletionRequestedSignal, QuestCompletedSignal>(scope);
    AddSignals<PostDialogueQuestAcceptedSignal, PostDialogueQuestCompletedSignal, PostDialogueItemGrantedSignal,
               PostDialogueWorldScoreChangedSignal>(scope);
    AddSignals<DialogueStartedSignal, DialogueCompletedSignal, DialogueCancelRequestedSignal, DialogueCanceledSignal>(scope);
    AddSignals<NpcSpawnSignal, NpcEmoteSignal, NpcCelebrationChangedSignal, NpcPostedSignal, NpcTalkingChangedSignal>(scope);
    AddSignals<SpeakingExerciseStartedSignal, SpeakingExerciseCompletedSignal, WordsSpokenSignal, ShowErrorSignal>(scope);
    AddSignals<QuestToastPreviewRequestedSignal, QuestReminderToastRequestedSignal, QuestToastShowingSignal>(scope);
    AddSignals<InputTapEvent, InputDragEvent, InputPinchEvent, InputPressEvent>(scope);
    AddSignals<PanToPositionSignal, CameraPanEndedSignal>(scope);
    AddSignals<ItemGrantedSignal, ItemRevokedSignal>(scope);
    AddSignals<SceneUnloadingSignal, SceneActivatedSignal>(scope);
    AddSignals<FlashcardDrillStartedSignal, FlashcardDrillCompletedSignal, FlashcardSkipRequestedSignal,
               FlashcardMicToggleRequestedSignal, FlashcardDrillMicStateChangedSignal>(scope);
    AddSignals<NarrelProjectAddedSignal, NarrelProjectRemovedSignal, NarrelProjectRegistryChangedSignal>(scope);
    AddSignals<ContentUnlockedSignal>(scope);
    AddSignals<ExternalInteractionRequestedSignal>(scope);
    AddSignals<XpChangedSignal, XpEarnedSignal>(scope);
    AddSignals<GemBoxAcquiredSignal, GemsAcquiredSignal>(scope);
    AddSignals<PoiTappedSignal>(scope);
    AddSignals<ShowDifficultyTrackerSignal, DifficultyTrackerCompletedSignal, SessionQuitRequestedSignal>(scope);
    AddSignals<UiVisibilityChangedSignal>(scope);
    AddSignals<MiniGameTimerTickSignal, MiniGameScoreChangedSignal, MiniGameFeedbackSignal, MiniGameHudConfigSignal,
               MiniGameResultReadySignal, MiniGameResultsDismissedSignal>(scope);

    // These describe a state, so a late subscriber hears the latest one first.
    AddBufferedSignals<QuestListChangedSignal, PostDialogueQuestListChangedSignal, InventoryListChangedSignal,
                       PostDialogueInventoryListChangedSignal, FriendshipListChangedSignal, WorldScoreChangedSignal,
                       UnlockPresentationStateSignal, GemBoxesChangedSignal>(scope);
}
