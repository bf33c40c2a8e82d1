#pragma once
#include "Display/DrawItem.h"
#include "Display/Material.h"
#include "Display/View.h"

class Painter;
class SceneryBatches;

// The depth of the scenery as seen from the sun. It covers all shadow casters, wherever the camera is, and only the region in
// which something has changed is drawn again.
class ShadowMap {
public:
    ShadowMap();

    // The largest size is that of the longer side, in texels; with 0 there are no shadows.
    void Update(SceneryBatches& scenery, const Vector3& sunDirection, int largestSize, Painter& painter);
    // What was drawn is gone.
    void DrawAgain() { _fit = {}; }

private:
    struct Fit {
        Vector3 SunDirection{0};
        int LargestSize = 0;
        Vector3 Min{0}, Max{0};  // around the casters, as the sun sees them
        bool operator==(const Fit&) const = default;
    };

    Matrix4 SunToWorld() const;
    bool Enclose(const SceneryBatches& scenery);
    void Allocate(PropertySet& globals);
    void Draw(const SceneryBatches& scenery, const Rect& texels, Painter& painter);
    Rect TexelsOf(const Bounds& box) const;

    Material _depthOnly;
    Fit _fit;
    std::optional<View> _view;
    std::shared_ptr<Texture> _map;
    DrawList _casters;
};
