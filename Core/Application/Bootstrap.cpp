#include "Application/Bootstrap.h"

#include "Application/AbstractApplicationController.h"
#include "Application/BuildSceneList.h"
#include "Common/Errors.h"
#include "Lifecycle/ActivityHandle.h"
#include "Runtime/Engine.h"
#include "Theme/KivoTheme.h"

#include <atomic>

// The theme belongs to the process, so a module that starts beside another one must leave it alone.
static std::atomic<int> runningModules = 0;

void Bootstrap::OnCreated() {
    auto& loop = GetEngine().Get<Loop>();
    Object().GetScenes().Persist(Object());
    loop.Time().TargetFrameRate = 60;
    _loggerManager.emplace(loop);
    ActivityHandle::ResetTrackingContext();
    // Only the mode: the features of this module are listening already, and earlier listeners have ended with their owners.
    if (runningModules++ == 0) KivoTheme::SetMode(KivoThemeMode::Light);
}

void Bootstrap::OnDestroyed() {
    --runningModules;
    _loggerManager.reset();
}

Task<> Bootstrap::LoadController() {
    const auto scene = co_await Object().GetScenes().Load(BuildSceneList::EmbeddedApplicationController);
    for (const SceneObject* root : scene->Roots())
        if (root->Find<AbstractApplicationController>()) co_return;
    throw InvalidOperation("ApplicationController not found");
}
