/*
 * Keeps the tree of objects, where an object is listed by its parent or, as a root, by its scene.
 * Changes of flags, parents or components are written first and then passed to Scenes::Refresh,
 * which runs the callbacks they cause before the call returns. Destroy only queues the object for
 * Scenes::DestroyPending.
 */
#include "Scene/SceneObject.h"

#include "Scene/LifetimeScope.h"
#include "Scene/Scenes.h"

#include <algorithm>

SceneObject::SceneObject(Scenes& scenes, std::string name) : Name(std::move(name)), _scenes(scenes), _id(++scenes._lastId) {}

Engine& SceneObject::GetEngine() const { return _scenes.GetEngine(); }

void SceneObject::SetActive(bool active) {
    if (_activeSelf == active || _isBeingDestroyed) return;
    _activeSelf = active;
    _scenes.Refresh(Scenes::Objects{this});
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
    if (parent == _parent || _isBeingDestroyed) return;
    if (parent && parent->_isBeingDestroyed) return Destroy();
    if (parent && (parent == this || parent->IsBelow(*this)))
        throw std::logic_error("\"" + Name + "\" can't go below itself, into \"" + parent->Name + "\"");

    // Taken before the parent changes, since the world pose depends on it; KeepWorldPose gets it
    // back below the new parent.
    const Matrix4 pose = _transform.ToWorld();
    const Quaternion rotation = _transform.Rotation();
    std::erase(Siblings(), this);
    _parent = parent;
    Siblings().push_back(this);
    ++_scenes._arrangement;
    if (parent) Each([&](SceneObject& object) { object._scene = parent->_scene; });
    _transform.Moved();
    if (keep == Keep::WorldPose) _transform.KeepWorldPose(pose, rotation);

    // Collected before Refresh, whose callbacks may change the tree; the shared pointers keep the
    // components until the loop below has looked at their flags.
    const auto components = Scenes::ComponentsBelow({this});
    _scenes.Refresh(Scenes::Objects{this});
    for (const auto& component : components)
        if (component->_created && !component->_destroyed) _scenes.Guard([&] { component->OnParentChanged(); });
}

int SceneObject::SiblingIndex() const { return int(std::ranges::find(Siblings(), this) - Siblings().begin()); }

void SceneObject::SetSiblingIndex(int index) {
    if (_isBeingDestroyed) return;
    auto& siblings = Siblings();
    std::erase(siblings, this);
    ++_scenes._arrangement;
    // The object is already out of the list, so the index counts the others only: among 3
    // siblings, 9 becomes 2, the end.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    // Starts at the parent, so an object isn't below itself; SetParent tests that case on its own.
    const SceneObject* above = _parent;
    while (above && above != &other) above = above->_parent;
    return above;
}

SceneObject* SceneObject::Child(std::string_view path) const {
    const auto slash = path.find('/');
    const auto found = std::ranges::find(_children, path.substr(0, slash), &SceneObject::Name);
    if (found == _children.end()) return nullptr;
    return slash == path.npos ? *found : (*found)->Child(path.substr(slash + 1));
}

void SceneObject::Inject(Scope& scope) {
    _injectedBy = scope;
    for (const auto& component : Scenes::ComponentsBelow({this}))
        if (component->_kind->Inject) component->_kind->Inject(*component, scope);
}

Scope* SceneObject::FindScope() const {
    if (const auto* own = Find<LifetimeScope>(); own && own->Container()) return own->Container();
    if (const auto scope = _injectedBy.Lock()) return scope.get();
    // An own scope that isn't built yet hides those above, so that nothing here is injected from
    // the wrong one.
    if (Find<LifetimeScope>()) return nullptr;
    return _parent ? _parent->FindScope() : _scene->_scope.Lock().get();
}

void SceneObject::SendMessage(std::string_view method, const std::string& text) {
    for (const auto& component : std::vector(_components))
        if (component->IsActive()) _scenes.Guard([&] { component->OnSceneMessage(method, text); });
}

void SceneObject::Destroy() { _scenes._objectsToDestroy.emplace_back(*this); }

Component& SceneObject::Attach(std::shared_ptr<Component> component, const ComponentKind& kind) {
    if (!GetLife()->IsAlive()) throw Cancelled();  // a task still runs on a destroyed object
    component->_object = this;
    component->_kind = &kind;
    _components.push_back(component);
    _scenes.Refresh(Scenes::Components{component});
    return *component;
}

// Depends on _parent and _scene as they are now, so a move takes the object out before it changes
// them and puts it in afterwards.
std::vector<SceneObject*>& SceneObject::Siblings() const { return _parent ? _parent->_children : _scene->_roots; }
