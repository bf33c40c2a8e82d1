// Base of everything that can be put on a scene object.
#pragma once
#include "Injection/Scope.h"
#include "Scene/ComponentKind.h"

#include <optional>
#include <string>

class Engine;
class SceneObject;
class Transform;

// One that needs services has a method Construct(IShop& shop, …), which the scope of its scene calls before OnCreated.
// Callbacks run in the order of the classes' ExecutionOrder, 0 if a class names none.
class Component : public Living {
public:
    virtual ~Component() = default;

    SceneObject& Object() const { return *_object; }
    Transform& GetTransform() const;
    Engine& GetEngine() const;

    const ComponentKind& Kind() const { return *_kind; }
    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    // Enabled, on an object that is active with all its parents.
    bool IsActive() const;
    // Goes at the end of the frame.
    void Destroy();
    // Cancelled when the component is destroyed.
    CancelToken Ended() const { return GetLife()->Ended; }
    // Cancelled when the component stops being active. For routines that end with it: Blink(WhileActive()).
    CancelToken WhileActive();

protected:
    virtual void OnCreated() {}   // once, when the object is active for the first time
    virtual void OnEnabled() {}   // each time that it becomes active
    virtual void OnStarted() {}   // once, before its first update
    virtual void OnDisabled() {}  // each time that it stops being active
    virtual void OnDestroyed() {}
    virtual void OnParentChanged() {}
    virtual void OnApplicationPaused(bool /*paused*/) {}
    virtual void OnSceneMessage(std::string_view /*method*/, const std::string& /*text*/) {}

private:
    friend class SceneObject;
    friend class Scenes;
    friend class SceneReader;
    template <class>
    friend class CallList;

    const ComponentKind* _kind = nullptr;
    SceneObject* _object = nullptr;
    long _turn = 0;  // when it became active, to keep those of equal order in place
    std::optional<CancelSource> _whileActive;
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _destroyed = false;
};

template <class T>
const ComponentKind& ComponentKind::Of() {
    static_assert(std::derived_from<T, Component>);
    static const ComponentKind kind{
        .Name = ShortTypeName<T>(),
        .Order =
            [] {
                if constexpr (requires { T::ExecutionOrder; }) return T::ExecutionOrder;
                return 0;
            }(),
        .AsUpdate = [](Component& component) -> IUpdate* {
            if constexpr (std::derived_from<T, IUpdate>) return static_cast<T*>(&component);
            return nullptr;
        },
        .AsLateUpdate = [](Component& component) -> ILateUpdate* {
            if constexpr (std::derived_from<T, ILateUpdate>) return static_cast<T*>(&component);
            return nullptr;
        },
        .Inject = [] -> void (*)(Component&, Scope&) {
            if constexpr (HasConstruct<T>)
                return [](Component& component, Scope& scope) { scope.Inject(static_cast<T&>(component)); };
            return nullptr;
        }(),
    };
    return kind;
}
