/*
 * Registers the chest's components and artboards under the types and names by which they are
 * looked up.
 */
#include "UpgradableChestComponents.h"

#include "Activity/UpgradableChestActivity.h"
#include "Activity/UpgradableChestActivityLifecycleScope.h"
#include "Activity/UpgradableChestController.h"
#include "Animation/ChestAnimationController.h"
#include "Animation/ChestProgressAnimationController.h"
#include "Artboards/Breathing.h"
#include "Artboards/ChestArtboard.h"
#include "Artboards/StageMarkerArtboard.h"
#include "Audio/AudioSource.h"
#include "Bridge/EngioBridge.h"
#include "Canvas/Image.h"
#include "Canvas/TextLabel.h"
#include "Scene/ComponentTypes.h"
#include "UI/GradientImage.h"
#include "Widgets/VectaPlayer.h"

// A component that scenes are to use must be added to this list.
void AddUpgradableChestComponents(ComponentTypes& types) {
    types.Add<UpgradableChestActivityLifecycleScope>();
    types.Add<UpgradableChestActivity>();
    types.Add<UpgradableChestController>();
    types.Add<ChestAnimationController>();
    types.Add<ChestProgressAnimationController>();
    types.Add<Breathing>();
}

void AddUpgradableChestArtboards(VectaPlayer& player) {
    // Both artboards share the first name, and the second tells them apart. The names must match
    // those that the widgets ask for.
    player.Add<ChestArtboard>("UpgradableChest", "Chest");
    player.Add<StageMarkerArtboard>("UpgradableChest", "StageMarker");
}
