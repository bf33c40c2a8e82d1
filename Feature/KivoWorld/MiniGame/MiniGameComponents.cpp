/*
 * Adds the HUD, the word game's scope and its tokens to the component types it is given.
 */
#include "Cameras/VirtualCamera.h"
#include "Display/Camera.h"
#include "MiniGame/WordSort/WordSortScope.h"
#include "MiniGame/WordSort/WordToken.h"
#include "Scene/ComponentTypes.h"
#include "UI/MiniGame/MiniGameHud.h"

void AddMiniGameComponents(ComponentTypes& types) {
    types.Add<MiniGameHud>();
    types.Add<WordSortScope>();
    types.Add<WordToken>();
}
