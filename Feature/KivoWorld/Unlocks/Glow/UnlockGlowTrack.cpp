/*
 * Blends the clips of a timeline track into one glow value a frame and hands it to a driver.
 */
#include "Unlocks/Glow/UnlockGlowTrack.h"

#include "Unlocks/Glow/UnlockGlowDriver.h"
#include "Unlocks/UnlockGlowTarget.h"

namespace {

class UnlockGlowMixerBehaviour final : public TrackMixer {
public:
    explicit UnlockGlowMixerBehaviour(std::vector<UnlockGlowClip> clips) : _clips(std::move(clips)) {}

    void ProcessFrame(std::span<const ClipInput> inputs, SceneObject* bound) override {
        auto* target = bound ? bound->Find<UnlockGlowTarget>() : nullptr;
        if (!target) return;
        _driver.SetTarget(target);
        float sum = 0;
        for (std::size_t i = 0; i < inputs.size(); ++i) {
            const auto& [weight, localTime, duration] = inputs[i];
            // The curve is read at the share of the clip that has passed: 0.5 seconds into 2 gives
            // 0.25. A clip without duration reads its start instead of dividing by 0.
            if (weight > 0) sum += weight * _clips[i].GlowCurve.At(duration > 0 ? float(localTime / duration) : 0);
        }
        _driver.Apply(sum);
    }

    void OnTeardown() override { _driver.Apply(0); }

private:
    const std::vector<UnlockGlowClip> _clips;
    UnlockGlowDriver _driver;
};

}  // namespace

std::vector<TimelineClip> UnlockGlowTrack::Clips() const {
    std::vector<TimelineClip> clips;
    // One entry for each clip in the same order, since the mixer uses an input's index to find its
    // curve.
    for (const auto& clip : _clips) clips.push_back({clip.Start, clip.Duration});
    return clips;
}

std::unique_ptr<TrackMixer> UnlockGlowTrack::CreateMixer() const { return std::make_unique<UnlockGlowMixerBehaviour>(_clips); }
