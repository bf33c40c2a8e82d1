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
// tiled. Changing a corner doesn't mark the image dirty.
class BevelCore final : public FlowImageCore,
                        public FourCorners<CornerConfig>,
                        public IEditableCornerOffsets,
                        public IPresetSource<IBevelCorePreset>,
                        public IFileReadListener {
public:
    // The box that a corner takes up.
    struct ComputedCorner {
        Vector2 Outer, Inner;
    };

    TileMode TileModeX = TileMode::Stretch, TileModeY = TileMode::Stretch;  // drawing sliced sets both back to Stretch

    FourCorners<CornerConfig>& Corners() { return *this; }
    ComputedCorner ComputeCorner(int cornerIndex, const CornerConfig& config) const;
    // All four. Where two would overlap, they meet half way.
    std::array<ComputedCorner, 4> ComputeCornerDraw() const;

    void OnPopulateMesh(MeshBuilder& builder) override;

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
    // The vertices of a corner's box. In a corner that isn't shown all are the outer one.
    struct Cell {
        int Outer, OnHorizontalEdge, OnVerticalEdge, Inner;
    };

    void SetUpMapping(MeshBuilder& builder);
    std::array<Cell, 4> AddCells();
    void AddBevel(int corner, const Cell& cell);

    BevelMesh _mesh;
};
