/*
 * Registers the concrete marker components with the given types. The abstract controller and view
 * are left out because they can't be created themselves, and PoiManager because it is no
 * component.
 */
#include "Camera/ICameraController.h"
#include "Elements/Documents.h"
#include "Scene/ComponentTypes.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Hud/FreeArea.h"
#include "UI/Markers/CloseUpFade.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Markers/InteractablePoiUiController.h"
#include "UI/Markers/InteractablePoiView.h"
#include "UI/Markers/ZonePoiMarker.h"
#include "UI/Markers/ZonePoiUiController.h"
#include "UI/Markers/ZonePoiUiView.h"

void AddMarkerComponents(ComponentTypes& types) {
    types.Add<CloseUpFade>();
    types.Add<InteractablePoiUiController>();
    types.Add<InteractablePoiView>();
    types.Add<ZonePoiMarker>();
    types.Add<ZonePoiUiController>();
    types.Add<ZonePoiUiView>();
}
