/*
 * Owns the scenes and runs the life of their objects and components on the phases of the loop:
 * start, update, late update and, at the end of the frame, destruction. Changes to an object's
 * flags or place end in Refresh, which compares the flags with what has already run and calls
 * OnDisabled, OnCreated and OnEnabled as needed. Enable also fills the update lists and queues a
 * component for OnStarted. Callbacks run within Guard and may change the tree, so Refresh and
 * destruction work on copied lists of shared pointers.
 */
#include "Scene/Scenes.h"

#include "Scene/LifetimeScope.h"
#include "Scene/SceneReader.h"

#include <algorithm>
#include <ranges>

Scenes::Scenes(Engine& engine, Loop& loop, Assets& assets, const ComponentTypes& types)
    : _engine(engine), _loop(loop), _assets(assets), _types(types) {
    // Must stay first: All skips the first scene, and that keeps this one when a load replaces the
    // others.
    _persistent = _scenes.emplace_back(MakeWithin<Scene>(*this, "Persistent"));
    _active = &NewScene("Main");
    _loop.On(Phase::Start, *this, [this] { StartComponents(); });
    _loop.On(Phase::Update, *this, [this] { UpdateComponents(); });
    _loop.On(Phase::LateUpdate, *this, [this] { LateUpdateComponents(); });
    _loop.On(Phase::EndOfFrame, *this, [this] { DestroyPending(); });
}

// From the back, so the persistent scene goes last. With it _active becomes null, and from then on
// Create and Load throw Cancelled.
void Scenes::Dispose() {
    while (!_scenes.empty()) DestroyNow(_scenes.back());
    _persistent.reset();
    _starting.clear();
}

SceneObject& Scenes::Create(std::string name, SceneObject* parent, Activation activation) {
    SceneObject& object = NewObject(std::move(name), parent, SceneFor(parent));
    object._activeSelf = activation == Activation::AtOnce;
    Refresh({&object});
    return object;
}

// A task may still run when its object or all scenes have gone. Then it makes nothing new.
Scene& Scenes::SceneFor(const SceneObject* parent) const {
    if (!_active || (parent && !parent->GetLife()->IsAlive())) throw Cancelled();
    return parent ? parent->GetScene() : *_active;
}

// The object holds itself by _self until DestroyNow lets go of it. It starts inactive, so no
// callback runs before a Refresh.
SceneObject& Scenes::NewObject(std::string name, SceneObject* parent, Scene& scene) {
    auto made = MakeWithin<SceneObject>(*this, *this, std::move(name));
    SceneObject& object = *made;
    object._self = std::move(made);
    object._parent = parent;
    object._scene = &scene;
    object.Siblings().push_back(&object);
    ++_arrangement;
    return object;
}

SceneObject& Scenes::Instantiate(const Template& from, SceneObject* parent, Activation activation) {
    SceneObject& object = NewObject("", parent, SceneFor(parent));
    try {
        SceneReader(*this).Fill(object, from);
    } catch (...) {
        // None of its components has been created yet, so this clears up without OnDestroyed.
        DestroyNow({&object});
        throw;
    }
    // After Fill, because "active" in the file sets the same flag.
    if (activation == Activation::HeldBack) object._activeSelf = false;
    Refresh({&object});
    return object;
}

Task<std::shared_ptr<Scene>> Scenes::Load(std::string name, LoadMode mode, Activation activation, CancelToken token,
                                          ScopeSetup setup) {
    // After a frame's drawing: a scene is first seen when its components have started and found their places.
    co_await NextFrame(token, Phase::EndOfFrame);
    if (!_active) throw Cancelled();
    const auto scene = _scenes.emplace_back(MakeWithin<Scene>(*this, name));
    scene->_isActivated = false;
    scene->_replacesOthers = mode == LoadMode::Single;
    try {
        SceneReader(*this).Fill(*scene, "Scenes/" + name + ".json");
    } catch (...) {
        DestroyNow(scene);
        throw;
    }
    // Before activation, in which LifetimeScope::OnCreated builds the scope and uses up its setup.
    for (const SceneObject* root : scene->Roots())
        for (LifetimeScope* scope : root->FindAllBelow<LifetimeScope>()) scope->SetUp(setup);
    if (activation == Activation::AtOnce) Activate(*scene);
    co_return scene;
}

void Scenes::Activate(Scene& scene) {
    if (std::exchange(scene._isActivated, true)) return;
    if (scene._replacesOthers) {
        // Set first, so that what the callbacks of the ending scenes create without a parent lands
        // in the new one.
        _active = &scene;
        for (const auto& other : All())
            if (other.get() != &scene) DestroyNow(other);
    }
    Refresh(scene._roots);
}

