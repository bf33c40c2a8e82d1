/*
 * Makes the package known to the program in two ways. Viewers, modifiers and one provider are
 * added to a table of component types, while the providers of facts about the application, its
 * quality level and the device are registered in a scope. Viewers don't get these from the scope
 * themselves: a factory registered beside them is handed to FieldViewer as soon as the scope is
 * built.
 */
#include "Latchery/LatcheryComponents.h"

#include "Display/Display.h"
#include "Latchery/Modifiers/FieldModifierTweenChanges.h"
#include "Latchery/Modifiers/NumberModifiers.h"
#include "Latchery/Modifiers/TimeModifiers.h"
#include "Latchery/Providers/ApplicationFieldProvider.h"
#include "Latchery/Providers/BasicValueFieldProvider.h"
#include "Latchery/Providers/QualitySettingsFieldProvider.h"
#include "Latchery/Providers/SystemInfoFieldProvider.h"
#include "Latchery/Viewers/FieldLabel.h"
#include "Latchery/Viewers/FieldMultiToggle.h"
#include "Latchery/Viewers/SpriteViewers.h"
#include "Latchery/Viewers/ValueViewers.h"
#include "Runtime/QualityLevels.h"
#include "Scene/ComponentTypes.h"

// A new viewer or modifier needs its own line here before scene files can name it.
void AddLatcheryComponents(ComponentTypes& types) {
    types.Add<BasicValueFieldProvider>();

    types.Add<FieldGraphicColor>();
    types.Add<FieldImageFill>();
    types.Add<FieldImageSprite>();
    types.Add<FieldInteractable>();
    types.Add<FieldLabel>();
    types.Add<FieldMultiToggle>();
    types.Add<FieldRawImage>();
    types.Add<FieldSlider>();
    types.Add<FieldSpriteRenderer>();
    types.Add<FieldToggle>();

    types.Add<FieldModifierCountdown>();
    types.Add<FieldModifierDateTimeFormatter>();
    types.Add<FieldModifierMultiplyColor>();
    types.Add<FieldModifierMultiplyNumber>();
    types.Add<FieldModifierProgress>();
    types.Add<FieldModifierRoundNumber>();
    types.Add<FieldModifierTimeSpan>();
    types.Add<FieldModifierTweenChanges>();
}

void AddInjectedFieldProviders(Scope& scope, const ApplicationFacts& facts) {
    scope.Register<DicontaInjectedFieldProviderFactory>();
    scope.Register<ApplicationFieldProvider>(facts);
    scope.Register<QualitySettingsFieldProvider>();
    scope.Register<SystemInfoFieldProvider>();
    // The factory is fetched from the finished scope, hence the callback. It captures nothing and
    // works on the scope it is given, so it doesn't depend on locals of this call.
    scope.OnBuilt(
        [](Scope& built) { FieldViewer::AddInjectedFieldProviderFactory(built.Get<DicontaInjectedFieldProviderFactory>()); });
}
