#pragma once
#include "Lifecycle/ActivityLoadTrackingContext.h"
#include "Lifecycle/ActivityReentryEvaluationResult.h"
#include "Lifecycle/SceneLifecycleHandle.h"

class AbstractActivity;
struct ActivityIdentifier;

// Runs an activity that the host asked for.
class ActivityHandle final : public SceneLifecycleHandle {
public:
    ActivityHandle(std::shared_ptr<ActivityIdentifier> identifier, LifecyclePayload payload, Scope& scope);

    const std::shared_ptr<ActivityIdentifier>& Identifier() const { return _identifier; }
    std::shared_ptr<AbstractActivity> Activity() const { return _activity.Lock(); }  // once it is created
    ActivityReentryEvaluationResult EvaluateReentry(const LifecyclePayload& payload);

    // Call it when the module starts, so that the next activity counts as the first.
    static void ResetTrackingContext() { _didStartActivityInProcess = false; }

    std::string ToString() const override;

protected:
    Task<> CreateTask(CancelToken token) override;
    void InstallScope(Scope& scope) override;
    void OnLoaded() override;
    void Abandon() override;

private:
    inline static bool _didStartActivityInProcess = false;

    std::shared_ptr<ActivityIdentifier> _identifier;
    ActivityLoadTrackingContext _trackingContext;
    std::optional<CancelSource> _activityCancellation;  // the scope's
    std::optional<LifecyclePayload> _startedAgain;      // before there was an activity to tell
    Ref<AbstractActivity> _activity;
};
