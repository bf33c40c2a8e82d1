#pragma once
#include "Display/Renderer.h"

// Smoke, leaves and the like that drift for ever. The material's shader moves them by the time alone, so they cost nothing
// while they are out of view; see Shaders/AmbientParticles.glsl.
class AmbientParticles final : public Renderer {
public:
    Bounds LocalBounds() const override;
    void Show(DrawList& list, const View& view) override;
    void Preload(GraphicsDevice& device) override;

protected:
    void OnCreated() override;
    void OnLookChanged() override { _boxRevision.reset(); }

private:
    DrawItem Item() const;

    int _count = 8;
    Vector3 _area{0};  // the size of the box around the object in which they begin

    Mesh _mesh;
    Bounds _box;  // in the world, as of that revision of the transform
    std::optional<unsigned> _boxRevision;

public:
    using Serialised = Extends<AmbientParticles, Renderer, &AmbientParticles::_count, &AmbientParticles::_area>;
};
