#pragma once
#include "FlowImage/FlowImageComponent.h"

#include <optional>

// Shows all of the sprite's inner area, undistorted, and as much of its border as the rectangle's aspect leaves room for.
// Where the border runs out, the picture stays smaller than the rectangle.
class FrameCore final : public FlowImageCore {
public:
    Vector2 MinUV{0, 0}, MaxUV{0, 0};  // the part of the texture that was last worked out

    // For that rectangle or the image's own, without building a mesh.
    void CalculateMinMaxUV(std::optional<Rect> rect = {});

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    // Returns the part of the rectangle that is covered, as fractions of its size.
    Vector2 FindWindow(const ShapeFill& fill);
};
