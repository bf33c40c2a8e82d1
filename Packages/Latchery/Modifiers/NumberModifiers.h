// Modifiers that scale or round.
#pragma once
#include "Latchery/Modifiers/BaseFieldModifier.h"

class FieldModifierMultiplyColor final : public BaseFieldModifier {
public:
    void SetColor(Color color);
    bool SupportsType(FieldType type) const override { return type == FieldType::Color; }

private:
    FieldValue Modify(FieldValue value) override;

    Color _color = Color::White;

public:
    using Serialised = Extends<FieldModifierMultiplyColor, BaseFieldModifier, &FieldModifierMultiplyColor::_color>;
};

// An int becomes a float.
class FieldModifierMultiplyNumber final : public BaseFieldModifier {
public:
    bool SupportsType(FieldType type) const override { return type == FieldType::Int || type == FieldType::Float; }

private:
    FieldValue Modify(FieldValue value) override { return SupportsType(value.Type()) ? value.ToFloat() * _multiplier : value; }

    float _multiplier = 1;

public:
    using Serialised = Extends<FieldModifierMultiplyNumber, BaseFieldModifier, &FieldModifierMultiplyNumber::_multiplier>;
};

// A part of the number, for code or an animation to count it up. An int becomes a float; a long stays whole.
class FieldModifierProgress final : public BaseFieldModifier {
public:
    float Progress() const { return _progress; }
    void SetProgress(float progress);
    bool SupportsType(FieldType type) const override { return IsNumber(type); }

private:
    FieldValue Modify(FieldValue value) override;

    float _progress = 1;

public:
    using Serialised = Extends<FieldModifierProgress, BaseFieldModifier, &FieldModifierProgress::_progress>;
};

// A float becomes an int.
class FieldModifierRoundNumber final : public BaseFieldModifier {
public:
    enum class RoundBehaviour { Ceil, Floor, Nearest };

    bool SupportsType(FieldType type) const override { return type == FieldType::Float; }

private:
    FieldValue Modify(FieldValue value) override;

    RoundBehaviour _roundBehaviour = RoundBehaviour::Ceil;

public:
    using Serialised = Extends<FieldModifierRoundNumber, BaseFieldModifier, &FieldModifierRoundNumber::_roundBehaviour>;
};
