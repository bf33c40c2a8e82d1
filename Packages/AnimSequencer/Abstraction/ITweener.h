/*
 * Adds to the common tween controls a way to replace the start value.
 */
#pragma once
#include "AnimSequencer/Abstraction/ITween.h"

// Moves one number.
struct ITweener : virtual ITween {
    virtual ITweener& ChangeStartValue(float startValue) = 0;
};
