/*
 * Registers the light with the display while enabled, and writes its values into the lighting on
 * request.
 */
#include "Display/Light.h"

#include "Runtime/Engine.h"

void Light::Shine(Lighting& lighting) const {
    const auto& transform = GetTransform();
    if (_kind == LightKind::Lamp) return lighting.Add({transform.Position(), _range, _color * _intensity});
    // There is one sun, so a later one replaces these values.
    lighting.SunDirection = transform.Forward();
    lighting.Sun = _color * _intensity;
    lighting.Sky = _sky;
    lighting.Ground = _ground;
    lighting.Haze = _haze;
}

void Light::OnEnabled() { GetEngine().Get<Display>().Add(*this); }
void Light::OnDisabled() { GetEngine().Get<Display>().Remove(*this); }
