#include "Scene/ComponentTypes.h"
#include "UI/GestureInputBlocker.h"
#include "UI/WayBackButton.h"

void AddInterfaceComponents(ComponentTypes& types) {
    types.Add<GestureInputBlocker>();
    types.Add<WayBackButton>();
}
