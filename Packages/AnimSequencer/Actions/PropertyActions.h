// The properties that steps can animate.
#pragma once
#include "AnimSequencer/Actions/TweenedAction.h"

// On a canvas the anchored position, elsewhere the local one.
struct PositionProperty {
    using Value = Vector3;
    static constexpr std::string_view TypeName = "Position", Tag = UIAnimAction::LocalPositionTag;
    static std::optional<Value> Get(SceneObject& target);
    static void Set(SceneObject& target, Value position);
};

// In degrees about each axis, so that a step can make several turns.
struct RotationProperty {
    using Value = Vector3;
    static constexpr std::string_view TypeName = "Rotation", Tag = UIAnimAction::LocalRotationTag;
    static std::optional<Value> Get(SceneObject& target) { return ToEuler(target.GetTransform().LocalRotation()); }
    static void Set(SceneObject& target, Value degrees) { target.GetTransform().SetLocalRotation(Euler(degrees)); }
};

struct ScaleProperty {
    using Value = Vector3;
    static constexpr std::string_view TypeName = "Scale", Tag = UIAnimAction::LocalScaleTag;
    static std::optional<Value> Get(SceneObject& target) { return target.GetTransform().LocalScale(); }
    static void Set(SceneObject& target, Value scale) { target.GetTransform().SetLocalScale(scale); }
};

// The size delta of a RectTransform.
struct SizeProperty {
    using Value = Vector2;
    static constexpr std::string_view TypeName = "Size", Tag = UIAnimAction::SizeDeltaTag;
    static std::optional<Value> Get(SceneObject& target);
    static void Set(SceneObject& target, Value size);
};

// Switches when the step's time is over: with a duration of 0 that is at once.
struct ActiveProperty {
    using Value = bool;
    static constexpr std::string_view TypeName = "Active", Tag = UIAnimAction::ActiveTag;
    static std::optional<Value> Get(SceneObject& target) { return target.IsActiveSelf(); }
    static void Set(SceneObject& target, Value isActive) { target.SetActive(isActive); }
};

// Of a graphic or a sprite.
struct ColorProperty {
    using Value = Color;
    static constexpr std::string_view TypeName = "Color", Tag = UIAnimAction::ColorTag;
    static std::optional<Value> Get(SceneObject& target);
    static void Set(SceneObject& target, Value color);
};

// Of a canvas group, or else of the color.
struct AlphaProperty {
    using Value = float;
    static constexpr std::string_view TypeName = "Alpha", Tag = UIAnimAction::AlphaTag;
    static std::optional<Value> Get(SceneObject& target);
    static void Set(SceneObject& target, Value alpha);
};

// Of an image.
struct FillAmountProperty {
    using Value = float;
    static constexpr std::string_view TypeName = "FillAmount", Tag = UIAnimAction::FillAmountTag;
    static std::optional<Value> Get(SceneObject& target);
    static void Set(SceneObject& target, Value amount);
};
