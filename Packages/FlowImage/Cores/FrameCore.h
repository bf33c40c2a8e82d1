#pragma once
#include "FlowImage/FlowImageComponent.h"

#include <optional>

// Shows all of the sprite's inner area, undistorted, and as much of its border as the rectangle's aspect leaves room for.
// Where the border runs out, the quad shrinks around the pivot.
class FrameCore final : public FlowImageCore {
public:
    Vector2 MinUV{0, 0}, MaxUV{0, 0};  // the part of the texture that was last worked out

    // For that rectangle or the image's own, without building a mesh.
    void CalculateMinMaxUV(std::optional<Rect> pixelAdjustedRect = {});
    Rect GetDrawingDimensions(std::optional<Rect> pixelAdjustedRect = {}) const {
        return pixelAdjustedRect.value_or(PixelAdjustedRect());
    }

    void OnPopulateMesh(MeshBuilder& builder) override;

private:
    Rect WantedWindow(const Rect& rect) const;
};
