#pragma once
#include "FlowImage/FlowImageComponent.h"

// Moves each corner of the mesh's bounds by its own offset, and everything between them along with it.
class WonkyExtension final : public FlowImageMutator {
public:
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    Vector3 ApplyOffset(const Vector3& position, const Rect& bounds) const;

private:
    Vector2 _topLeftOffset{0, 0}, _topRightOffset{0, 0}, _bottomLeftOffset{0, 0}, _bottomRightOffset{0, 0};

    using Self = WonkyExtension;

public:
    using Serialised =
        Members<Self, &Self::_topLeftOffset, &Self::_topRightOffset, &Self::_bottomLeftOffset, &Self::_bottomRightOffset>;
};