Task<> Scenes::Unload(std::shared_ptr<Scene> scene) {
    co_await AtPhase(Phase::EndOfFrame, Uncancellable);
    DestroyNow(scene);
}

Scene& Scenes::NewScene(std::string name) { return *_scenes.emplace_back(MakeWithin<Scene>(*this, std::move(name))); }

std::vector<std::shared_ptr<Scene>> Scenes::All() const {
    const auto others = _scenes | std::views::drop(1);
    return {others.begin(), others.end()};
}

std::shared_ptr<Scene> Scenes::Find(std::string_view name) const {
    const auto found = std::ranges::find(_scenes, name, &Scene::Name);
    return found == _scenes.end() ? nullptr : *found;
}

void Scenes::Move(SceneObject& root, Scene& scene) {
    if (root.Parent()) throw std::logic_error("\"" + root.Name + "\" is not a root object, it changes scenes with its parent");
    if (&root.GetScene() == &scene || root._isBeingDestroyed) return;
    std::erase(root.Siblings(), &root);
    // Between the two calls of Siblings, since a root's list is found through its _scene. The
    // Refresh below matters if only one of the scenes is activated.
    root.Each([&](SceneObject& object) { object._scene = &scene; });
    root.Siblings().push_back(&root);
    ++_arrangement;
    Refresh({&root});
}

void Scenes::Pause(bool paused) {
    for (const auto& component : ComponentsOf([](const SceneObject&) { return true; }))
        if (component->IsActive()) Guard([&] { component->OnApplicationPaused(paused); });
}

void Scenes::SendMessage(std::string_view objectName, std::string_view method, const std::string& text) {
    for (const auto& component : ComponentsOf([&](const SceneObject& object) { return object.Name == objectName; }))
        if (component->IsActive()) Guard([&] { component->OnSceneMessage(method, text); });
}

