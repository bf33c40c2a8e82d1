/*
 * Switches the bound object on while at least one clip has weight and off otherwise, and puts its
 * first state back at teardown.
 */
#include "Timeline/ActivationTrack.h"

#include <algorithm>

namespace {

class ActivationMixer final : public TrackMixer {
public:
    void ProcessFrame(std::span<const ClipInput> inputs, SceneObject* bound) override {
        if (!bound) return;
        // The first frame with an object fixes both the object and the state to restore, before
        // SetActive can change it.
        if (!_object) {
            _object = *bound;
            _wasActive = bound->IsActiveSelf();
        }
        const bool isActive = std::ranges::any_of(inputs, [](const ClipInput& input) { return input.Weight > 0; });
        if (_object->IsActiveSelf() != isActive) _object->SetActive(isActive);
    }

    void OnTeardown() override {
        if (_object) _object->SetActive(_wasActive);
    }

private:
    Ref<SceneObject> _object;
    bool _wasActive = false;
};

}  // namespace

std::unique_ptr<TrackMixer> ActivationTrack::CreateMixer() const { return std::make_unique<ActivationMixer>(); }
