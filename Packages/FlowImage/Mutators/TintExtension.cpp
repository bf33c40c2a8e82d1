/*
 * Follows the nearest group's tint and multiplies it into the mesh.
 */
#include "FlowImage/Mutators/TintExtension.h"

void TintExtension::FollowGroup() {
    // Comes before the lookup, so that leaving all groups also ends the old subscription.
    _groupChanges.Dispose();
    TintGroup* group = GetTintGroupInParent();
    if (!group) return;
    _groupChanges = group->OnTintChanged.Subscribe(WhileActive(), [this](Color tint) { OnTintChanged(tint); });
    // Takes the present tint without waiting for a change.
    OnTintChanged(group->Tint());
}

void TintExtension::OnPopulateMesh(MeshBuilder& builder, const ShapeFill&) {
    builder.ExportTriangles(_stream);
    for (CanvasVertex& vertex : _stream) vertex.Color = ToColor32(ToColor(vertex.Color) * _currentTint);
    builder.ImportTriangles(_stream);
}
