#include "Application/AbstractApplicationController.h"

#include "Scene/Scenes.h"

void AbstractApplicationController::OnStarted() {
    Object().GetScenes().Persist(Object());
    Initialize().Forget();
}

Task<> AbstractApplicationController::Initialize() { co_return; }
