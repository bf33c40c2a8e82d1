#include "Audio/ISfxManager.h"
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Interaction/InteractableObject.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Timeline/TimelineDirector.h"
#include "UI/Markers/ZonePoiMarker.h"
#include "Unlocks/Arrivals/NpcUnlockSpot.h"
#include "Unlocks/Buildings/BuildingPlot.h"
#include "Unlocks/Buildings/PlinthTileReveal.h"
#include "Unlocks/Buildings/StaggeredPropDrop.h"
#include "Unlocks/Buildings/UnlockableBuilding.h"
#include "Unlocks/INpcUnlockPresenter.h"
#include "Unlocks/Tv/TvUnlockEntrance.h"
#include "Unlocks/Tv/TvUnlockSpot.h"
#include "Unlocks/UnlockGlowTarget.h"

void AddUnlockComponents(ComponentTypes& types) {
    types.Add<BuildingPlot>();
    types.Add<NpcUnlockSpot>();
    types.Add<PlinthTileReveal>();
    types.Add<StaggeredPropDrop>();
    types.Add<TvUnlockEntrance>();
    types.Add<TvUnlockSpot>();
    types.Add<UnlockableBuilding>();
    types.Add<UnlockGlowTarget>();
    types.Add<UnlockGlowTrack>();
    types.Add<UnlockRevealMember>();
}
