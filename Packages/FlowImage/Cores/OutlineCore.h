#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/FourCorners.h"
#include "FlowImage/Presets.h"

enum class CornerType { Mitre, Bevel, Bezier, Circular };

// A point of the outline's path. In a corner's list it counts inwards from the rectangle's bottom left corner.
struct OutlineCornerVertex {
    static constexpr float DefaultWidth = 20;

    Vector2 Offset{0, 0};
    float Width = DefaultWidth;
    ::CornerType CornerType = ::CornerType::Circular;
};

struct OutlineCornerConfig {
    std::vector<OutlineCornerVertex> Vertices;  // without any, the path goes through the rectangle's corner
};

struct IOutlineCorePreset : INamedPreset {
    std::vector<OutlineCornerConfig> Corners;
    float Width = OutlineCornerVertex::DefaultWidth;
    bool LockWidth = true;
    int CornerResolution = 8;
    ::CornerType CornerType = ::CornerType::Circular;
    bool LockCornerType = true;
};

// A closed band whose middle runs along the edge of the image's rectangle.
class OutlineCore final : public FlowImageCore,
                          public FourCorners<OutlineCornerConfig>,
                          public IEditableCornerOffsets,
                          public IPresetSource<IOutlineCorePreset> {
public:
    OutlineCore() { Symmetric = true; }

    FourCorners<OutlineCornerConfig>& Corners() { return *this; }
    // As it is seen at that corner, and with the locked width and type.
    OutlineCornerVertex ComputeCornerOffset(int corner, int index) const;

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

    Vector2 GetCornerOffset(int cornerIndex, int index) const override { return ComputeCornerOffset(cornerIndex, index).Offset; }
    void SetCornerOffset(int cornerIndex, int index, Vector2 newOffset) override;
    int GetNumCornerOffsets(int cornerIndex) const override { return int(GetEffectiveCornerConfig(cornerIndex).Vertices.size()); }
    void SetNumCornerOffsets(int cornerIndex, int newCount) override {
        GetEffectiveCornerConfig(cornerIndex).Vertices.resize(newCount);
    }

    void Save(IOutlineCorePreset& storage) const override;
    void Load(const IOutlineCorePreset& stored) override;

private:
    int StoredIndex(int corner, int index) const {
        return IsCornerIndexReversed(corner) ? GetNumCornerOffsets(corner) - 1 - index : index;
    }
    void FindPath(const Rect& rect);

    float _width = OutlineCornerVertex::DefaultWidth;
    int _cornerResolution = 8;  // canvas units for each segment of a curved corner
    bool _lockCornerType = true;
    CornerType _cornerType = CornerType::Circular;
    bool _lockWidth = true;

    std::vector<OutlineCornerVertex> _path;  // clockwise, without points that coincide; kept so that a rebuild allocates nothing

    using Self = OutlineCore;

public:
    using Serialised = Extends<Self, FourCorners<OutlineCornerConfig>, &Self::_width, &Self::_cornerResolution,
                               &Self::_lockCornerType, &Self::_cornerType, &Self::_lockWidth>;
};
