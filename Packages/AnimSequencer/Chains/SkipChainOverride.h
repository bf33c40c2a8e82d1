#pragma once
#include "Scene/Component.h"

// Derive from it to forbid skipping the steps that name it, for as long as something holds.
class SkipChainOverride : public Component {
public:
    virtual bool CanSkip() const { return true; }
};
