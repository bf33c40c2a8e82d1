#pragma once
#include "Scene/Component.h"

// Keeps the log-out button hidden: inside the host app nobody signs in or out by hand.
class DebugLogoutButtonHandler final : public Component {
public:
    using Serialised = Members<DebugLogoutButtonHandler>;

protected:
    void OnStarted() override;
    void OnDestroyed() override;
};
