/*
 * Turns a size and the object's scale into a box solid, and works out the size at creation if none
 * was given. The fitted size and centre are in the object's own space, so its scale is applied
 * later, on each request.
 */
#include "Physics/BoxCollider.h"

#include "Display/MeshRenderer.h"
#include "Scene/SceneObject.h"

// Half extents: a size of 2 at scale 3 gives 3. Where there was nothing to fit, the size counts as
// 1.
Solid BoxCollider::GetSolid() const { return SolidBox{_size.value_or(Vector3(1)) * WorldScale() * 0.5f}; }

void BoxCollider::OnCreated() {
    if (_size) return;
    std::optional<Bounds> all;
    for (const auto* renderer : Object().FindAllBelow<MeshRenderer>()) {
        // From local poses only, since the object itself may be scaled to nothing, to grow later.
        Matrix4 place(1);
        // Climbs from the renderer towards this object, putting each parent's pose in front, and
        // stops before the object's own.
        for (const SceneObject* part = &renderer->Object(); part != &Object(); part = part->Parent()) {
            const Transform& pose = part->GetTransform();
            place = Placed(pose.LocalPosition(), pose.LocalRotation(), pose.LocalScale()) * place;
        }
        const Bounds bounds = renderer->LocalBounds().Transformed(place);
        if (!all) all = bounds;
        all->Enclose(bounds);
    }
    if (!all) return;
    _centre = all->Centre();
    _size = all->Size();
}
