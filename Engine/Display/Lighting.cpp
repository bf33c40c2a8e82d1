#include "Display/Lighting.h"

#include "Display/PropertySet.h"

void Lighting::GiveTo(PropertySet& globals) const {
    globals.SetVector("_SunDirection", Vector4(Normalized(SunDirection), 0));
    globals.SetColor("_SunColor", Sun);
    globals.SetColor("_SkyColor", Sky);
    globals.SetColor("_GroundColor", Ground);
    globals.SetFloat("_Haze", Haze);
    globals.SetFloat("_LampCount", float(std::min<std::size_t>(Lamps.size(), MostLamps)));
    std::vector<Vector4> places(MostLamps, Vector4(0, 0, 0, 1)), colors(MostLamps, Vector4(0));
    for (std::size_t i = 0; i < Lamps.size() && i < MostLamps; ++i) {
        const auto& lamp = Lamps[i];
        places[i] = Vector4(lamp.Position, lamp.Range);
        colors[i] = {lamp.Light.R, lamp.Light.G, lamp.Light.B, 0};
    }
    globals.SetVectors("_LampPlaces", std::move(places));
    globals.SetVectors("_LampColors", std::move(colors));
}
