#pragma once
#include "Display/Renderer.h"

// Fills the view behind everything else with its material, while the horizon is in sight.
class Sky final : public Renderer {
public:
    Sky();

    Bounds LocalBounds() const override { return {}; }
    void Show(DrawList& list, const View& view) override;

private:
    Mesh _cover;
};
