// Base of everything that can be put on a scene object.
#pragma once
#include "Injection/Scope.h"
#include "Scene/ComponentKind.h"
#include "Tasks/Lifetime.h"

#include <optional>
#include <string>

class Engine;
class SceneObject;
class Transform;

// Derive from it, override the callbacks that you need, and add IUpdate or ILateUpdate to be called in every frame.
//
//   class Lamp final : public Component, public IUpdate {
//   public:
//       void Construct(ISubscriber<Dusk>& dusk) { _dusk = &dusk; }  // services, by type, before OnCreated
//       void Update() override;
//
//   protected:
//       void OnEnabled() override {
//           _dusk->Subscribe(WhileActive(), [this](const Dusk&) { SwitchOn(); });
//       }
//   };
//
// The nearest scope above the object, or else the scope of its scene, calls Construct.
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
    // Takes effect at the end of the frame.
    void Destroy();
    // An owner and a token that ends when the component stops being active; while it is inactive, one that has ended.
    const Lifetime& WhileActive();

    static constexpr NotDeclared Update{}, LateUpdate{};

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
    long _activationNumber = 0;            // components of equal order are called in the order in which they became active
    std::optional<Lifetime> _whileActive;  // made on first use
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _destroyed = false;
};

// True for a method that looks like a callback but would never be called. A private one hides the placeholder.
template <class T>
constexpr bool HasUpdateWithoutInterface =
    !std::derived_from<T, IUpdate> && (!requires { &T::Update; } || requires(T& component) { component.Update(); });
template <class T>
constexpr bool HasLateUpdateWithoutInterface =
    !std::derived_from<T, ILateUpdate> && (!requires { &T::LateUpdate; } || requires(T& component) { component.LateUpdate(); });

template <class T>
const ComponentKind& ComponentKind::Of() {
    static_assert(std::derived_from<T, Component>);
    static_assert(!HasUpdateWithoutInterface<T>, "a component with a method Update derives publicly from IUpdate");
    static_assert(!HasLateUpdateWithoutInterface<T>, "a component with a method LateUpdate derives publicly from ILateUpdate");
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
            if constexpr (HasConstruct<T>())
                return [](Component& component, Scope& scope) { scope.Inject(static_cast<T&>(component)); };
            return nullptr;
        }(),
    };
    return kind;
}
