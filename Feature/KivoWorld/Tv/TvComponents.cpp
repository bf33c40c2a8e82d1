/*
 * Adds the component types of the TV, the prop's behaviour among them, to the registry passed in.
 * They are listed by hand, so a new type needs its own line here.
 */
#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Camera/ICameraController.h"
#include "Camera/ICameraOccluderFader.h"
#include "Cameras/VirtualCamera.h"
#include "Display/Renderer.h"
#include "Scene/ComponentTypes.h"
#include "Tv/TvDialogueBehaviour.h"
#include "Tv/TvScreenStage.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Markers/IPoiManager.h"
#include "UI/Tv/TvScreenController.h"
#include "UI/Tv/TvScreenView.h"

void AddTvComponents(ComponentTypes& types) {
    types.Add<TvDialogueBehaviour>();
    types.Add<TvScreenController>();
    types.Add<TvScreenStage>();
    types.Add<TvScreenView>();
}
