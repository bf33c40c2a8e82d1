#include "FlowImage/Mutators/WonkyExtension.h"

#include "FlowImage/Geometry/PlaneMaths.h"

void WonkyExtension::OnPopulateMesh(MeshBuilder& builder) {
    RewriteVertices(builder, [this](CanvasVertex& vertex, Vector2 at) {
        const Vector2 left = Mix(_bottomLeftOffset, _topLeftOffset, at.y), right = Mix(_bottomRightOffset, _topRightOffset, at.y);
        vertex.Position += Vector3(Mix(left, right, at.x), 0);
    });
}
