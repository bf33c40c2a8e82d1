// Random numbers. Equal seeds give equal sequences on every machine.
#pragma once
#include "Maths/Vector.h"

#include <random>

class Random {
public:
    explicit Random(std::uint64_t seed) : _source(seed) {}

    // One for all of the process, seeded anew at each start. For the main thread only.
    static Random& Shared();
    void Seed(std::uint64_t seed) { _source.seed(seed); }

    int Below(int count);              // 0 to count - 1
    int Between(int least, int most);  // both included
    float Between(float least, float most);
    float Part() { return Between(0.0f, 1.0f); }
    Vector2 InDisc();  // uniformly distributed
    Vector3 Direction();
    Quaternion Rotation();

private:
    double Fraction() { return double(_source() >> 11) * 0x1p-53; }  // below 1
    std::mt19937_64 _source;
};
