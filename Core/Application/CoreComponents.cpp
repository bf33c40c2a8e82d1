/*
 * Fills the given table of component types, first with single classes of the application and its
 * features, then with four whole groups that their own features list. A new component goes in
 * directly or through its group's function.
 */
#include "Application/CoreComponents.h"

#include "AnimSequencer/AnimSequencerComponents.h"
#include "Application/Bootstrap.h"
#include "Application/EmbeddedApplicationController.h"
#include "Application/EmbeddedApplicationLifetimeScope.h"
#include "Environment/EnvironmentPropertiesReceiver.h"
#include "FlowImage/FlowImageComponents.h"
#include "Identity/DebugLogoutButtonHandler.h"
#include "Latchery/LatcheryComponents.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Lifecycle/LoadingScreenManager.h"
#include "Scene/ComponentTypes.h"
#include "UI/InterfaceKitComponents.h"

void AddCoreComponents(ComponentTypes& types) {
    types.Add<AbstractSplashScreen>();
    types.Add<Bootstrap>();
    types.Add<DebugLogoutButtonHandler>();
    // Bootstrap looks for the base class of this one among the roots of the scene it loads, and
    // throws if it finds none.
    types.Add<EmbeddedApplicationController>();
    types.Add<EmbeddedApplicationLifetimeScope>();
    types.Add<EnvironmentPropertiesReceiver>();
    types.Add<LoadingScreen>();
    types.Add<LoadingScreenManager>();
    AddInterfaceKitComponents(types);
    AddAnimSequencerComponents(types);
    AddFlowImageComponents(types);
    AddLatcheryComponents(types);
}
