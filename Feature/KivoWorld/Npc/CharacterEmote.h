#pragma once

// The feelings and gestures that every character can show.
enum class CharacterEmote {
    Happy,
    VeryHappy,
    Disappointed,
    VeryDisappointed,
    Celebrate,
    Excited,
    Sad,
    Boop,
    Nod,
    ShakeNo,
    Questioning,
    HandsUp,
    PointRight,
    PointLeft,
    PointUpRight,
    PointUpLeft,
    Wave,
};
