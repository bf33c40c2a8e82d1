/*
 * Adds the fade transition and the scope of a place to the given component types.
 */
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/FadeSceneTransition.h"
#include "Scenes/KivoWorldCompositionScope.h"

void AddSceneComponents(ComponentTypes& types) {
    types.Add<FadeSceneTransition>();
    types.Add<KivoWorldCompositionScope>();
}
