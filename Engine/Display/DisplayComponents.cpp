#include "Display/DisplayComponents.h"

#include "Display/Camera.h"
#include "Display/Light.h"
#include "Display/MeshRenderer.h"
#include "Display/ParticleSystem.h"
#include "Display/SpriteRenderer.h"
#include "Scene/ComponentTypes.h"

void AddDisplayComponents(ComponentTypes& types) {
    types.Add<Camera>();
    types.Add<Light>();
    types.Add<MeshRenderer>();
    types.Add<ParticleSystem>();
    types.Add<SpriteRenderer>();
}
