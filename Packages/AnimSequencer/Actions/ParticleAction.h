#pragma once
#include "AnimSequencer/Sequencer/UIAnimAction.h"

// Plays the target's particle system when the sequence runs forward over the step's start. A jump in time emits nothing.
class ParticleAction final : public UIAnimAction, public ICustomActionStartAction {
public:
    static constexpr std::string_view TypeName = "Particle";

    std::shared_ptr<UIAnimAction> Clone() const override { return std::make_shared<ParticleAction>(*this); }
    void Cache(ObjectActionMap& resetMap) override { ClaimStop(resetMap); }
    void Prepare(ObjectActionMap& preparationMap) override { ClaimStop(preparationMap); }
    void Perform(float, ISequence&) override {}
    void StartAction() override;

    using Serialised = Extends<ParticleAction, UIAnimAction>;

private:
    void ClaimStop(ObjectActionMap& map) const;
};
