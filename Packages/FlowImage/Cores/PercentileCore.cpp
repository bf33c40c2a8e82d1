/*
 * Draws the part of a sliced bar between MinPercent and MaxPercent, and puts the locator at the
 * fill amount itself.
 */
#include "FlowImage/Cores/PercentileCore.h"

void PercentileCore::SetPositionAndSize(float size, float position) {
    Change(_sizePercent, size);
    if (GetImage()) GetImage()->SetFillAmount(position);
}

void PercentileCore::OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) {
    AddSlicedBar(builder, fill, MinPercent(), MaxPercent());
    PlaceLocator(_percentileLocator, fill, fill.Amount);
}
