#pragma once
#include "Animation/Animator.h"
#include "Interaction/IInteractionBehaviour.h"
#include "Scene/SceneObject.h"

// Answers a tap by firing a trigger of the animator on its object.
class PlayAnimationBehaviour final : public Component, public IInteractionBehaviour {
public:
    void OnInteract() override { _animator->SetTrigger(_interactTrigger); }

protected:
    void OnCreated() override { _animator = Object().Find<Animator>(); }

private:
    std::string _interactTrigger = "Interact";
    Ref<Animator> _animator;

public:
    using Serialised = Members<PlayAnimationBehaviour, &PlayAnimationBehaviour::_interactTrigger>;
};
