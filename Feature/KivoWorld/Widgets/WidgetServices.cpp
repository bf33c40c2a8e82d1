/*
 * Registers the panel provider with the prefab from the settings, under its lending interface and
 * as an entry point.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Injection/Scope.h"
#include "Pooling/IPrefabPool.h"
#include "Widgets/ScreenVectaPanelProvider.h"

void AddWidgetServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<ScreenVectaPanelProvider>(settings.ScreenVectaPanelPrefab).As<IScreenVectaPanelProvider>().EntryPoint();
}
