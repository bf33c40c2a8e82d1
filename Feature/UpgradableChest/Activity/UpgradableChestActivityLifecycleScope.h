/*
 * Adds the chest's screen config and activity to what the base scope offers, with the config set
 * as a serialised field.
 */
#pragma once
#include "Activity/UpgradableChestScreenConfig.h"
#include "Assets/Asset.h"
#include "Lifecycle/ActivityLifecycleScope.h"

// The services of the reward chest.
class UpgradableChestActivityLifecycleScope final : public ActivityLifecycleScope {
protected:
    void Configure(Scope& scope) override;

private:
    // May be unset, in which case Configure registers no config.
    Asset<UpgradableChestScreenConfig> _upgradableChestScreenConfig;

public:
    using Serialised = Extends<UpgradableChestActivityLifecycleScope, LifetimeScope,
                               &UpgradableChestActivityLifecycleScope::_upgradableChestScreenConfig>;
};
