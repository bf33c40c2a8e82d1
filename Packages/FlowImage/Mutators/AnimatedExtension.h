#pragma once
#include "FlowImage/FlowImageComponent.h"

// A flip-book: steps the image through a list of sprites, in game time. Playing goes on from the first, so the next one shown is
// the second.
class AnimatedExtension final : public FlowImageMutator, public IUpdate {
public:
    std::vector<Asset<Sprite>> Sprites;
    bool IsPlaying = false;  // stays true at the end of a book that doesn't loop

    void Play();
    void Stop() { IsPlaying = false; }
    // Both stop it.
    void SetFrame(int frameIndex);
    void SetFrame(float frameRatio);

    void OnPopulateMesh(MeshBuilder&, const ShapeFill&) override {}
    void Update() override;

protected:
    void OnCreated() override;

private:
    int FrameCount() const { return int(Sprites.size()); }

    float _framesPerSecond = 30;
    bool _loop = true, _autoPlay = true, _randomStartFrame = false;

    float _timer = 0;  // until the next frame
    int _frame = 0;

    using Self = AnimatedExtension;

public:
    using Serialised =
        Members<Self, &Self::Sprites, &Self::_framesPerSecond, &Self::_loop, &Self::_autoPlay, &Self::_randomStartFrame>;
};
