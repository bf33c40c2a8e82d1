#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Makes the collider on its object tappable. The behaviours on that object answer in their order, and one that fails is
// logged and doesn't stop the next.
class InteractableObject final : public Component {
public:
    explicit InteractableObject(bool isPersistent = false) : _isPersistent(isPersistent) {}

    // What a tap at the end of this ray would reach, if anything.
    static InteractableObject* Pick(Physics& physics, const Ray& ray);

    // It stays in focus after a tap, until the next one or the end of its conversation.
    bool IsPersistent() const { return _isPersistent; }
    bool HasPressInteraction() const;
    bool HasTapPriority() const;

    // Injects those of its object's components that nobody has injected yet.
    void Initialize(Scope& scope);

    void Interact();
    bool Deinteract();  // true if a behaviour undid something
    void PressDown();
    void PressUp();
    void PressCancel();

private:
    template <class Behaviour, class Call>
    void Dispatch(std::string_view operation, Call call);

    bool _isPersistent;
    bool _isInitialized = false;

public:
    using Serialised = Members<InteractableObject, &InteractableObject::_isPersistent>;
};
