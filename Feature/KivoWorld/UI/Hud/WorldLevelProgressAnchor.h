/*
 * Answers with the end position of whichever source is set, or with nothing while there is none.
 */
#pragma once
#include "UI/Hud/IWorldLevelProgressAnchor.h"

// Passes the question on to the HUD of the present place.
class WorldLevelProgressAnchor final : public IWorldLevelProgressAnchor, public IWorldLevelProgressAnchorRegistry {
public:
    std::optional<Vector2> TryGetEndScreenPosition() const override {
        return _source ? _source->TryGetEndScreenPosition() : std::nullopt;
    }
    void SetSource(Ref<IWorldLevelProgressAnchor> source) override { _source = std::move(source); }
    void ClearSource(const Ref<IWorldLevelProgressAnchor>& source) override {
        // A late clear from a former source must not remove its successor.
        if (_source == source) _source = nullptr;
    }

private:
    Ref<IWorldLevelProgressAnchor> _source;
};
