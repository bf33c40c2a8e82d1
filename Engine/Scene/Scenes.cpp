#include "Scene/Scenes.h"

#include <algorithm>

namespace {

// Something that lives until its last holder lets go, and belongs to nobody else.
template <class T, class... Arguments>
std::shared_ptr<T> NewLife(Arguments&&... arguments) {
    auto life = Life::New();
    T& made = life->Make<T>(std::forward<Arguments>(arguments)...);
    return {std::move(life), &made};
}

}  // namespace

Scenes::Scenes(Engine& engine, Loop& loop) : _engine(engine), _loop(loop) {
    _persistent = _scenes.emplace_back(NewLife<Scene>("Persistent"));
    _active = &NewScene("Main");
}

Scenes::~Scenes() {
    for (const auto& scene : _scenes) Unload(*scene);
    DestroyDoomed();
}

SceneObject& Scenes::Create(std::string name, SceneObject* parent) {
    auto made = NewLife<SceneObject>(*this, std::move(name));
    SceneObject& object = *made;
    object._self = std::move(made);
    object._parent = parent;
    object._scene = parent ? parent->_scene : _active;
    object.Siblings().push_back(&object);
    object._active = parent ? parent->IsActive() : _active->IsActivated();
    return object;
}

Scene& Scenes::NewScene(std::string name) { return *_scenes.emplace_back(NewLife<Scene>(std::move(name))); }

std::vector<Scene*> Scenes::All() const {
    std::vector<Scene*> all;
    for (const auto& scene : _scenes)
        if (scene != _persistent) all.push_back(scene.get());
    return all;
}

Scene* Scenes::Find(std::string_view name) const {
    const auto found = std::ranges::find(_scenes, name, &Scene::Name);
    return found == _scenes.end() ? nullptr : found->get();
}

void Scenes::Move(SceneObject& root, Scene& scene) {
    if (root.Parent()) throw std::logic_error("\"" + root.Name + "\" is not a root object, it changes scenes with its parent");
    if (&root.GetScene() == &scene) return;
    std::erase(root.Siblings(), &root);
    Place(root, scene);
    root.Siblings().push_back(&root);
    Refresh(root);
}

void Scenes::Unload(Scene& scene) { _unloading.emplace_back(scene); }

void Scenes::Pause(bool paused) {
    for (const auto& component : ComponentsOf([](const SceneObject&) { return true; }))
        if (component->IsActive()) Guard([&] { component->OnApplicationPaused(paused); });
}

void Scenes::SendMessage(std::string_view objectName, std::string_view method, const std::string& text) {
    for (const auto& component : ComponentsOf([&](const SceneObject& object) { return object.Name == objectName; }))
        if (component->IsActive()) Guard([&] { component->OnSceneMessage(method, text); });
}

void Scenes::StartComponents() {
    while (!_starting.empty()) {
        for (const auto& component : InOrder(std::exchange(_starting, {}))) {
            if (component->_started || !component->_running) continue;
            component->_started = true;
            Guard([&] { component->OnStarted(); });
        }
    }
}

void Scenes::UpdateComponents() {
    StartComponents();  // of what was made since the others were started
    _updates.Run([&](IUpdate& component) { Guard([&] { component.Update(); }); });
}

void Scenes::LateUpdateComponents() {
    _lateUpdates.Run([&](ILateUpdate& component) { Guard([&] { component.LateUpdate(); }); });
}

void Scenes::DestroyDoomed() {
    while (!_doomed.empty() || !_doomedComponents.empty() || !_unloading.empty()) {
        for (const auto& doomed : std::exchange(_doomedComponents, {}))
            if (const auto component = doomed.Lock()) {
                DestroyNow({component});
                std::erase(component->Object()._components, component);
            }
        for (const auto& doomed : std::exchange(_doomed, {}))
            if (const auto object = doomed.Lock()) DestroyNow({object.get()});
        for (const auto& unloading : std::exchange(_unloading, {}))
            if (const auto scene = unloading.Lock()) {
                DestroyNow(scene->_roots);
                scene->GetLife()->End();
                std::erase(_scenes, scene);
            }
    }
}

