/*
 * Registers the loaded reaction registry and the manager, which serves as IReactionManager and as
 * an entry point.
 */
#include "Camera/ICameraController.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Injection/Scope.h"
#include "Npc/INpcManager.h"
#include "Pooling/IPrefabPool.h"
#include "Reactions/ReactionManager.h"
#include "Reactions/ReactionRegistry.h"

void AddReactionServices(Scope& scope, const KivoWorldSettings& settings) {
    // The pointer is dereferenced here, so the settings must already hold a registry.
    scope.RegisterInstance(*settings.ReactionRegistry);
    scope.Register<ReactionManager>().As<IReactionManager>().EntryPoint();
}
