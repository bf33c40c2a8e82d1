/*
 * Counts game time down in Update and shows the next sprite whenever a frame's time is up.
 */
#include "FlowImage/Mutators/AnimatedExtension.h"

#include "Maths/Numbers.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"

void AnimatedExtension::OnCreated() {
    if (_framesPerSecond > 0) _timer = 1 / _framesPerSecond;
    if (_autoPlay) Play();
}

void AnimatedExtension::Play() {
    // Playing again while it plays doesn't restart the book.
    if (std::exchange(IsPlaying, true)) return;
    _frame = _randomStartFrame && !Sprites.empty() ? Random::Shared().Below(FrameCount()) : 0;
}

void AnimatedExtension::SetFrame(int frameIndex) {
    if (Sprites.empty()) return;
    Stop();
    _frame = std::clamp(frameIndex, 0, FrameCount() - 1);
    SetSprite(Sprites[_frame].Share());
}

void AnimatedExtension::SetFrame(float frameRatio) { SetFrame(RoundToInt(float(FrameCount() - 1) * frameRatio)); }

void AnimatedExtension::Update() {
    // A book that ended without looping rests at a frame equal to the count, which stops it here.
    if (!IsPlaying || _frame >= FrameCount() || _framesPerSecond <= 0) return;
    if (_timer > 0) {
        _timer -= GetEngine().Get<Loop>().Time().Delta();
        return;
    }
    // Catches up after a slow frame: at 30 frames per second, a timer of -0.05 moves on by two
    // sprites.
    while (_timer <= 0) {
        _timer += 1 / _framesPerSecond;
        if (++_frame == FrameCount() && !_loop) return;
        _frame %= FrameCount();
        SetSprite(Sprites[_frame].Share());
    }
}
