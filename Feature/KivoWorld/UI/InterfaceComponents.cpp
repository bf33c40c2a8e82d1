/*
 * Makes GestureInputBlocker known to the scene's component types.
 */
#include "Scene/ComponentTypes.h"
#include "UI/GestureInputBlocker.h"

void AddInterfaceComponents(ComponentTypes& types) { types.Add<GestureInputBlocker>(); }
