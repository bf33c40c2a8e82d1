#pragma once
#include "Maths/Vector.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Shakes the view when something hits or bursts. The velocity is the direction and size of the first kick, in the world.
class CameraImpulseSource final : public Component {
public:
    const Vector3& DefaultVelocity() const { return _defaultVelocity; }

    void GenerateImpulse() { GenerateImpulse(_defaultVelocity); }
    void GenerateImpulse(const Vector3& velocity);

protected:
    // For the calls of a clip and the markers of a timeline.
    void OnSceneMessage(std::string_view method, const std::string&) override {
        if (method == "GenerateImpulse") GenerateImpulse();
    }

private:
    Vector3 _defaultVelocity{0, -0.2f, 0};
    float _seconds = 0.35f;

public:
    using Serialised = Members<CameraImpulseSource, &CameraImpulseSource::_defaultVelocity, &CameraImpulseSource::_seconds>;
};