// Everything below goes in one step, so that the order of callbacks holds for all of it.
void Scenes::DestroyNow(std::vector<SceneObject*> tops) {
    std::vector<std::shared_ptr<SceneObject>> objects;
    for (SceneObject* top : tops) {
        top->Each([&](SceneObject& object) { objects.push_back(object._self); });
        std::erase(top->Siblings(), top);
    }
    for (const auto& object : objects) object->_active = false;

    Components components;
    for (const auto& object : objects)
        components.insert(components.end(), object->_components.begin(), object->_components.end());
    DestroyNow(InOrder(std::move(components)));

    for (const auto& object : objects) {
        for (const auto& late : std::exchange(object->_components, {})) late->GetLife()->End();
        object->_children.clear();
        object->_parent = nullptr;
        object->GetLife()->End();
        object->_self.reset();
    }
}

void Scenes::DestroyNow(const Components& components) {
    for (const auto& component : components) component->_enabled = false;
    for (const auto& component : components) Leave(*component);
    for (const auto& component : components) {
        if (std::exchange(component->_destroyed, true)) continue;
        component->GetLife()->Ended.Cancel();
        if (component->_created) Guard([&] { component->OnDestroyed(); });
        component->GetLife()->End();
    }
}

// Brings the callbacks up to date with the flags of an object and its parents.
void Scenes::Refresh(SceneObject& top) {
    top.Each([](SceneObject& object) {
        const bool above = object._parent ? object._parent->_active : object._scene->IsActivated();
        object._active = above && object._activeSelf;
    });
    Refresh(ComponentsBelow(top));
}

void Scenes::Refresh(const Components& components) {
    for (const auto& component : components)
        if (!component->IsActive()) Leave(*component);
    for (const auto& component : components)
        if (component->IsActive() && !std::exchange(component->_created, true)) Guard([&] { component->OnCreated(); });
    for (const auto& component : components)
        if (component->IsActive()) Arrive(component);
}

void Scenes::Arrive(const std::shared_ptr<Component>& component) {
    if (std::exchange(component->_running, true)) return;
    component->_turn = ++_turns;
    if (auto* callee = component->_kind->AsUpdate(*component)) _updates.Add(*component, *callee);
    if (auto* callee = component->_kind->AsLateUpdate(*component)) _lateUpdates.Add(*component, *callee);
    if (!component->_started) _starting.push_back(component);
    Guard([&] { component->OnEnabled(); });
}

void Scenes::Leave(Component& component) {
    if (!std::exchange(component._running, false)) return;
    if (component._kind->AsUpdate(component)) _updates.Remove(component);
    if (component._kind->AsLateUpdate(component)) _lateUpdates.Remove(component);
    Guard([&] { component.OnDisabled(); });
}

void Scenes::Place(SceneObject& object, Scene& scene) {
    object.Each([&](SceneObject& each) { each._scene = &scene; });
}

Scenes::Components Scenes::ComponentsBelow(const SceneObject& top) const {
    Components components;
    top.Each([&](const SceneObject& object) {
        components.insert(components.end(), object._components.begin(), object._components.end());
    });
    return InOrder(std::move(components));
}

Scenes::Components Scenes::ComponentsOf(const std::function<bool(const SceneObject&)>& isWanted) const {
    Components components;
    for (const auto& scene : _scenes)
        for (const SceneObject* root : scene->Roots())
            root->Each([&](const SceneObject& object) {
                if (isWanted(object)) components.insert(components.end(), object._components.begin(), object._components.end());
            });
    return InOrder(std::move(components));
}

Scenes::Components Scenes::InOrder(Components components) {
    std::ranges::stable_sort(components, {}, [](const auto& component) { return component->_kind->Order; });
    return components;
}

void Scenes::Guard(const std::function<void()>& call) {
    try {
        call();
    } catch (...) { _loop.Unheard(std::current_exception()); }
}
