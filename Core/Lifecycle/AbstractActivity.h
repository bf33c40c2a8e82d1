#pragma once
#include "Lifecycle/AbstractLifecycle.h"
#include "Lifecycle/ActivityReentryEvaluationResult.h"

// A lifecycle that the host starts by name. A subclass that wants services of its own passes the scope on:
// void Construct(Scope& scope, IQuests& quests) { AbstractActivity::Construct(scope); … }
class AbstractActivity : public AbstractLifecycle {
public:
    void Construct(Scope& scope);

    // The host starts this activity again while it is on screen.
    virtual ActivityReentryEvaluationResult EvaluateReentry(const LifecyclePayload& /*newPayload*/) {
        return ActivityReentryEvaluationResult::Reject();
    }

    LifecycleState& State() final { return _state; }
    // Cancelled when the activity is no longer wanted, and when its scope ends.
    CancelToken CancellationToken() final;

private:
    std::optional<CancelSource> _cancellationTokenSource;
    LifecycleState _state;
};
