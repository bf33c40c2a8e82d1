#pragma once
#include "Scene/LifetimeScope.h"

class AbstractApplicationController;
struct ApplicationPauseSignal;
template <class T>
struct IPublisher;

// The services that live as long as the application, however it is hosted. A subclass adds those of its host.
class AbstractApplicationLifetimeScope : public LifetimeScope {
protected:
    void Configure(Scope& scope) override;
    virtual void RegisterController(Scope& scope, AbstractApplicationController& controller) = 0;  // as its own class
    virtual void ConfigureServices(Scope& scope) = 0;
    void OnApplicationPaused(bool paused) override;

private:
    Ref<AbstractApplicationController> _applicationController;
    IPublisher<ApplicationPauseSignal>* _pausePublisher = nullptr;

public:
    using Serialised =
        Extends<AbstractApplicationLifetimeScope, LifetimeScope, &AbstractApplicationLifetimeScope::_applicationController>;
};
