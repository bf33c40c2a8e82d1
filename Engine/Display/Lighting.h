#pragma once
#include "Maths/Vector.h"

#include <array>

class PropertySet;

// All light that falls on the world, as the shaders take it.
struct Lighting {
    struct Lamp {
        Vector3 Position{0};
        float Range = 10;
        Color Light;
        bool operator==(const Lamp&) const = default;
    };

    Vector3 SunDirection{0, -1, 0};  // where its light goes
    Color Sun = Color::Black;
    Color Sky{0.6f, 0.6f, 0.6f}, Ground{0.4f, 0.4f, 0.4f};  // from all sides, above and below
    float Haze = 0;                                         // how much each metre of distance adds
    std::array<Lamp, 4> Lamps;
    std::size_t LampCount = 0;
    bool operator==(const Lighting&) const = default;

    bool HasSun() const { return Sun.R + Sun.G + Sun.B > 0; }
    // Lamps beyond the maximum are ignored.
    void Add(const Lamp& lamp);
    void GiveTo(PropertySet& globals) const;
};
