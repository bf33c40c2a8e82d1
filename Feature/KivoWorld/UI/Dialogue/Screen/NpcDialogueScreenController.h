/*
 * Declares the controller that owns the course of a conversation but not its content, which the
 * runner plays. Its views are serialised references, its services arrive through Construct, and
 * two further widgets are borrowed from a shared panel for one conversation at a time. Acquire and
 * Release methods come in pairs that keep those two fields in step with the loan.
 */
#pragma once
#include "Audio/IAudioDuckingManager.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "UI/AbstractScreenController.h"
#include "UI/Dialogue/Screen/INpcDialogueRunner.h"
#include "WorldLevel/WorldLevelSignals.h"

class FlashcardRoundControls;
class GiveItemTutorialView;
class HumanoidDialogueViewController;
class IDialogueManager;
class INpcManager;
class INpcUnlocks;
class ISceneCompositionManager;
class IScreenVectaPanelProvider;
class ITtsService;
class SpeakingVectaView;

// Turns each request for a conversation into one on the screen. A new request ends the conversation that is showing, but not one
// that still waits for its turn.
class NpcDialogueScreenController final : public AbstractScreenController {
public:
    NpcDialogueScreenController() : AbstractScreenController("Dialogue", Waiting::Stay) {}
    // Has to run before OnStarted, which passes on the request queue that is stored here.
    void Construct(ConstructBase<AbstractScreenController>, IDialogueManager& dialogues, INpcDialogueRequestQueue& requests,
                   INpcUnlocks& unlocks, INpcManager& npcs, INpcDialogueRunner& runner, ITtsService& tts,
                   IAudioDuckingManager& ducking, IScreenVectaPanelProvider& widgets, ISceneCompositionManager& scenes,
                   ISubscriber<WorldScoreChangedSignal>& worldScoreChanged);

protected:
    void OnStarted() override;
    // Narrows the base condition: during a scene transition the screen isn't free either.
    bool IsFree() const override;

private:
    void HandleWorldScoreChanged();
    ScreenRun MakeRun(NpcDialogueRequest request);
    Task<> ConverseAsync(NpcDialogueRequest request, CancelToken token);
    // Returns normally when there is no such NPC or the camera takes too long, so a conversation
    // isn't lost to a slow camera.
    Task<> WaitForCameraFocusAsync(NpcKey npcKey, CancelToken token);

    // The result may be the serialised fallback, which is not borrowed and so is not released.
    Ref<ISpeakingExerciseView> AcquireSpeakingView();
    void ReleaseSpeakingView();
    void AcquireGiveItemTutorial();
    void ReleaseGiveItemTutorial();

    Ref<HumanoidDialogueViewController> _view;
    Ref<ISpeakingExerciseView> _speakingView;  // for when no animated one is free
    Ref<ISpeakingMediaView> _speakingMediaView;
    Ref<IGetItemView> _getItemView;
    Ref<IGiveItemView> _giveItemView;
    Ref<IShopUIView> _shopView;
    // Told about the borrowed speaking view alone; while the fallback is in use it holds none.
    Ref<FlashcardRoundControls> _flashcardRoundControls;

    IDialogueManager* _dialogues = nullptr;
    INpcDialogueRequestQueue* _requests = nullptr;
    INpcUnlocks* _unlocks = nullptr;
    INpcManager* _npcs = nullptr;
    INpcDialogueRunner* _runner = nullptr;
    ITtsService* _tts = nullptr;
    IAudioDuckingManager* _ducking = nullptr;
    IScreenVectaPanelProvider* _widgets = nullptr;
    ISceneCompositionManager* _scenes = nullptr;

    // Filled for the length of a conversation, and empty even then if the panel had no free
    // widget.
    Ref<SpeakingVectaView> _acquiredSpeakingView;
    Ref<GiveItemTutorialView> _acquiredGiveItemTutorial;

    using Self = NpcDialogueScreenController;

public:
    using Serialised = Members<Self, &Self::_view, &Self::_speakingView, &Self::_speakingMediaView, &Self::_getItemView,
                               &Self::_giveItemView, &Self::_shopView, &Self::_flashcardRoundControls>;
};
