#pragma once
#include "Widgets/VectaArtboard.h"

// Base of the reactions' artboards. Each covers the screen but draws only around its start, and reports its end.
class ReactionArtboard : public VectaArtboard {
protected:
    explicit ReactionArtboard(float seconds);

    Vector2 StartPoint() const { return {_startX.Get(), _startY.Get()}; }
    // An area that is given from the start point, moved as far as it takes to lie on the screen, below the HUD and a toast. So
    // much of its upper part may stay empty, and needs no room there.
    Rect AroundStart(const Rect& area, float emptyAbove) const;
    // The progress, from 0 to 1, of one movement of the reaction.
    float Phase(float from, float to) const { return Part(_played, to - from, from); }
    float Age() const { return Passed(_played); }

private:
    void Play();

    const float _seconds;
    VectaNumber &_startX, &_startY, &_highestY;
    Moment _played = Never;
    int _round = 0;
};
