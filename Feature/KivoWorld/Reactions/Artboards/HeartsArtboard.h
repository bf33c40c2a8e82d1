#pragma once
#include "Reactions/Artboards/ReactionArtboard.h"

// Hearts fan out over a character and then swoop to their target, the first arriving after one second.
class HeartsArtboard final : public ReactionArtboard {
public:
    HeartsArtboard();
    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override;

private:
    Vector2 Origin() const;
    Vector2 Target() const { return {_endX.Get(), _endY.Get()}; }
    void DrawFlight(VectorPainter& painter, int index) const;

    VectaNumber &_endX, &_endY;
};
