/*
 * Hands a new start value to the engine's tween.
 */
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryTweener.h"

#include "Tweens/Tweens.h"

ITweener& TweenLibraryTweener::ChangeStartValue(float startValue) {
    Tweens::SetFrom(_tween, startValue);
    return *this;
}
