#include "KivoWorldComponents.h"

#include "Camera/WorldCameraComponents.h"
#include "Interaction/InteractionComponents.h"
#include "Props/PropComponents.h"
#include "Scene/ComponentTypes.h"
#include "UI/GestureInputBlocker.h"

void AddKivoWorldComponents(ComponentTypes& types) {
    AddWorldCameraComponents(types);
    AddInteractionComponents(types);
    AddPropComponents(types);
    types.Add<GestureInputBlocker>();
}
