/*
 * Registers the XP signals and, as entry points, the player state service and the XP manager; the
 * service is offered under both its loading and its reading interface.
 */
#include "Identity/IUserCredentialsStore.h"
#include "Messaging/SignalRows.h"
#include "Network/IKivoWorldNetwork.h"
#include "Network/WorldActionQueue.h"
#include "PlayerState/PlayerStateService.h"
#include "PlayerState/PlayerStateXpManager.h"

void AddPlayerStateSignals(Scope& scope) { AddSignals<XpChangedSignal, XpEarnedSignal>(scope); }

void AddPlayerStateServices(Scope& scope) {
    scope.Register<PlayerStateService>().As<IPlayerStateService, IPlayerStateReader>().EntryPoint();
    scope.Register<PlayerStateXpManager>().As<IXpManager>().EntryPoint();
}
