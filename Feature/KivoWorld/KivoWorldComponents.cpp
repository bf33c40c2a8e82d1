// Each domain lists its own components and artboards, in a file of its folder that is named like Pooling/PoolingComponents.cpp.
#include "KivoWorldComponents.h"

// Declared here by hand instead of including a header from each domain, so this file depends on
// none of them. The compiler can't compare these lines with the definitions: if a name or
// parameter differs, or a definition is absent, the build fails only when linking.
void AddActivityComponents(ComponentTypes& types);
void AddBulletinComponents(ComponentTypes& types);
// Artboards go to the player and components to the type registry, so a domain that has both, such
// as this one, needs two functions.
void AddDialogueArtboards(VectaPlayer& player);
void AddDialogueComponents(ComponentTypes& types);
void AddHudArtboards(VectaPlayer& player);
void AddHudComponents(ComponentTypes& types);
void AddGemComponents(ComponentTypes& types);
void AddFlashcardComponents(ComponentTypes& types);
void AddInteractionComponents(ComponentTypes& types);
void AddInterfaceComponents(ComponentTypes& types);
void AddInventoryComponents(ComponentTypes& types);
void AddMarkerComponents(ComponentTypes& types);
void AddMiniGameComponents(ComponentTypes& types);
void AddNpcComponents(ComponentTypes& types);
void AddPoolingComponents(ComponentTypes& types);
void AddPropComponents(ComponentTypes& types);
void AddPropLabelComponents(ComponentTypes& types);
void AddReactionArtboards(VectaPlayer& player);
void AddReactionComponents(ComponentTypes& types);
void AddReadingComponents(ComponentTypes& types);
void AddSceneComponents(ComponentTypes& types);
void AddShopComponents(ComponentTypes& types);
void AddTvComponents(ComponentTypes& types);
void AddUnlockComponents(ComponentTypes& types);
void AddSpeakingArtboards(VectaPlayer& player);
void AddSpeakingComponents(ComponentTypes& types);
void AddWidgetArtboards(VectaPlayer& player);
void AddWidgetComponents(ComponentTypes& types);
void AddWorldCameraComponents(ComponentTypes& types);

// Calls every component function declared above once. A new domain needs a declaration and a call
// here: with the declaration alone the program still builds, but the domain's components stay
// unknown to scene files.
void AddKivoWorldComponents(ComponentTypes& types) {
    AddActivityComponents(types);
    AddBulletinComponents(types);
    AddDialogueComponents(types);
    AddHudComponents(types);
    AddGemComponents(types);
    AddFlashcardComponents(types);
    AddInteractionComponents(types);
    AddInterfaceComponents(types);
    AddInventoryComponents(types);
    AddMarkerComponents(types);
    AddMiniGameComponents(types);
    AddNpcComponents(types);
    AddPoolingComponents(types);
    AddPropComponents(types);
    AddPropLabelComponents(types);
    AddReactionComponents(types);
    AddReadingComponents(types);
    AddSceneComponents(types);
    AddShopComponents(types);
    AddTvComponents(types);
    AddUnlockComponents(types);
    AddSpeakingComponents(types);
    AddWidgetComponents(types);
    AddWorldCameraComponents(types);
}

// Covers the five domains that bring artboards; each of them also has a call in
// AddKivoWorldComponents. The two functions are independent, so a caller that needs both must call
// both.
void AddKivoWorldArtboards(VectaPlayer& player) {
    // In alphabetical order, as above.
    AddDialogueArtboards(player);
    AddReactionArtboards(player);
    AddHudArtboards(player);
    AddSpeakingArtboards(player);
    AddWidgetArtboards(player);
}
