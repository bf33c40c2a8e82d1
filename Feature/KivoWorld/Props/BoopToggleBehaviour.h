#pragma once
#include "Display/Renderer.h"
#include "Interaction/IInteractionBehaviour.h"

// Each tap switches between two sets of objects and, for a part such as a bulb that has no mesh of its own, two materials.
class BoopToggleBehaviour final : public Component, public IInteractionBehaviour {
public:
    bool IsInStateB() const { return _isInStateB; }
    void OnInteract() override { Apply(!_isInStateB); }

protected:
    void OnCreated() override { Apply(_startInStateB); }

private:
    void Apply(bool stateB);

    std::vector<Ref<SceneObject>> _stateA, _stateB;
    bool _startInStateB = false;
    Ref<Renderer> _materialTarget;
    int _materialSlot = 0;
    Asset<Material> _stateAMaterial, _stateBMaterial;
    bool _isInStateB = false;

public:
    using Serialised =
        Members<BoopToggleBehaviour, &BoopToggleBehaviour::_stateA, &BoopToggleBehaviour::_stateB,
                &BoopToggleBehaviour::_startInStateB, &BoopToggleBehaviour::_materialTarget, &BoopToggleBehaviour::_materialSlot,
                &BoopToggleBehaviour::_stateAMaterial, &BoopToggleBehaviour::_stateBMaterial>;
};
