/*
 * Adds the props' component types to the registry that is passed in, one call per type. A new prop
 * component needs both its include and its line in AddPropComponents; a class that is written but
 * not added stays unknown to the registry.
 */
#include "Props/PropComponents.h"

#include "Props/BoopBehaviour.h"
#include "Props/BoopHopBehaviour.h"
#include "Props/BoopLaunchRidersBehaviour.h"
#include "Props/BoopLeaf.h"
#include "Props/BoopLeafDropBehaviour.h"
#include "Props/BoopRippleBehaviour.h"
#include "Props/BoopToggleBehaviour.h"
#include "Props/BoopVocabularyBehaviour.h"
#include "Props/LampFlicker.h"
#include "Props/PlayAnimationBehaviour.h"
#include "Props/PlaySoundBehaviour.h"
#include "Props/Spinner.h"
#include "Scene/ComponentTypes.h"

void AddPropComponents(ComponentTypes& types) {
    types.Add<BoopBehaviour>();
    types.Add<BoopHopBehaviour>();
    types.Add<BoopLaunchRidersBehaviour>();
    types.Add<BoopLeaf>();
    types.Add<BoopLeafDropBehaviour>();
    types.Add<BoopRippleBehaviour>();
    types.Add<BoopToggleBehaviour>();
    types.Add<BoopVocabularyBehaviour>();
    types.Add<LampFlicker>();
    types.Add<PlayAnimationBehaviour>();
    types.Add<PlaySoundBehaviour>();
    types.Add<Spinner>();
}
