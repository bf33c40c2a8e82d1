#pragma once
#include "FlowImage/FlowImageComponent.h"

// Colors of four corners, in a file that several images can share.
struct GradientAsset {
    Color TopLeft = Color::White, TopRight = Color::White, BottomLeft = Color::White, BottomRight = Color::White;
};

// Colors the mesh anew, from corner to corner of its bounds. The image's color counts; colors that a core wrote don't.
class GradientExtension final : public FlowImageMutator {
public:
    const Asset<GradientAsset>& GetGradientAsset() const { return _gradientAsset; }
    void SetGradientAsset(Asset<GradientAsset> asset) { Change(_gradientAsset, std::move(asset)); }  // wins over the own colors
    void SetColors(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight);

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    Color32 ApplyGradient(Vector2 position, const Rect& bounds) const;

private:
    Asset<GradientAsset> _gradientAsset;
    Color _topLeft = Color::White, _topRight = Color::White, _bottomLeft = Color::White, _bottomRight = Color::White;

    using Self = GradientExtension;

public:
    using Serialised =
        Members<Self, &Self::_gradientAsset, &Self::_topLeft, &Self::_topRight, &Self::_bottomLeft, &Self::_bottomRight>;
};
