#pragma once
#include "Latchery/Modifiers/BaseFieldModifier.h"
#include "Tweens/Ease.h"
#include "Tweens/Tween.h"

// Lets a number run from what is shown to its new value.
class FieldModifierTweenChanges final : public BaseFieldModifier {
public:
    // While it is paused the number stands still. It then runs on, to a value that came meanwhile too.
    bool Paused() const { return _paused; }
    void Pause(bool paused);
    void StopTween() { _tween.Cancel(); }
    void SetProgress(float progress);

    bool SupportsType(FieldType type) const override { return IsNumber(type); }

protected:
    void OnEnabled() override;
    void OnDisabled() override { StopTween(); }

private:
    FieldValue Modify(FieldValue value) override;
    void StartTween();
    FieldValue OnTheWayTo(const FieldValue& value) const;

    float _duration = 1;
    Ease _ease = Ease::InOutQuad;
    bool _playOnShow = false;  // the first value runs up from 0

    Tween _tween;
    float _progress = 1;
    FieldValue _targetValue, _displayValue, _previousValue;
    bool _paused = false;

    using Self = FieldModifierTweenChanges;

public:
    using Serialised = Extends<Self, BaseFieldModifier, &Self::_duration, &Self::_ease, &Self::_playOnShow>;
};
