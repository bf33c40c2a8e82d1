#include "FlowImage/Cores/PercentileCore.h"

void PercentileCore::SetPositionAndSize(float size, float position) {
    Change(_sizePercent, size);
    if (GetImage()) GetImage()->SetFillAmount(position);
}

void PercentileCore::OnPopulateMesh(MeshBuilder& builder) {
    if (IsDrawn(ImageType::Sliced)) AddSlicedBar(builder, MinPercent(), MaxPercent());
    PlaceLocator(_percentileLocator, FillAmount());
}
