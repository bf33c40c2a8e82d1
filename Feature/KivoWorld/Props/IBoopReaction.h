#pragma once

// A prop's motion, which its neighbours can set off as well as a tap.
class IBoopReaction {
public:
    virtual ~IBoopReaction() = default;
    virtual void Play(float delay = 0) = 0;
};
