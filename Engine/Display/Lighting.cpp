/*
 * Collects lamps up to the array's size, then hands all the light to the shaders as global
 * properties.
 */
#include "Display/Lighting.h"

#include "Display/PropertySet.h"

void Lighting::Add(const Lamp& lamp) {
    // With four lamps stored, a fifth is dropped.
    if (LampCount < Lamps.size()) Lamps[LampCount++] = lamp;
}

void Lighting::GiveTo(PropertySet& globals) const {
    globals.SetVector("_SunDirection", Vector4(Normalized(SunDirection), 0));
    globals.SetColor("_SunColor", Sun);
    globals.SetColor("_SkyColor", Sky);
    globals.SetColor("_GroundColor", Ground);
    globals.SetFloat("_Haze", Haze);
    globals.SetFloat("_LampCount", float(LampCount));
    std::vector<Vector4> places(LampCount), colors(LampCount);
    for (std::size_t i = 0; i < LampCount; ++i) {
        const auto& lamp = Lamps[i];
        // The range travels as the fourth component, so place i and colour i together describe one
        // lamp.
        places[i] = Vector4(lamp.Position, lamp.Range);
        colors[i] = {lamp.Light.R, lamp.Light.G, lamp.Light.B, 0};
    }
    globals.SetVectors("_LampPlaces", std::move(places));
    globals.SetVectors("_LampColors", std::move(colors));
}