void Scenes::StartComponents() {
    // Goes in rounds, because OnStarted may make components that are queued in turn; they start in
    // the same call.
    while (!_starting.empty()) {
        for (const auto& component : InOrder(std::exchange(_starting, {}))) {
            // Disabled and enabled again before its start, a component is queued twice; the first
            // entry starts it and the second is skipped. One that is disabled now is dropped, and
            // Enable queues it again.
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

void Scenes::DestroyPending() {
    // Repeats until both are empty, as OnDestroyed may queue more.
    while (!_objectsToDestroy.empty() || !_componentsToDestroy.empty()) {
        for (const auto& pending : std::exchange(_componentsToDestroy, {}))
            if (const auto component = pending.Lock()) {
                DestroyNow(Components{component});
                std::erase(component->Object()._components, component);
            }
        for (const auto& pending : std::exchange(_objectsToDestroy, {}))
            if (const auto object = pending.Lock()) DestroyNow({object.get()});
    }
}

void Scenes::DestroyNow(std::shared_ptr<Scene> scene) {
    scene->_isActivated = false;  // what callbacks still make there never runs
    while (!scene->_roots.empty()) DestroyNow(scene->_roots);
    scene->GetLife()->End();
    std::erase(_scenes, scene);
    if (_active == scene.get()) _active = _scenes.empty() ? nullptr : _scenes.back().get();
}

// Everything below goes in one step, so that the order of callbacks holds for all of it.
void Scenes::DestroyNow(Objects tops) {
    // The tops come by value, since a caller may pass a scene's own _roots, from which the loop
    // erases.
    std::vector<std::shared_ptr<SceneObject>> objects;
    for (SceneObject* top : tops) {
        top->Each([&](SceneObject& object) {
            // Set on all before any callback, so that SetActive and SetParent do nothing on them
            // from here on.
            object._isBeingDestroyed = true;
            objects.push_back(object._self);
        });
        std::erase(top->Siblings(), top);
    }
    ++_arrangement;
    for (const auto& object : objects) object->_active = false;

    Components components;
    for (const auto& object : objects)
        components.insert(components.end(), object->_components.begin(), object->_components.end());
    DestroyNow(InOrder(std::move(components)));

    for (const auto& object : objects) {
        // Children that callbacks made during this step aren't in the list, so they go now, in a
        // step of their own.
        for (SceneObject* late : std::vector(object->_children))
            if (!late->_isBeingDestroyed) DestroyNow({late});
        // Includes components that callbacks attached meanwhile. Their object was inactive, so
        // they were never created and need no OnDestroyed.
        for (const auto& late : std::exchange(object->_components, {})) late->GetLife()->End();
        object->_children.clear();
        object->_parent = nullptr;
        object->GetLife()->Keep(object->_scene->GetLife());
        object->GetLife()->End();
        object->_self.reset();
    }
}

void Scenes::DestroyNow(const Components& components) {
    // Cleared on all first, so that a Refresh set off by a callback can't enable one of them
    // again.
    for (const auto& component : components) component->_enabled = false;
    for (const auto& component : components) Disable(*component);
    for (const auto& component : components) {
        if (std::exchange(component->_destroyed, true)) continue;
        component->GetLife()->Ended.Cancel();
        if (component->_created) Guard([&] { component->OnDestroyed(); });
        component->GetLife()->End();
    }
}

// Brings the callbacks up to date with the flags of the objects and their parents.
void Scenes::Refresh(const Objects& tops) {
    for (SceneObject* top : tops)
        top->Each([](SceneObject& object) {
            // Each visits parents first, so the parent's flag is already right. Below an inactive
            // root, a child with its own flag set still gets false.
            object._active = object._activeSelf && (object._parent ? object._parent->_active : object._scene->IsActivated());
        });
    Refresh(ComponentsBelow(tops));
}

void Scenes::Refresh(const Components& components) {
    // Three passes, so that an OnEnabled can rely on the OnCreated of the others in the list, and
    // what stops has stopped before anything new begins. IsActive is asked again in each pass, as
    // callbacks may have changed it.
    for (const auto& component : components)
        if (!component->IsActive()) Disable(*component);
    for (const auto& component : components)
        if (component->IsActive() && !component->_created) RunCreated(*component);
    for (const auto& component : components)
        if (component->IsActive()) Enable(component);
}

// Says whether the component has its services now. If not, it is disabled: it must not run without them.
bool Scenes::Inject(Component& component) {
    if (!component._kind->Inject || component.IsConstructed()) return true;
    Guard([&] {
        Scope* scope = component.Object().FindScope();
        if (!scope)
            throw std::logic_error(component.Object().Name + ": there is no scope to inject its " +
                                   std::string(component._kind->Name));
        component._kind->Inject(component, *scope);
    });
    // Guard has caught whatever went wrong, so IsConstructed is the only sign of failure.
    if (!component.IsConstructed()) component._enabled = false;
    return component.IsConstructed();
}

void Scenes::RunCreated(Component& component) {
    if (!Inject(component)) return;
    // Set before the call: a Refresh from within OnCreated doesn't repeat it, and if it throws,
    // OnDestroyed still follows later.
    component._created = true;
    Guard([&] { component.OnCreated(); });
}

void Scenes::Enable(const std::shared_ptr<Component>& component) {
    if (std::exchange(component->_running, true)) return;
    component->_activationNumber = ++_activations;
    // In the lists before OnEnabled runs, so that a component that gets disabled there is taken
    // out again by Disable.
    if (auto* callee = component->_kind->AsUpdate(*component)) _updates.Add(*component, *callee);
    if (auto* callee = component->_kind->AsLateUpdate(*component)) _lateUpdates.Add(*component, *callee);
    if (!component->_started) _starting.push_back(component);
    Guard([&] { component->OnEnabled(); });
}

void Scenes::Disable(Component& component) {
    if (!std::exchange(component._running, false)) return;
    if (component._whileActive) component._whileActive->End();
    if (component._kind->AsUpdate(component)) _updates.Remove(component);
    if (component._kind->AsLateUpdate(component)) _lateUpdates.Remove(component);
    Guard([&] { component.OnDisabled(); });
}

Scenes::Components Scenes::InOrder(Components components) {
    // Stable, so equal Orders keep the hierarchy order: of 0, -5000, 0 the second comes first,
    // then the other two as they were.
    std::ranges::stable_sort(components, {}, [](const auto& component) { return component->_kind->Order; });
    return components;
}

Scenes::Components Scenes::ComponentsBelow(const Objects& tops) {
    Components components;
    for (const SceneObject* top : tops)
        top->Each([&](const SceneObject& object) {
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

void Scenes::Guard(const std::function<void()>& call) {
    // Cancelled is the normal end of work whose owner is gone and is dropped. Everything else is
    // reported, and the caller goes on with the next component.
    try {
        call();
    } catch (const Cancelled&) {
    } catch (...) { _loop.Report(std::current_exception()); }
}
