#pragma once
#include "Widgets/VectaArtboard.h"

// A white loudspeaker. While it plays it throbs, and its waves run outwards.
class SpeakerArtboard final : public VectaArtboard {
public:
    SpeakerArtboard();
    void Draw(VectorPainter& painter) override;

private:
    void KeepMoving();

    VectaBool& _isPlaying;
    Moment _started = Never, _stopped = Never;
    bool _isKeptMoving = false;
};
