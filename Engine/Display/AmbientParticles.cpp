/*
 * Builds one fixed mesh of quads, a quad for each particle, and lists it for drawing only while
 * its box is in view. The mesh isn't changed after OnCreated; the box is worked out again when the
 * transform or the look has changed.
 */
#include "Display/AmbientParticles.h"

#include "Scene/Transform.h"

#include <glm/common.hpp>

// Four vertices at each particle's starting point, which carry their corner, the particle's phase and a number of its own.
void AmbientParticles::OnCreated() {
    const Vector4 evenSteps{0.8566749f, 0.7338919f, 0.6287067f, 0.5385973f};  // a sequence that spreads without clumps
    for (int i = 0; i < _count; ++i) {
        // Each multiple keeps only its fraction: the first component gives 0.857, then 1.713
        // becomes 0.713. Subtracting 0.5 below centres the box on the object.
        const Vector4 spread = glm::fract(evenSteps * float(i + 1));
        const auto first = std::uint32_t(_mesh.Positions.size());
        _mesh.Positions.insert(_mesh.Positions.end(), 4, (Vector3(spread) - 0.5f) * _area);
        for (const Vector2& corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)})
            _mesh.Uvs[0].emplace_back(corner, float(i) / float(_count), spread.w);
        // Four vertices a particle: the second one starts at 4 and uses 4, 5, 6 and 6, 7, 4.
        _mesh.AddTriangle(first, first + 1, first + 2);
        _mesh.AddTriangle(first + 2, first + 3, first);
    }
}

Bounds AmbientParticles::LocalBounds() const {
    const auto& material = GetMaterial();
    // A drift of (3, 4, 0) has length 5 and widens the box by 6 on each side.
    const float reach = material ? Length(Vector3(material->GetVector("_Drift"))) + 1 : 0;
    return {_area * -0.5f - reach, _area * 0.5f + reach};
}

void AmbientParticles::Show(DrawList& list, const View& view) {
    // An empty revision differs from any number, so a reset also forces a new box.
    if (const unsigned revision = GetTransform().Revision(); std::exchange(_boxRevision, revision) != revision)
        _box = WorldBounds();
    if (view.Shows(_box) && GetMaterial()) list.Add(Item());
}

void AmbientParticles::Preload(GraphicsDevice& device) {
    if (GetMaterial()) device.Preload(Item());
}

DrawItem AmbientParticles::Item() const {
    auto item = ItemOf(0);
    item.Mesh = &_mesh;
    item.IsInView = true;
    return item;
}
