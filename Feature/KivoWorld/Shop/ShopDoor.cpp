/*
 * Settles a door's behaviour once, at its start, so the shopkeeper must be set before then; a
 * later change in the directory doesn't reach it.
 */
#include "Shop/ShopDoor.h"

#include "Camera/CameraFocusBehaviour.h"
#include "Props/BoopVocabularyBehaviour.h"
#include "Scene/SceneObject.h"
#include "Shop/IShopkeeperDirectory.h"
#include "UI/Markers/ZonePoiMarker.h"

void ShopDoor::OnStarted() {
    if (_shopkeepers->TryGetShopkeeper(_shopKey)) {
        Object().Find<BoopVocabularyBehaviour>()->Destroy();
        Object().Find<ZonePoiMarker>()->EnablePoiMarker();
    } else {
        Object().Find<CameraFocusBehaviour>()->Destroy();
    }
}
