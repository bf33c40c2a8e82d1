/*
 * Registers PropLabelManager in the scope, to be had as IPropLabelManager.
 */
#include "Injection/Scope.h"
#include "Pooling/IPrefabPool.h"
#include "Props/PropLabelManager.h"
#include "Reactions/ReactionRegistry.h"

void AddPropServices(Scope& scope) { scope.Register<PropLabelManager>().As<IPropLabelManager>(); }
