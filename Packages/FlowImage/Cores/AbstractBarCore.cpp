#include "FlowImage/Cores/AbstractBarCore.h"

#include "FlowImage/Geometry/NineSlice.h"
#include "FlowImage/Geometry/PlaneMaths.h"

void AbstractBarCore::PlaceLocator(const Ref<RectTransform>& locator, float fraction) const {
    if (!locator || !GetImage()) return;
    Vector2 place(0.5f, 0.5f);
    place[BarAxis()] = fraction;
    locator->SetAnchoredPosition(PointIn(PixelAdjustedRect(), place));
}

void AbstractBarCore::AddSlicedBar(MeshBuilder& builder, float from, float to) const {
    auto slices = NineSlice::Of(GetImage());
    if (!slices) return;
    const float length = slices->Area.Size()[BarAxis()];
    slices->Narrow(BarAxis(), slices->Area.Min()[BarAxis()] + length * from, length * (to - from));
    slices->AddTo(builder, VertexColor());
}
