/*
 * Sets the whole state each time, objects and material, so the start state and a tap take the same
 * path.
 */
#include "Props/BoopToggleBehaviour.h"

#include "Scene/SceneObject.h"

void BoopToggleBehaviour::Apply(bool stateB) {
    _isInStateB = stateB;
    for (const auto& object : _stateA)
        if (object) object->SetActive(!stateB);
    for (const auto& object : _stateB)
        if (object) object->SetActive(stateB);

    const auto& material = stateB ? _stateBMaterial : _stateAMaterial;
    // With no material for the state, or a slot out of range, the renderer keeps what it has.
    if (material && _materialTarget && _materialSlot >= 0 && _materialSlot < _materialTarget->MaterialCount())
        _materialTarget->SetMaterial(material.Share(), _materialSlot);
}
