#pragma once
#include "Tasks/Living.h"

class InteractableObject;

// Does what a tap on the object would do.
struct ExternalInteractionRequestedSignal {
    Ref<::InteractableObject> InteractableObject;
};

// The learner has opened a list or the way out. Doors and trips that were taking them elsewhere give up.
struct MenuOpenedSignal {};
