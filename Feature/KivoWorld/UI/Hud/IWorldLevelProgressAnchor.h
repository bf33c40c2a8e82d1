#pragma once
#include "Maths/Vector.h"
#include "Tasks/Living.h"

#include <optional>

// Where friendship hearts land on the level bar.
class IWorldLevelProgressAnchor {
public:
    virtual ~IWorldLevelProgressAnchor() = default;
    // In screen pixels from the bottom left. Nothing while the bar can't be seen.
    virtual std::optional<Vector2> TryGetEndScreenPosition() const = 0;
};

// Each place has a HUD of its own. The last one to start answers.
class IWorldLevelProgressAnchorRegistry {
public:
    virtual ~IWorldLevelProgressAnchorRegistry() = default;
    virtual void SetSource(Ref<IWorldLevelProgressAnchor> source) = 0;
    // Only if this is still the source.
    virtual void ClearSource(const Ref<IWorldLevelProgressAnchor>& source) = 0;
};
