#pragma once
#include "Application/AbstractApplicationLifetimeScope.h"

// The application's services inside a host app.
class EmbeddedApplicationLifetimeScope final : public AbstractApplicationLifetimeScope {
protected:
    void RegisterController(Scope& scope, AbstractApplicationController& controller) override;
    void ConfigureServices(Scope& scope) override;
};
