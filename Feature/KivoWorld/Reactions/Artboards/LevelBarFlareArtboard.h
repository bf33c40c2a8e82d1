#pragma once
#include "Widgets/VectaArtboard.h"

// Golden rays turn around the middle, among sparkles, until they are told to leave.
class LevelBarFlareArtboard final : public VectaArtboard {
public:
    LevelBarFlareArtboard();
    void Draw(VectorPainter& painter) override;

private:
    void Shine(int round);
    void Leave();

    Moment _began = Never, _left = Never;
    int _round = 0;
};
