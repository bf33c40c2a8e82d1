/*
 * Carries the payload from Construct to EnterTransition, and reaches the screen through a
 * reference to its controller.
 */
#pragma once
#include "Lifecycle/AbstractActivity.h"

class UpgradableChestController;

// The learner taps a reward chest open, and may see it grow more valuable on the way.
class UpgradableChestActivity final : public AbstractActivity {
public:
    void Construct(ConstructBase<AbstractActivity>, const LifecyclePayload& payload);

protected:
    Task<> CreateLifecycle(CancelToken token) override;
    Task<> LoadDependencies(CancelToken token) override;
    Task<> ConstructScene(CancelToken token) override;
    Task<> EnterTransition(CancelToken token) override;
    Task<> ExitTransition(CancelToken token) override;
    Task<> DeconstructScene(CancelToken token) override;
    Task<> UnloadDependencies(CancelToken token) override;
    Task<> Dispose(CancelToken token) override;

private:
    // Borrowed, and null until Construct, which therefore has to come before EnterTransition.
    const LifecyclePayload* _lifecyclePayload = nullptr;
    // Locked at each use. If there is no controller, the enter and exit transitions only write to
    // the log.
    Ref<UpgradableChestController> _upgradableChestController;

public:
    using Serialised = Members<UpgradableChestActivity, &UpgradableChestActivity::_upgradableChestController>;
};
