/*
 * Registers each display component by its class. A new one needs its header and its own Add line
 * here before scene files can use it; the lines are in alphabetical order.
 */
#include "Display/DisplayComponents.h"

#include "Display/AmbientParticles.h"
#include "Display/Camera.h"
#include "Display/InstancedRenderer.h"
#include "Display/Light.h"
#include "Display/MeshRenderer.h"
#include "Display/ParticleSystem.h"
#include "Display/Scenery/Scenery.h"
#include "Display/Sky.h"
#include "Display/SpriteRenderer.h"
#include "Scene/ComponentTypes.h"

void AddDisplayComponents(ComponentTypes& types) {
    types.Add<AmbientParticles>();
    types.Add<Camera>();
    types.Add<InstancedRenderer>();
    types.Add<Light>();
    types.Add<MeshRenderer>();
    types.Add<ParticleSystem>();
    types.Add<Scenery>();
    types.Add<Sky>();
    types.Add<SpriteRenderer>();
}
