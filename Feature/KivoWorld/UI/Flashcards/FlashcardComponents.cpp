/*
 * Registers the flashcard components: the deck's controller and view, its cards, the round label
 * and the stage. A component type that gets no line in this function isn't registered by it.
 */
#include "Camera/CameraFocusBehaviour.h"
#include "Camera/ICameraOccluderFader.h"
#include "Cameras/VirtualCamera.h"
#include "Flashcards/FlashcardStage.h"
#include "Npc/NpcController.h"
#include "Scene/ComponentTypes.h"
#include "UI/Flashcards/FlashcardDeckWorldUiController.h"
#include "UI/Flashcards/FlashcardRoundLabelView.h"
#include "UI/Flashcards/FlashcardWorldCard.h"

void AddFlashcardComponents(ComponentTypes& types) {
    types.Add<FlashcardDeckWorldUiController>();
    types.Add<FlashcardDeckWorldView>();
    types.Add<FlashcardRoundLabelView>();
    types.Add<FlashcardStage>();
    types.Add<FlashcardWorldCard>();
}
