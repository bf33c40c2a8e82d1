/*
 * Gathers the registrations for dialogue in two functions, one for components and one for the
 * artboard of the vector player. Neither keeps any state; each only adds to the registry it is
 * given.
 */
#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IDialogueManager.h"
#include "Inventory/IGetItemPresenter.h"
#include "Inventory/IGiveItemPresenter.h"
#include "Language/LanguageManager.h"
#include "Npc/INpcManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Shop/IShopUIPresenter.h"
#include "Speaking/ISpeakingMediaView.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"
#include "UI/Dialogue/Screen/FlashcardRoundControls.h"
#include "UI/Dialogue/Screen/HumanoidDialogueView.h"
#include "UI/Dialogue/Screen/HumanoidDialogueViewController.h"
#include "UI/Dialogue/Screen/NpcDialogueScreenController.h"
#include "UI/Dialogue/SpeakerArtboard.h"
#include "UI/Dialogue/SpeakerVectaView.h"
#include "UI/Error/ErrorToastUiController.h"
#include "UI/Error/ErrorToastView.h"
#include "UI/Flashcards/FlashcardRoundLabelView.h"
#include "UI/Speaking/SpeakingVectaView.h"
#include "Widgets/IScreenVectaPanelProvider.h"
#include "Widgets/VectaPlayer.h"

// The list is written out by hand, so a new dialogue component has to be added here, with its
// header above, to be registered by this function. No entry uses the result of another.
void AddDialogueComponents(ComponentTypes& types) {
    types.Add<ErrorToastUiController>();
    types.Add<ErrorToastView>();
    types.Add<FlashcardRoundControls>();
    types.Add<HumanoidDialogueView>();
    types.Add<HumanoidDialogueViewController>();
    types.Add<NpcDialogueScreenController>();
    types.Add<SpeakerVectaView>();
}

// Ties the type to the name "Speaker". The name is plain text, so the compiler will not notice if
// it stops matching the one used elsewhere.
void AddDialogueArtboards(VectaPlayer& player) { player.Add<SpeakerArtboard>("Speaker"); }
