#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Props/BoopReactions.h"
#include "Records/Members.h"

// Sends a wave through a row of parts, each of which has a reaction of its own.
class BoopRippleBehaviour final : public Component, public IInteractionBehaviour {
public:
    void OnInteract() override {
        for (std::size_t i = 0; i < _parts.size(); ++i) PlayBoopReactions(_parts[i], _stagger * float(i));
    }

private:
    std::vector<Ref<SceneObject>> _parts;
    float _stagger = 0.08f;  // seconds from one part to the next

public:
    using Serialised = Members<BoopRippleBehaviour, &BoopRippleBehaviour::_parts, &BoopRippleBehaviour::_stagger>;
};
