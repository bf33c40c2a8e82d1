/*
 * Adds the particle-driven release component to the given component types.
 */
#include "Pooling/ReleaseToPoolOnParticleStopped.h"
#include "Scene/ComponentTypes.h"

void AddPoolingComponents(ComponentTypes& types) { types.Add<ReleaseToPoolOnParticleStopped>(); }
