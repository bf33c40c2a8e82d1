#pragma once
#include "Scene/LifetimeScope.h"

class EmbeddedApplicationController;
struct ApplicationPauseSignal;
template <class T>
struct IPublisher;

// The services that live as long as the application.
class EmbeddedApplicationLifetimeScope final : public LifetimeScope {
protected:
    void Configure(Scope& scope) override;
    void OnApplicationPaused(bool paused) override;

private:
    static void ConfigureServices(Scope& scope);

    Ref<EmbeddedApplicationController> _applicationController;
    IPublisher<ApplicationPauseSignal>* _pausePublisher = nullptr;

public:
    using Serialised =
        Extends<EmbeddedApplicationLifetimeScope, LifetimeScope, &EmbeddedApplicationLifetimeScope::_applicationController>;
};
