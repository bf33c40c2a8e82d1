/*
 * Registers the panel and the tutorial view as component types, and the hand's artboard under the
 * name GiveItemTutorial.
 */
#include "Scene/ComponentTypes.h"
#include "Widgets/GiveItemTutorialArtboard.h"
#include "Widgets/GiveItemTutorialView.h"
#include "Widgets/ScreenVectaPanel.h"
#include "Widgets/VectaPlayer.h"

void AddWidgetComponents(ComponentTypes& types) {
    types.Add<ScreenVectaPanel>();
    types.Add<GiveItemTutorialView>();
}

void AddWidgetArtboards(VectaPlayer& player) { player.Add<GiveItemTutorialArtboard>("GiveItemTutorial"); }
