#pragma once
#include "Reactions/Artboards/ReactionArtboard.h"

// A bubble pops up from its tail, shows a feeling and shrinks away.
class EmoteArtboard final : public ReactionArtboard {
public:
    EmoteArtboard();
    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override;

private:
    VectaNumber& _emote;
};
