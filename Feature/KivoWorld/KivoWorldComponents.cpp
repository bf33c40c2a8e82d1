#include "KivoWorldComponents.h"

#include "Scene/ComponentTypes.h"
#include "UI/GestureInputBlocker.h"

void AddKivoWorldComponents(ComponentTypes& types) { types.Add<GestureInputBlocker>(); }
