/*
 * Registers the screen's config and the first chest activity found below the scene's roots, then
 * lets the base class add its own services.
 */
#include "Activity/UpgradableChestActivityLifecycleScope.h"

#include "Activity/UpgradableChestActivity.h"
#include "Scene/Scene.h"
#include "Scene/SceneObject.h"

void UpgradableChestActivityLifecycleScope::Configure(Scope& scope) {
    // Without a config, the rest is still registered.
    if (_upgradableChestScreenConfig) scope.RegisterValue(*_upgradableChestScreenConfig);
    for (const SceneObject* root : Object().GetScene().Roots())
        if (auto* activity = root->FindBelow<UpgradableChestActivity>()) {
            scope.RegisterInstance(*activity);
            break;
        }
    ActivityLifecycleScope::Configure(scope);
}
