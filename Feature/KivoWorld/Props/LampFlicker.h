/*
 * Makes a lamp stutter in short bursts between random pauses. Enabling starts the Flicker loop,
 * which dims light and bulb on each frame of a burst and restores them after it. Disabling
 * restores them too, since it can cut a burst short.
 */
#pragma once
#include "Display/Light.h"
#include "Display/Renderer.h"
#include "Tasks/Task.h"

// Now and then the lamp stutters for a moment. A lamp may have a bulb, a light, or both.
class LampFlicker final : public Component {
protected:
    void OnCreated() override;
    // The loop has no exit of its own; the token ends it.
    void OnEnabled() override { Flicker(WhileActive()).Forget(); }
    void OnDisabled() override { Restore(); }

private:
    Task<> Flicker(CancelToken token);
    float BrightnessAt(float seconds) const;
    void Dim(float brightness);
    void Restore();

    Ref<Renderer> _bulbRenderer;
    int _bulbMaterialIndex = 0;
    Ref<Light> _light;
    float _burstDuration = 0.6f, _minPause = 6, _maxPause = 16;
    // Radians per second of the main wave: 20 is about 3.2 swings a second.
    float _flickerSpeed = 20;
    float _minBrightness = 0.068f;

    // Read once at creation. Dimming multiplies this and not the current intensity, so it doesn't
    // compound.
    float _lightIntensity = 0;
    PropertyBlock _block;

public:
    using Serialised = Members<LampFlicker, &LampFlicker::_bulbRenderer, &LampFlicker::_bulbMaterialIndex, &LampFlicker::_light,
                               &LampFlicker::_burstDuration, &LampFlicker::_minPause, &LampFlicker::_maxPause,
                               &LampFlicker::_flickerSpeed, &LampFlicker::_minBrightness>;
};
