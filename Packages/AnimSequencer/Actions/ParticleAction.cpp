#include "AnimSequencer/Actions/ParticleAction.h"

#include "AnimSequencer/Sequencer/AnimSequencer.h"
#include "AnimSequencer/Sequencer/ObjectActionMap.h"
#include "Display/ParticleSystem.h"

namespace {

ParticleSystem* ParticlesOn(const Ref<SceneObject>& target) { return target ? target->Find<ParticleSystem>() : nullptr; }

}  // namespace

// A particle system plays whenever it is enabled, so it rests disabled until its step begins.
void ParticleAction::ClaimStop(ObjectActionMap& map) const {
    if (!Step().Target) return;
    map.Claim(*Step().Target, ParticleTag, 0, [target = Step().Target] {
        if (auto* particles = ParticlesOn(target)) particles->SetEnabled(false);
    });
}

void ParticleAction::StartAction() {
    auto* particles = ParticlesOn(Step().Target);
    if (!particles || Step().Sequencer->IsPlayingBackwards()) return;
    if (particles->IsEnabled()) return particles->Play();
    particles->SetEnabled(true);
}
