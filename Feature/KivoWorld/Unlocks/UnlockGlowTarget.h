#pragma once
#include "Scene/Component.h"

// Marks what glows while it is revealed: this object and everything below it.
class UnlockGlowTarget final : public Component {};
