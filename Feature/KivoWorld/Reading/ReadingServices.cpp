/*
 * Registers what the reading screen and the placing of props need: the request queue, the
 * presenter and the placement manager under their interfaces, and the registry as a ready
 * instance.
 */
#include "Assets/AssetLoader.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IDialogueManager.h"
#include "Injection/Scope.h"
#include "Npc/INpcManager.h"
#include "Pooling/IPrefabPool.h"
#include "Reading/Placement/ReadingPlacementManager.h"
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"

void AddReadingServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<ReadingScreenRequestQueue>().As<IReadingScreenRequestQueue>();
    scope.Register<ReadingScreenPresenter>().As<IReadingScreenPresenter>();
    // Dereferenced at once, so the settings must hold a registry by now.
    scope.RegisterInstance(*settings.ReadingRegistry);
    scope.Register<ReadingPlacementManager>().As<IReadingPlacementManager>();
}
