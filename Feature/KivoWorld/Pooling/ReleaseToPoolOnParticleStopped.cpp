/*
 * Waits for the particle system on its own object to stop, then lets go of the whole effect.
 */
#include "Pooling/ReleaseToPoolOnParticleStopped.h"

#include "Display/ParticleSystem.h"
#include "Pooling/PooledObject.h"
#include "Scene/SceneObject.h"

void ReleaseToPoolOnParticleStopped::OnCreated() {
    if (auto* particles = Object().Find<ParticleSystem>())
        particles->Stopped.Subscribe(*this, [this] { OnParticleSystemStopped(); });
}

void ReleaseToPoolOnParticleStopped::OnParticleSystemStopped() {
    if (auto* pooled = Object().FindAbove<PooledObject>()) return pooled->Release();
    // Without a pool, the topmost ancestor is destroyed and not just this object.
    SceneObject* top = &Object();
    while (top->Parent()) top = top->Parent();
    top->Destroy();
}
