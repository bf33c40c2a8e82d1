/*
 * Ties the chest's screen to the activity's lifecycle. Entering reads the host's payload and hands
 * it to the controller, and exiting tells the controller to leave; the other steps only write to
 * the log. The enter transition lasts as long as the controller's Enter, so it ends when taps
 * count.
 */
#include "Activity/UpgradableChestActivity.h"

#include "Activity/UpgradableChestController.h"
#include "Activity/UpgradableChestLog.h"

namespace {

// Waits for nothing, and is a task only because the lifecycle steps return one.
Task<> Note(std::string step) {
    UpgradableChestLog::Logger.Log(std::move(step));
    co_return;
}

// The learner has earned the chest, however badly the host describes it.
ShowUpgradableChestScreenConfig ConfigOf(const LifecyclePayload& payload) {
    try {
        return payload.As<ShowUpgradableChestScreenConfig>();
    } catch (const JsonError& failure) {
        UpgradableChestLog::Logger.Exception(failure);
        // The defaults go from tier 0 to tier 0, which gives no upgrades, and without texts the
        // labels keep their own.
        return {};
    }
}

}  // namespace

// Only the address is kept, so the payload has to live until EnterTransition has read it.
void UpgradableChestActivity::Construct(ConstructBase<AbstractActivity>, const LifecyclePayload& payload) {
    _lifecyclePayload = &payload;
}

Task<> UpgradableChestActivity::EnterTransition(CancelToken token) {
    UpgradableChestLog::Logger.Log("Enter Upgradable Chest");
    const auto controller = _upgradableChestController.Lock();
    if (controller) co_await controller->Enter(ConfigOf(*_lifecyclePayload), token);
}

Task<> UpgradableChestActivity::ExitTransition(CancelToken) {
    UpgradableChestLog::Logger.Log("Exit Upgradable Chest");
    // A chest that is open but not yet reported to the host is reported by this call.
    if (const auto controller = _upgradableChestController.Lock()) controller->Leave();
    co_return;
}

Task<> UpgradableChestActivity::CreateLifecycle(CancelToken) { return Note("Initialize Upgradable Chest"); }
Task<> UpgradableChestActivity::LoadDependencies(CancelToken) { return Note("Load Upgradable Chest"); }
Task<> UpgradableChestActivity::ConstructScene(CancelToken) { return Note("Construct Upgradable Chest"); }
Task<> UpgradableChestActivity::DeconstructScene(CancelToken) { return Note("Deconstruct Upgradable Chest"); }
Task<> UpgradableChestActivity::UnloadDependencies(CancelToken) { return Note("Unload Upgradable Chest"); }
Task<> UpgradableChestActivity::Dispose(CancelToken) { return Note("Dispose Upgradable Chest"); }
