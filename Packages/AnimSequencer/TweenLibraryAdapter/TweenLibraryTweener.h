/*
 * Fits a single tween to ITweener, adding the start value to what TweenLibraryTween covers.
 */
#pragma once
#include "AnimSequencer/Abstraction/ITweener.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryTween.h"

class TweenLibraryTweener final : public TweenLibraryTween<ITweener, Tween> {
public:
    using TweenLibraryTween::TweenLibraryTween;
    ITweener& ChangeStartValue(float startValue) override;
};
