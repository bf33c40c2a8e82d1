/*
 * Registers the TV's image catalog, request queue and presenter in a scope, each under its
 * interface.
 */
#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Injection/Scope.h"
#include "Inventory/IInventorySpriteRegistry.h"
#include "Tv/TvImageCatalog.h"
#include "Tv/TvScreenPresenter.h"
#include "Tv/TvScreenRequest.h"

void AddTvServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<TvImageCatalog>().As<ITvImageCatalog>();
    scope.Register<TvScreenRequestQueue>().As<ITvScreenRequestQueue>();
    // The sound is passed explicitly because it comes from the settings; the other constructor
    // arguments are left to the scope.
    scope.Register<TvScreenPresenter>(TvScreenPresenter::ChannelChangeSfx{settings.ChannelChangeSfx}).As<ITvScreenPresenter>();
}
