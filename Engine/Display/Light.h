/*
 * One component serves as sun or lamp, with its values held in serialised fields. The setters only
 * store a value; it takes effect when Shine next copies it into the lighting.
 */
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
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }

    void Shine(Lighting& lighting) const override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    LightKind _kind = LightKind::Sun;
    Color _color = Color::White;
    float _intensity = 1;
    // Used by lamps only.
    float _range = 10;
    // Handed on by a sun only, and not scaled by the intensity.
    Color _sky{0.76f, 0.73f, 0.81f}, _ground{0.84f, 0.76f, 0.75f};
    float _haze = 0;

public:
    using Serialised = Members<Light, &Light::_kind, &Light::_color, &Light::_intensity, &Light::_range, &Light::_sky,
                               &Light::_ground, &Light::_haze>;
};
