#pragma once
#include "Messaging/Subscription.h"
#include "Scene/Component.h"

// Base of components that put a themed value into another component: when they are enabled, and on each change of the theme.
class ThemeApplier : public Component {
protected:
    virtual void Apply() = 0;

    void OnEnabled() override;
    void OnDisabled() override { _themeChanged.Dispose(); }

private:
    Subscription _themeChanged;
};
