/*
 * Adds the world's activity and two lifecycle scopes, the world's own and the one for art scenes,
 * to the component types that the caller passes in.
 */
#include "Activity/CafeArtLifecycleScope.h"
#include "Activity/KivoWorldActivity.h"
#include "Audio/AudioSource.h"
#include "Common/QualityLevelSwitcher.h"
#include "Composition/KivoWorldActivityLifecycleScope.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/DailyContentLoader.h"
#include "Gems/GemBoxActionService.h"
#include "Host/KivoWorldActivityMessage.h"
#include "Network/KivoWorldNetwork.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "PlayerState/PlayerStateService.h"
#include "Quest/Actions/LateQuestCompletionSignal.h"
#include "Quest/QuestSignals.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

void AddActivityComponents(ComponentTypes& types) {
    types.Add<KivoWorldActivity>();
    types.Add<KivoWorldActivityLifecycleScope>();
    types.Add<CafeArtLifecycleScope>();
}
