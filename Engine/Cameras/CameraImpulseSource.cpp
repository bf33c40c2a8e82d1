/*
 * Passes a kick and this source's duration to the engine's shared VirtualCameras.
 */
#include "Cameras/CameraImpulseSource.h"

#include "Cameras/VirtualCameras.h"
#include "Runtime/Engine.h"

void CameraImpulseSource::GenerateImpulse(const Vector3& velocity) {
    GetEngine().Get<VirtualCameras>().AddImpulse(velocity, _seconds);
}
