/*
 * Adds the dialogue and tappable-object components to the type table that the caller hands in.
 */
#include "Interaction/InteractionComponents.h"

#include "Interaction/DialogueBehaviour.h"
#include "Interaction/InteractableObject.h"
#include "Scene/ComponentTypes.h"

void AddInteractionComponents(ComponentTypes& types) {
    types.Add<DialogueBehaviour>();
    types.Add<InteractableObject>();
}
