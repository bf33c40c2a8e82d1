#pragma once
#include "Logging/LoggerManager.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

#include <optional>

// Alone in the first scene: brings up the log, then the scene of the application controller. Stays to the end.
class Bootstrap final : public Component {
protected:
    void OnCreated() override;
    void OnStarted() override { LoadController().Forget(); }
    void OnDestroyed() override;

private:
    Task<> LoadController();

    std::optional<LoggerManager> _loggerManager;
};
