/*
 * Fills an engine's registries: component types go to ComponentTypes, artboards to VectaPlayer,
 * and the interface elements to Documents, with the engine's Assets at hand. The core components
 * are added first, then each feature adds its types before its artboards.
 */
#include "Features.h"

#include "Application/CoreComponents.h"
#include "ChessComponents.h"
#include "Elements/Documents.h"
#include "KivoWorldComponents.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "UI/KivoWorldInterface.h"
#include "UpgradableChestComponents.h"
#include "Widgets/VectaPlayer.h"

void AddFeatures(Engine& engine) {
    auto& types = engine.Get<ComponentTypes>();
    auto& widgets = engine.Get<VectaPlayer>();
    AddCoreComponents(types);

    AddChessComponents(types);
    AddChessArtboards(widgets);

    AddUpgradableChestComponents(types);
    AddUpgradableChestArtboards(widgets);

    AddKivoWorldComponents(types);
    AddKivoWorldArtboards(widgets);
    AddKivoWorldInterface(engine.Get<Documents>(), engine.Get<Assets>());
}
