/*
 * Registers the speaking screen's components with the scene's types, and the microphone's artboard
 * with the player under the name "Microphone", so that both can be created from there.
 */
#include "Audio/Voices/ITtsService.h"
#include "Scene/ComponentTypes.h"
#include "UI/Speaking/MicrophoneArtboard.h"
#include "UI/Speaking/SpeakingExerciseView.h"
#include "UI/Speaking/SpeakingMediaUiController.h"
#include "UI/Speaking/SpeakingVectaView.h"
#include "Widgets/IScreenVectaPanelProvider.h"
#include "Widgets/VectaPlayer.h"

void AddSpeakingComponents(ComponentTypes& types) {
    types.Add<SpeakingExerciseView>();
    types.Add<SpeakingMediaUiController>();
    types.Add<SpeakingMediaView>();
    types.Add<SpeakingVectaView>();
}

void AddSpeakingArtboards(VectaPlayer& player) { player.Add<MicrophoneArtboard>("Microphone"); }
