#pragma once
#include "Widgets/VectaArtboard.h"

// A gloved hand presses at the bottom and drags upwards along a trail of arrows, again and again.
class GiveItemTutorialArtboard final : public VectaArtboard {
public:
    GiveItemTutorialArtboard();
    void Draw(VectorPainter& painter) override;

private:
    void BeginRound();
    void Hide();

    VectaBool& _isPlaying;
    Moment _roundBegan = Never, _hidden = Never;
    int _round = 0;
};
