#pragma once
#include "Widgets/VectaArtboard.h"

// The mascot with drooping ears and wet eyes. Again and again it sighs, blinks, and a tear rolls down.
class SadKivoArtboard final : public VectaArtboard {
public:
    SadKivoArtboard();
    void Draw(VectorPainter& painter) override;

private:
    void BeginSigh();

    Moment _sighBegan = Never;
};
