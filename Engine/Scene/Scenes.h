// All scenes of an engine, and the callbacks of the components in them.
#pragma once
#include "Scene/CallList.h"
#include "Scene/Scene.h"
#include "Scene/SceneObject.h"
#include "Scene/ScopeSetup.h"
#include "Tasks/Task.h"

class Assets;
class ComponentTypes;
struct Template;

enum class LoadMode {
    Single,    // takes the place of all other scenes
    Additive,  // joins them
};
enum class Activation { AtOnce, HeldBack };

class Scenes final : public Living {
public:
    Scenes(Engine& engine, Loop& loop, Assets& assets, const ComponentTypes& types);
    void Dispose();

    Engine& GetEngine() const { return _engine; }
    Assets& GetAssets() const { return _assets; }
    const ComponentTypes& Types() const { return _types; }

    // A new object below the parent, or at the root of the active scene. Held back, it is inactive, so that its components
    // can be injected and placed before SetActive(true) runs their first callbacks.
    SceneObject& Create(std::string name, SceneObject* parent = nullptr, Activation activation = Activation::AtOnce);
    SceneObject& Instantiate(const Template& from, SceneObject* parent = nullptr, Activation activation = Activation::AtOnce);

    // Loads Assets/Scenes/<name>.json. A scene that is held back is complete, but runs no callbacks until it is activated.
    // The setup applies to each LifetimeScope in the file, whenever that is built, and to no other.
    Task<std::shared_ptr<Scene>> Load(std::string name, LoadMode mode = LoadMode::Single,
                                      Activation activation = Activation::AtOnce, CancelToken token = {}, ScopeSetup setup = {});
    void Activate(Scene& scene);
    // Destroys the scene at the end of the frame.
    Task<> Unload(std::shared_ptr<Scene> scene);

    Scene& NewScene(std::string name);
    std::vector<std::shared_ptr<Scene>> All() const;  // without the persistent one
    std::shared_ptr<Scene> Find(std::string_view name) const;
    // Where new objects go.
    Scene& Active() const { return *_active; }
    void SetActive(Scene& scene) { _active = &scene; }
    // Objects here stay whatever is loaded.
    Scene& Persistent() const { return *_persistent; }
    void Persist(SceneObject& root) {
        if (_persistent) Move(root, *_persistent);
    }
    // Only root objects change scenes by themselves; the others go with their parents.
    void Move(SceneObject& root, Scene& scene);

    void Pause(bool paused);
    void SendMessage(std::string_view objectName, std::string_view method, const std::string& text);

    // A counter that changes whenever an object is created, destroyed, or moved in the hierarchy.
    long Arrangement() const { return _arrangement; }

private:
    friend class SceneObject;
    friend class SceneReader;
    friend class Component;
    friend class LifetimeScope;
    using Objects = std::vector<SceneObject*>;
    using Components = std::vector<std::shared_ptr<Component>>;

    Scene& SceneFor(const SceneObject* parent) const;
    SceneObject& NewObject(std::string name, SceneObject* parent, Scene& scene);
    void StartComponents();
    void UpdateComponents();
    void LateUpdateComponents();
    void DestroyPending();
    void DestroyNow(Objects tops);
    void DestroyNow(const Components& components);
    void DestroyNow(std::shared_ptr<Scene> scene);

    void Refresh(const Objects& tops);
    void Refresh(const Components& components);
    bool Inject(Component& component);
    void RunCreated(Component& component);
    void Enable(const std::shared_ptr<Component>& component);
    void Disable(Component& component);
    static Components InOrder(Components components);
    static Components ComponentsBelow(const Objects& tops);
    Components ComponentsOf(const std::function<bool(const SceneObject&)>& isWanted) const;
    // A failing callback is reported, and the others go on.
    void Guard(const std::function<void()>& call);

    Engine& _engine;
    Loop& _loop;
    Assets& _assets;
    const ComponentTypes& _types;
    std::vector<std::shared_ptr<Scene>> _scenes;
    std::shared_ptr<Scene> _persistent;
    Scene* _active = nullptr;
    CallList<IUpdate> _updates;
    CallList<ILateUpdate> _lateUpdates;
    Components _starting;
    std::vector<Ref<SceneObject>> _objectsToDestroy;
    std::vector<Ref<Component>> _componentsToDestroy;
    long _activations = 0, _arrangement = 0;
    int _lastId = 0;
};
