// The HUD and the overlays of the town's loop, from the quest list to the way out.
#include "Scene/ComponentTypes.h"
#include "UI/Completion/SessionCompletionUiController.h"
#include "UI/Friendship/FriendshipUIController.h"
#include "UI/Hud/HudPart.h"
#include "UI/Hud/KivoWorldHudController.h"
#include "UI/LevelUp/LevelBadgeArtboard.h"
#include "UI/LevelUp/WorldLevelIncreaseModalUiController.h"
#include "UI/LocalizedTexts.h"
#include "UI/Quests/QuestPlaceReminder.h"
#include "UI/Quests/QuestUIController.h"
#include "UI/Quit/QuitDrawerController.h"
#include "UI/Quit/SadKivoArtboard.h"
#include "UI/Survey/DifficultyTrackerUiController.h"
#include "Widgets/VectaPlayer.h"

// Controllers are listed beside the views they drive, because the two are separate components:
// KivoWorldHudController, for one, holds its KivoWorldHudView as a Ref, so both need a line here.
// A new HUD component gets its own line in the group it works with.
void AddHudComponents(ComponentTypes& types) {
    types.Add<KivoWorldHudController>();
    types.Add<KivoWorldHudView>();
    types.Add<HudPart>();
    types.Add<LocalizedTexts>();

    types.Add<QuestUIController>();
    types.Add<QuestToastQueue>();
    types.Add<QuestToastController>();
    types.Add<QuestPlaceReminder>();
    types.Add<QuestButtonView>();
    types.Add<QuestModalView>();
    types.Add<QuestToastView>();

    types.Add<FriendshipUIController>();
    types.Add<FriendshipButtonView>();
    types.Add<FriendshipModalView>();

    types.Add<WorldLevelIncreaseModalUiController>();
    types.Add<WorldLevelUnlockModalView>();
    types.Add<WorldLevelUnlockModalWorldVectaView>();

    types.Add<QuitDrawerController>();
    types.Add<QuitDrawerView>();
    types.Add<QuitKivoVectaView>();

    types.Add<SessionCompletionUiController>();
    types.Add<SessionCompletionView>();

    types.Add<DifficultyTrackerUiController>();
    types.Add<DifficultyTrackerView>();
}

// Each artboard class is registered under a string, and the compiler can't check that string
// against the places that use it. Renaming the class is therefore harmless, while changing the
// string has to be matched wherever the artboard is asked for by name.
void AddHudArtboards(VectaPlayer& player) {
    player.Add<LevelBadgeArtboard>("LevelBadge");
    player.Add<SadKivoArtboard>("SadKivo");
}
