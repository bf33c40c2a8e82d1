// All scenes of an engine, and the callbacks of the components in them.
#pragma once
#include "Scene/CallList.h"
#include "Scene/Scene.h"
#include "Scene/SceneObject.h"

class Scenes {
public:
    Scenes(Engine& engine, Loop& loop);
    ~Scenes();
    Scenes(const Scenes&) = delete;

    Engine& GetEngine() const { return _engine; }

    // A new object below the parent, or at the root of the active scene.
    SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    Scene& NewScene(std::string name);
    Scene& Active() const { return *_active; }
    void SetActive(Scene& scene) { _active = &scene; }
    std::vector<Scene*> All() const;
    Scene* Find(std::string_view name) const;
    // Objects here stay when scenes are loaded.
    Scene& Persistent() const { return *_persistent; }
    // Only root objects change scenes by themselves; the others go with their parents.
    void Move(SceneObject& root, Scene& scene);
    // Goes at the end of the frame.
    void Unload(Scene& scene);

    void Pause(bool paused);
    void SendMessage(std::string_view objectName, std::string_view method, const std::string& text);

private:
    friend class SceneObject;
    friend class Component;
    friend class Engine;
    using Components = std::vector<std::shared_ptr<Component>>;

    void StartComponents();
    void UpdateComponents();
    void LateUpdateComponents();
    void DestroyDoomed();

    void DestroyNow(std::vector<SceneObject*> tops);
    void DestroyNow(const Components& components);
    void Refresh(SceneObject& top);
    void Refresh(const Components& components);
    void Arrive(const std::shared_ptr<Component>& component);
    void Leave(Component& component);
    void Place(SceneObject& object, Scene& scene);
    Components ComponentsBelow(const SceneObject& top) const;
    Components ComponentsOf(const std::function<bool(const SceneObject&)>& isWanted) const;
    static Components InOrder(Components components);
    // A failing callback is reported, and the others go on.
    void Guard(const std::function<void()>& call);

    Engine& _engine;
    Loop& _loop;
    std::vector<std::shared_ptr<Scene>> _scenes;
    std::shared_ptr<Scene> _persistent;
    Scene* _active = nullptr;
    CallList<IUpdate> _updates;
    CallList<ILateUpdate> _lateUpdates;
    Components _starting;
    std::vector<Ref<SceneObject>> _doomed;
    std::vector<Ref<Component>> _doomedComponents;
    std::vector<Ref<Scene>> _unloading;
    long _turns = 0;
    int _lastId = 0;
};
