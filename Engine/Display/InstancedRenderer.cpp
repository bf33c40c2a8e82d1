/*
 * Turns a mesh and its instances into draw items, one for each part that has a material.
 */
#include "Display/InstancedRenderer.h"

void InstancedRenderer::Show(DrawList& list, const View&) {
    if (!_mesh || Instances.empty()) return;
    for (int slot = 0; slot < _mesh->PartCount(); ++slot) {
        auto item = ItemOf(slot);
        item.Mesh = _mesh.get();
        item.Instances = Instances;
        if (item.Material) list.Add(item);
    }
}
