/*
 * Makes the reactions' classes known to the two places that build them by type or name. Scene
 * component types go into ComponentTypes, and the artboards go into the VectaPlayer under fixed
 * names. The widgets and the artboards are thus registered separately, and a new reaction that has
 * both needs an entry in each function.
 */
#include "Camera/ICameraController.h"
#include "Elements/Documents.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcRegistry.h"
#include "Reactions/Artboards/EmoteArtboard.h"
#include "Reactions/Artboards/HeartsArtboard.h"
#include "Reactions/Artboards/LevelBarFlareArtboard.h"
#include "Reactions/Artboards/XpArtboard.h"
#include "Reactions/Widgets/EmoteReactionVectaUI.h"
#include "Reactions/Widgets/FriendshipReactionVectaUI.h"
#include "Reactions/Widgets/WorldLevelIncreasedProgressBarFlareVectaView.h"
#include "Reactions/Widgets/XpReactionVectaUI.h"
#include "Scene/ComponentTypes.h"
#include "UI/Hud/FreeArea.h"
#include "UI/Hud/IWorldLevelProgressAnchor.h"
#include "UI/QuestIndicator/QuestIndicatorUIController.h"
#include "UI/QuestIndicator/QuestIndicatorView.h"
#include "Widgets/VectaPlayer.h"

void AddReactionComponents(ComponentTypes& types) {
    types.Add<QuestIndicatorUIController>();
    types.Add<QuestIndicatorView>();
    types.Add<EmoteReactionVectaUI>();
    types.Add<XpReactionVectaUI>();
    types.Add<FriendshipReactionVectaUI>();
    types.Add<WorldLevelIncreasedProgressBarFlareVectaView>();
}

void AddReactionArtboards(VectaPlayer& player) {
    // The string is the artboard's name for the player and is independent of the class name:
    // XpArtboard goes by "XpReaction".
    player.Add<EmoteArtboard>("EmoteReaction");
    player.Add<XpArtboard>("XpReaction");
    player.Add<HeartsArtboard>("FriendshipReaction");
    player.Add<LevelBarFlareArtboard>("LevelBarFlare");
}
