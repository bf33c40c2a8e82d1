#pragma once
#include "Scene/Component.h"
#include "Tasks/Task.h"

// Starts the module once its services are there.
class AbstractApplicationController : public Component {
protected:
    void OnStarted() override;
    virtual Task<> Initialize();
};
