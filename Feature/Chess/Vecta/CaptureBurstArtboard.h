// The burst behind the points of a capture: bright for points gained, a dull puff for points lost.
#pragma once
#include "Widgets/VectaArtboard.h"

class CaptureBurstArtboard final : public VectaArtboard {
public:
    CaptureBurstArtboard();

    void Draw(VectorPainter& painter) override;

private:
    void DrawGain(VectorPainter& painter, float part) const;
    void DrawLoss(VectorPainter& painter, float part) const;

    Moment _gained = Never, _lost = Never;
};
