#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Injection/Scope.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Npc/INpcManager.h"
#include "Npc/INpcUnlocks.h"
#include "Npc/NpcRegistry.h"
#include "Session/ISessionProgress.h"
#include "Unlocks/Arrivals/NpcUnlockPresenter.h"
#include "Unlocks/UnlockPresentationQueue.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"

void AddUnlockServices(Scope& scope, const KivoWorldSettings& settings) {
    scope.Register<UnlockPresentationQueue>(settings.UnlockTravelTransitionPrefab)
        .As<IUnlockPresentationQueue>()
        .EntryPoint()
        .Eager();
    scope.Register<NpcUnlockPresenter>().As<INpcUnlockPresenter, IUnlockPresenter>().Eager();
}
