#include "Display/Sky.h"

// One triangle around the whole view, in clip space.
Sky::Sky() {
    _cover.Positions = {{-1, -1, 1}, {-1, 3, 1}, {3, -1, 1}};
    _cover.Indices = {0, 1, 2};
}

void Sky::Show(DrawList& list, const View& view) {
    constexpr float belowHorizon = -0.25f;  // the ground ends before the horizon does
    if (!GetMaterial() || view.ScreenToRay(view.Pixels()).Direction.y < belowHorizon) return;
    list.Add({.Mesh = &_cover, .Material = GetMaterial().get(), .IsInView = true});
}
