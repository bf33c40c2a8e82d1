/*
 * Registers the camera components by type, one line each. A new camera behaviour has to be added
 * here as well, or scene files can't name it. The occlusion blocker is among them although it sits
 * on props and characters.
 */
#include "Camera/WorldCameraComponents.h"

#include "Camera/CameraFocusBehaviour.h"
#include "Camera/CameraGlideBehaviour.h"
#include "Camera/CameraPanBehaviour.h"
#include "Camera/CameraSceneTransitionTrigger.h"
#include "Camera/CameraSplitBlend.h"
#include "Camera/NpcOcclusionBlocker.h"
#include "Camera/SessionCompletionCameraBehaviour.h"
#include "Camera/WorldLevelUnlockCameraBehaviour.h"
#include "Scene/ComponentTypes.h"

void AddWorldCameraComponents(ComponentTypes& types) {
    types.Add<CameraFocusBehaviour>();
    types.Add<CameraGlideBehaviour>();
    types.Add<CameraPanBehaviour>();
    types.Add<CameraSceneTransitionTrigger>();
    types.Add<CameraSplitBlend>();
    types.Add<NpcOcclusionBlocker>();
    types.Add<SessionCompletionCameraBehaviour>();
    types.Add<WorldLevelUnlockCameraBehaviour>();
}
