#pragma once
#include "Reactions/Artboards/ReactionArtboard.h"

// A golden badge springs up, counts to the amount, sparkles and floats away.
class XpArtboard final : public ReactionArtboard {
public:
    XpArtboard();
    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override { return AroundStart({-100, -124, 200, 128}, 44); }  // empty until the badge has risen
    std::vector<VectaPart> Parts() const override { return {{"xp-reaction", Label(), DrawnArea()}}; }

private:
    std::string Label() const;

    VectaNumber& _target;
};
