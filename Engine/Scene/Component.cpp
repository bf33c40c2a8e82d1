/*
 * Answers questions about a component through its object, and passes changes of its state on to
 * the scenes.
 */
#include "Scene/Component.h"

#include "Scene/Scenes.h"

Transform& Component::GetTransform() const { return _object->GetTransform(); }

Engine& Component::GetEngine() const { return _object->GetEngine(); }

bool Component::IsActive() const { return _enabled && !_destroyed && _object->IsActive(); }

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    // Without an object the flag alone is kept.
    if (_object) _object->GetScenes().Refresh(Scenes::Components{{GetLife(), this}});
}

void Component::Destroy() { _object->GetScenes()._componentsToDestroy.emplace_back(*this); }

const Lifetime& Component::WhileActive() {
    if (!_whileActive) _whileActive.emplace(*this);
    // While the component isn't running, the lifetime is ended at once, so whatever is tied to it
    // doesn't outlast the inactive state. A later activation restarts the same one.
    if (!_running)
        _whileActive->End();
    else if (!_whileActive->IsAlive())
        _whileActive->Restart();
    return *_whileActive;
}
