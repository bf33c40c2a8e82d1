#pragma once
#include "Props/IBoopReaction.h"
#include "Scene/SceneObject.h"

// Plays every reaction on the object, unless that is gone or inactive.
inline void PlayBoopReactions(const Ref<SceneObject>& object, float delay) {
    if (!object || !object->IsActive()) return;
    for (const auto& component : object->Components())
        if (auto* reaction = dynamic_cast<IBoopReaction*>(component.get())) reaction->Play(delay);
}
