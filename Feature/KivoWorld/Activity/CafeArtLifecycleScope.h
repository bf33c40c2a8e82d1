#pragma once
#include "Lifecycle/ActivityLifecycleScope.h"

// For a scene that only shows art, and needs none of the world's services.
class CafeArtLifecycleScope final : public ActivityLifecycleScope {};
