#include "Props/LampFlicker.h"

#include "Maths/Numbers.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"

void LampFlicker::OnCreated() {
    if (_light) _lightIntensity = _light->Intensity();
    // Makes room for the override now, so that the first flicker doesn't allocate in the middle of a pan.
    Dim(1);
    Restore();
}

Task<> LampFlicker::Flicker(CancelToken token) {
    const Clocks& clocks = GetEngine().Get<Clocks>();
    while (true) {
        co_await Delay(Random::Shared().Between(_minPause, _maxPause), token);
        for (const double start = clocks.Game(); clocks.Game() - start <= _burstDuration; co_await NextFrame(token))
            Dim(BrightnessAt(float(clocks.Game() - start)));
        Restore();
    }
}

// Three waves that don't line up, so that it looks irregular.
float LampFlicker::BrightnessAt(float seconds) const {
    const float x = seconds * _flickerSpeed;
    const float wave = 0.5f * std::sin(x) + 0.3f * std::sin(2.3f * x) + 0.2f * std::sin(0.6f * x);
    return std::max(_minBrightness, Clamp01(0.5f + 0.5f * wave));
}

void LampFlicker::Dim(float brightness) {
    constexpr PropertyName intensity = "_Intensity";
    if (_light) _light->SetIntensity(brightness * _lightIntensity);
    if (!_bulbRenderer) return;
    // Of the material that the bulb has now: one that was switched off stays dark.
    const auto& material = _bulbRenderer->GetMaterial(_bulbMaterialIndex);
    if (!material) return;
    _block = _bulbRenderer->GetBlock(_bulbMaterialIndex);
    _block.SetFloat(intensity, brightness * material->GetFloat(intensity));
    _bulbRenderer->SetBlock(_bulbMaterialIndex, _block);
}

void LampFlicker::Restore() {
    if (_light) _light->SetIntensity(_lightIntensity);
    if (!_bulbRenderer) return;
    // The rest of the block may belong to a fade.
    _block = _bulbRenderer->GetBlock(_bulbMaterialIndex);
    _block.Remove("_Intensity");
    _bulbRenderer->SetBlock(_bulbMaterialIndex, _block);
}
