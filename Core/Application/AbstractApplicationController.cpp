/*
 * Persists the controller's object among the scenes, then starts Initialize without waiting for
 * it; an override awaits this base version before its own work.
 */
#include "Application/AbstractApplicationController.h"

#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryAdapterInitializer.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"

void AbstractApplicationController::OnStarted() {
    Object().GetScenes().Persist(Object());
    Initialize().Forget();
}

Task<> AbstractApplicationController::Initialize() {
    TweenLibraryAdapterInitializer::RegisterFactory(GetEngine().Get<Tweens>());
    co_return;
}
