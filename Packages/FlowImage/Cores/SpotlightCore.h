#pragma once
#include "FlowImage/FlowImageComponent.h"

// The plain image, and a wide margin around it in the color of its texture's first pixel: a sprite with a hole darkens all else.
class SpotlightCore final : public FlowImageCore {
public:
    bool PreloadVertexData() const override { return true; }
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    float _extrusionLength = 100;

    std::vector<CanvasVertex> _stream;  // kept so that a rebuild allocates nothing

public:
    using Serialised = Members<SpotlightCore, &SpotlightCore::_extrusionLength>;
};
