/*
 * Registers the request queue and the screen presenter with a scope, each under its interface.
 */
#include "Audio/ISfxManager.h"
#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Injection/Scope.h"

void AddBulletinServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<BulletinScreenRequestQueue>().As<IBulletinScreenRequestQueue>();
    // The page sound comes from the settings, so it is handed over here by name, unlike the
    // presenter's other arguments.
    scope.Register<BulletinScreenPresenter>(Named<"pageChangeSfx", Asset<SfxAsset>>{settings.PageChangeSfx})
        .As<IBulletinScreenPresenter>();
}
