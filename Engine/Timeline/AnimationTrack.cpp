/*
 * Poses the bound object by one clip at a time, with no blending. The track hands its entries to a
 * mixer, which copies the clips, and makes the poses once it has an object.
 */
#include "Timeline/AnimationTrack.h"

#include "Animation/ClipPose.h"

namespace {

class AnimationMixer final : public TrackMixer {
public:
    explicit AnimationMixer(const std::vector<AnimationTrack::Entry>& entries) {
        for (const auto& entry : entries) _clips.push_back(std::make_shared<const AnimationClip>(entry.Clip));
    }

    void ProcessFrame(std::span<const ClipInput> inputs, SceneObject* bound) override {
        if (!bound || inputs.empty()) return;
        if (_poses.empty())
            for (const auto& clip : _clips) _poses.emplace_back(clip, *bound);
        // Goes back past clips that haven't begun, but not past the first. With one-second clips
        // at 1 and 3, time 2.5 skips the second and holds the first at its end.
        std::size_t latest = inputs.size() - 1;
        while (latest > 0 && inputs[latest].Weight == 0 && inputs[latest].LocalTime == 0) --latest;
        _poses[latest].Apply(float(inputs[latest].LocalTime));
    }

    void OnTeardown() override {
        // Applied in clip order, so where clips move the same thing, the last one wins.
        for (auto& pose : _poses) pose.Apply(pose.Clip()->Duration());
    }

private:
    std::vector<std::shared_ptr<const AnimationClip>> _clips;
    std::vector<ClipPose> _poses;
};

}  // namespace

std::vector<TimelineClip> AnimationTrack::Clips() const {
    std::vector<TimelineClip> clips;
    for (const auto& entry : _clips) clips.push_back({entry.Start, entry.Clip.Duration()});
    return clips;
}

std::unique_ptr<TrackMixer> AnimationTrack::CreateMixer() const { return std::make_unique<AnimationMixer>(_clips); }
