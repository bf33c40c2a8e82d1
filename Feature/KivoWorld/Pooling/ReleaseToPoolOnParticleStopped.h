#pragma once
#include "Scene/Component.h"

// Clears an effect away when the particles on its object have gone: back to its pool, or else for good.
class ReleaseToPoolOnParticleStopped final : public Component {
protected:
    void OnCreated() override;

private:
    void OnParticleSystemStopped();
};
