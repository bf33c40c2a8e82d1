/*
 * Places a marker, or a narrowed nine-slice, at fractions of the image's length along the bar's
 * axis.
 */
#include "FlowImage/Cores/AbstractBarCore.h"

#include "FlowImage/Geometry/NineSlice.h"
#include "FlowImage/Geometry/PlaneMaths.h"

void AbstractBarCore::PlaceLocator(const Ref<RectTransform>& locator, const ShapeFill& fill, float fraction) const {
    if (!locator) return;
    Vector2 place(0.5f, 0.5f);
    place[BarAxis()] = fraction;
    locator->SetAnchoredPosition(PointIn(fill.Area, place));
}

void AbstractBarCore::AddSlicedBar(MeshBuilder& builder, const ShapeFill& fill, float from, float to) const {
    if (!fill.IsSliced() || fill.Sprite->Border() == Sides()) return;
    NineSlice slices = NineSlice::Of(fill);
    const float start = fill.Area.Min()[BarAxis()], length = fill.Area.Size()[BarAxis()];
    // From 0.25 to 0.75 of a bar that starts at -100 and is 200 long gives a start of -50 and a
    // length of 100.
    slices.Narrow(BarAxis(), start + length * from, length * (to - from));
    slices.AddTo(builder, fill.VertexColor());
}
