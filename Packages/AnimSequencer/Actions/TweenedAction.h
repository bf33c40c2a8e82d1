#pragma once
#include "AnimSequencer/Sequencer/AnimSequencerStep.h"
#include "AnimSequencer/Sequencer/ObjectActionMap.h"
#include "Maths/Numbers.h"
#include "Tweens/Ease.h"

#include <optional>

// An action that follows its step's eased progress, with the step's delay and loops.
class TweenedAction : public UIAnimAction {
public:
    ::Ease Ease = ::Ease::Linear;
    ::Curve Curve;  // if it has keys, over the times 0 to 1, it takes the place of the ease

    void Perform(float time, ISequence& sequence) override;

    using Serialised = Extends<TweenedAction, UIAnimAction, &TweenedAction::Ease, &TweenedAction::Curve>;

protected:
    // 0 at the start and 1 at the end. Eases that overshoot and incremental loops leave that range.
    virtual void Apply(float eased) = 0;

private:
    float EasedAt(float progress) const;
};

// Leads one property of the step's target from one value to another. Both are authored, so any jump in time gives the same pose.
// A Property names its Value, Tag and TypeName, and how to Get and Set it; Get gives nothing for a target that lacks it.
template <class Property>
class PropertyAction final : public TweenedAction {
public:
    using Value = Property::Value;
    static constexpr std::string_view TypeName = Property::TypeName;

    Value From{}, To{};

    std::shared_ptr<UIAnimAction> Clone() const override { return std::make_shared<PropertyAction>(*this); }
    void Cache(ObjectActionMap& resetMap) override {
        if (const auto original = Current()) Claim(resetMap, 0, *original);
    }
    void Prepare(ObjectActionMap& preparationMap) override {
        if (Current()) Claim(preparationMap, Step().Time + Step().Delay, From);
    }

    using Serialised = Extends<PropertyAction, TweenedAction, &PropertyAction::From, &PropertyAction::To>;

private:
    std::optional<Value> Current() const { return Step().Target ? Property::Get(*Step().Target) : std::nullopt; }
    void Claim(ObjectActionMap& map, float time, Value value) const {
        map.Claim(*Step().Target, Property::Tag, time, [target = Step().Target, value] {
            if (target) Property::Set(*target, value);
        });
    }
    void Apply(float eased) override {
        if (Step().Target) Property::Set(*Step().Target, ValueAt(eased));
    }
    Value ValueAt(float eased) const {
        if constexpr (std::same_as<Value, bool>)
            return eased >= 1 ? To : From;
        else
            return eased == 1 ? To : Mix(From, To, eased);
    }
};
