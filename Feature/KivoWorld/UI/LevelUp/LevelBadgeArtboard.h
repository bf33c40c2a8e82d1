#pragma once
#include "Widgets/VectaArtboard.h"

// A little world in a golden ring springs up with the old level on it. The number turns over, and stars fly.
class LevelBadgeArtboard final : public VectaArtboard {
public:
    LevelBadgeArtboard();
    void Draw(VectorPainter& painter) override;
    std::vector<VectaPart> Parts() const override;

private:
    void Enter();
    void Exit();
    int Level() const { return RoundToInt(_level.Get()); }
    void DrawNumber(VectorPainter& painter) const;

    VectaNumber& _level;
    VectaBool& _isUp;
    VectaTrigger& _exited;
    Moment _entered = Never, _exiting = Never;
};
