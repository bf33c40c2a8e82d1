#include "Display/MeshRenderer.h"

void MeshRenderer::Show(DrawList& list, const View&) {
    if (!_mesh) return;
    for (int slot = 0; slot < _mesh->PartCount(); ++slot) {
        auto item = ItemOf(slot);
        item.Mesh = &*_mesh;
        if (item.Material) list.Add(item);
    }
}
