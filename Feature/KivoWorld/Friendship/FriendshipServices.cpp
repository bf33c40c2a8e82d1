/*
 * Registers the friendship signal as a buffered one, and the manager as an entry point under its
 * interface. The two are separate functions for the scope's set-up.
 */
#include "Friendship/FriendshipManager.h"
#include "Journal/IJournalManager.h"
#include "Messaging/SignalRows.h"
#include "Npc/NpcDisplayNames.h"
#include "Npc/NpcRegistry.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

void AddFriendshipSignals(Scope& scope) { AddBufferedSignals<FriendshipListChangedSignal>(scope); }

void AddFriendshipServices(Scope& scope) { scope.Register<FriendshipManager>().As<IFriendshipManager>().EntryPoint(); }
