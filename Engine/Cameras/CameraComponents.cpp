/*
 * Registers the three camera components, by type, with the table it is given.
 */
#include "Cameras/CameraComponents.h"

#include "Cameras/CameraImpulseSource.h"
#include "Cameras/CameraMixer.h"
#include "Scene/ComponentTypes.h"

void AddCameraComponents(ComponentTypes& types) {
    types.Add<CameraImpulseSource>();
    types.Add<CameraMixer>();
    types.Add<VirtualCamera>();
}
