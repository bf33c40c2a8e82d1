#include "Scene/Component.h"

#include "Scene/Scenes.h"

Transform& Component::GetTransform() const { return _object->GetTransform(); }

Engine& Component::GetEngine() const { return _object->GetEngine(); }

bool Component::IsActive() const { return _enabled && !_destroyed && _object->IsActive(); }

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    if (_object) _object->GetScenes().Refresh(Scenes::Components{{GetLife(), this}});
}

void Component::Destroy() { _object->GetScenes()._doomedComponents.emplace_back(*this); }

CancelToken Component::WhileActive() {
    if (!_whileActive) {
        _whileActive.emplace();
        if (!_running) _whileActive->Cancel();
    }
    return *_whileActive;
}
