/*
 * Registers the navigation components one type at a time, each under its own class.
 */
#include "Navigation/NavigationComponents.h"

#include "Navigation/NavMeshAgent.h"
#include "Navigation/NavMeshSurface.h"
#include "Scene/ComponentTypes.h"

void AddNavigationComponents(ComponentTypes& types) {
    types.Add<NavMeshAgent>();
    types.Add<NavMeshSurface>();
    types.Add<WalkableGround>();
}
