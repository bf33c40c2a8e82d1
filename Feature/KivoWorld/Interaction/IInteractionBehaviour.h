// What the components beside an InteractableObject can do about the learner's finger.
#pragma once
#include "Physics/Physics.h"

// Answers a tap.
class IInteractionBehaviour {
public:
    virtual ~IInteractionBehaviour() = default;
    virtual void OnInteract() = 0;
    // The focus of a persistent object has ended. True if that undid something.
    virtual bool OnDeinteract() { return false; }
};

// Answers being held. A press that turns into a drag is cancelled; on a tap, OnInteract comes before OnPressUp.
class IPressInteractionBehaviour {
public:
    virtual ~IPressInteractionBehaviour() = default;
    virtual void OnPressDown() = 0;
    virtual void OnPressUp() = 0;
    virtual void OnPressCancel() = 0;
};

// Its object gets a tap even from just behind something else.
class ITapPriority {
public:
    virtual ~ITapPriority() = default;
};

// May pass its object's tap on to something else along the same ray.
class ITapRedirect {
public:
    virtual ~ITapRedirect() = default;
    virtual std::optional<RayHit> TryRedirect(const Ray& ray) = 0;
};
