/*
 * Adds the reading feature's component types, for the props in the world as well as for the
 * screen, to the given ComponentTypes.
 */
#include "Reading/Placement/ReadingLocatorCollection.h"
#include "Reading/ReadingDialogueBehaviour.h"
#include "Scene/ComponentTypes.h"
#include "UI/Reading/ReadingScreenController.h"
#include "UI/Reading/ReadingScreenView.h"

void AddReadingComponents(ComponentTypes& types) {
    types.Add<ReadingDialogueBehaviour>();
    types.Add<ReadingLocator>();
    types.Add<ReadingLocatorCollection>();
    types.Add<ReadingScreenController>();
    types.Add<ReadingScreenView>();
}
