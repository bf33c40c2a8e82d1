#pragma once
#include "FlowImage/FlowImageComponent.h"

enum class RectangleSide { Left, Top, Right, Bottom };

// A strip that stands out from a side, between two fractions of it. They count from the left or from the bottom.
struct ExtrusionInfo {
    RectangleSide Side = RectangleSide::Left;
    float MinPos = 0, MaxPos = 0;
    float Distance = 0;
    bool Visible = true;
};

// The rectangle with strips on its sides. The whole texture spans the bounds of it all.
class ExtrusionCore final : public FlowImageCore {
public:
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

private:
    std::vector<ExtrusionInfo> _extrusionInfos;

public:
    using Serialised = Members<ExtrusionCore, &ExtrusionCore::_extrusionInfos>;
};
