#pragma once
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Tweens/Tween.h"

// Lets its object swell and sink a little about its pivot, at the cost of a few frames a second.
class Breathing final : public Component {
protected:
    void OnEnabled() override;
    void OnDisabled() override { _breath.Cancel(); }

private:
    float _seconds = 1.4f;  // to breathe in
    float _depth = 0.02f;
    Tween _breath;

public:
    using Serialised = Members<Breathing, &Breathing::_seconds, &Breathing::_depth>;
};
