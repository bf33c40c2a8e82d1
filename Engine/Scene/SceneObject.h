// A node of a scene: a name, a place among other objects, and the components that make it something.
#pragma once
#include "Scene/Component.h"
#include "Scene/Transform.h"

class Engine;
class Scene;
class Scenes;

enum class Keep { WorldPose, LocalPose };

class SceneObject final : public Living {
public:
    SceneObject(Scenes& scenes, std::string name);  // Scenes::Create makes them

    std::string Name;
    int Id() const { return _id; }
    Transform& GetTransform() { return _transform; }
    const Transform& GetTransform() const { return _transform; }
    Scene& GetScene() const { return *_scene; }
    Scenes& GetScenes() const { return _scenes; }
    Engine& GetEngine() const;

    // This object's own flag. An object is active only if all its parents are as well.
    bool IsActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active; }
    // Runs the callbacks of everything that becomes active or stops being so before it returns.
    void SetActive(bool active);

    SceneObject* Parent() const { return _parent; }
    const std::vector<SceneObject*>& Children() const { return _children; }
    void SetParent(SceneObject* parent, Keep keep = Keep::WorldPose);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsBelow(const SceneObject& other) const;
    // The first child of that name; a path "Board/Pieces" goes down.
    SceneObject* Child(std::string_view path) const;

    template <std::derived_from<Component> T, class... Arguments>
    T& Add(Arguments&&... arguments) {
        return static_cast<T&>(Attach(MakeWithin<T>(*this, std::forward<Arguments>(arguments)...), ComponentKind::Of<T>()));
    }

    // Components by their class, a base class or an interface: the first one, or nothing.
    template <class T>
    T* Find() const {
        for (const auto& component : _components)
            if (T* found = As<T>(*component)) return found;
        return nullptr;
    }
    // Here or below, in hierarchy order, inactive ones included.
    template <class T>
    T* FindBelow() const {
        if (T* found = Find<T>()) return found;
        for (const SceneObject* child : _children)
            if (T* found = child->FindBelow<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* FindAbove() const {
        if (T* found = Find<T>()) return found;
        return _parent ? _parent->FindAbove<T>() : nullptr;
    }
    template <class T>
    std::vector<T*> FindAllBelow() const {
        std::vector<T*> found;
        Each([&](const SceneObject& object) {
            for (const auto& component : object._components)
                if (T* one = As<T>(*component)) found.push_back(one);
        });
        return found;
    }
    const std::vector<std::shared_ptr<Component>>& Components() const { return _components; }

    // This object, then everything below it, in hierarchy order.
    template <class Visit>
    void Each(Visit&& visit) const {
        visit(*this);
        for (const SceneObject* child : _children) child->Each(visit);
    }
    template <class Visit>
    void Each(Visit&& visit) {
        visit(*this);
        for (SceneObject* child : _children) child->Each(visit);
    }

    // Calls Construct of the components here and below that haven't been injected. Those added later get this scope too.
    void Inject(Scope& scope);
    // The scope that injects this object's components: the nearest above, or else the scene's. Null until that is built.
    Scope* FindScope() const;

    // Calls OnSceneMessage of this object's active components.
    void SendMessage(std::string_view method, const std::string& text);

    // Destroys it and everything below it at the end of the frame.
    void Destroy();

private:
    friend class Scenes;
    friend class SceneReader;
    template <class T>
    static T* As(Component& component) {
        if constexpr (std::same_as<T, Component>)
            return &component;
        else
            return dynamic_cast<T*>(&component);
    }
    Component& Attach(std::shared_ptr<Component> component, const ComponentKind& kind);
    std::vector<SceneObject*>& Siblings() const;

    Scenes& _scenes;
    const int _id;
    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<std::shared_ptr<Component>> _components;
    Transform _transform{*this};
    Ref<Scope> _injectedBy;
    std::shared_ptr<SceneObject> _self;  // until it is destroyed
    bool _activeSelf = true, _active = false, _isBeingDestroyed = false;
};
