/*
 * Registers the bulletin board's behaviour, its screen controller and its screen view with the
 * scene's table of component types.
 */
#include "Bulletin/BulletinDialogueBehaviour.h"
#include "Camera/ICameraController.h"
#include "Loop/Clocks.h"
#include "Scene/ComponentTypes.h"
#include "UI/Bulletin/BulletinScreenController.h"
#include "UI/Bulletin/BulletinScreenView.h"

void AddBulletinComponents(ComponentTypes& types) {
    types.Add<BulletinDialogueBehaviour>();
    types.Add<BulletinScreenController>();
    types.Add<BulletinScreenView>();
}
