#pragma once
#include "Display/Display.h"
#include "Display/Lighting.h"
#include "Records/Members.h"
#include "Scene/Component.h"

enum class LightKind { Sun, Lamp };

// The sun shines along the object's forward direction and brings the sky's light; a lamp shines around the object.
class Light final : public Component, public ILight {
public:
    float Intensity() const { return _intensity; }
    void SetIntensity(float intensity) { _intensity = intensity; }
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }

    void Shine(Lighting& lighting) const override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    LightKind _kind = LightKind::Sun;
    Colour _colour = Colour::White;
    float _intensity = 1;
    float _range = 10;
    Colour _sky{0.62f, 0.68f, 0.8f}, _ground{0.45f, 0.42f, 0.4f};

public:
    using Serialised =
        Members<Light, &Light::_kind, &Light::_colour, &Light::_intensity, &Light::_range, &Light::_sky, &Light::_ground>;
};
