#pragma once
#include "Tasks/Living.h"

class InteractableObject;

// Does what a tap on the object would do.
struct ExternalInteractionRequestedSignal {
    Ref<::InteractableObject> InteractableObject;
};
