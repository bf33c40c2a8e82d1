#pragma once
#include "FlowImage/Bevel/BevelMesh.h"
#include "FlowImage/Bevel/CornerConfig.h"
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/FourCorners.h"
#include "FlowImage/Presets.h"
#include "Scene/IFileReadListener.h"

struct IBevelCorePreset : INamedPreset {
    TileMode TileModeX = TileMode::Stretch, TileModeY = TileMode::Stretch;
    std::vector<CornerConfig> Corners;
};

// The image's rectangle with corners that are notched, chamfered, rounded or drawn point by point. The sprite can be sliced or
// tiled. Changing it doesn't mark the image dirty.
class BevelCore final : public FlowImageCore,
                        public FourCorners<CornerConfig>,
                        public IEditableCornerOffsets,
                        public IPresetSource<IBevelCorePreset>,
                        public IFileReadListener {
public:
    TileMode TileModeX = TileMode::Stretch, TileModeY = TileMode::Stretch;  // drawing sliced sets both back to Stretch

    FourCorners<CornerConfig>& Corners() { return *this; }
    // The boxes that the corners of a rectangle take up. Where neighbours would overlap, they meet half way.
    struct ComputedCorner {
        Vector2 Outer, Inner;
    };
    std::array<ComputedCorner, 4> ComputeCornerDraw(const Rect& rect) const;

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    bool RepeatsTexture() const override { return TileModeX == TileMode::RepeatUV || TileModeY == TileMode::RepeatUV; }

    // These look at each corner's own settings, even in a symmetric bevel. A single offset can't be set.
    Vector2 GetCornerOffset(int cornerIndex, int index) const override;
    void SetCornerOffset(int cornerIndex, int, Vector2) override { CheckedCorner(cornerIndex); }
    int GetNumCornerOffsets(int cornerIndex) const override { return (*this)[cornerIndex].OffsetCount(); }
    void SetNumCornerOffsets(int cornerIndex, int newCount) override;

    void Save(IBevelCorePreset& storage) const override;
    void Load(const IBevelCorePreset& stored) override;
    void OnFileRead() override;

    using Serialised = Extends<BevelCore, FourCorners<CornerConfig>, &BevelCore::TileModeX, &BevelCore::TileModeY>;

private:
    // A corner's box and its vertices. In a corner that isn't shown all are the outer one.
    struct Cell {
        ComputedCorner Box;
        int Outer, OnHorizontalEdge, OnVerticalEdge, Inner;
    };

    ComputedCorner ComputeCorner(const Rect& rect, int cornerIndex) const;
    std::array<Cell, 4> AddCells(const Rect& rect);
    void AddBevel(int corner, const Cell& cell, const Rect& rect);

    BevelMesh _mesh;
};
