/*
 * Spreads the scenery over a grid of cells, which draw the pieces at rest, while disturbed pieces
 * are drawn by their own renderers. Update must come before Show, as it drops the cells left
 * empty, and a cell needs a piece to arrange itself.
 */
#include "Display/Scenery/SceneryBatches.h"

#include "Display/MeshRenderer.h"

#include <cmath>

void SceneryBatches::Update() {
    std::erase_if(_disturbed, [](SceneryPiece* piece) {
        // The flag changes together with the list, so that it tells whether the piece is in it.
        piece->_isDisturbed = !piece->Update();
        return !piece->_isDisturbed;
    });
    if (std::exchange(_mayHaveEmptyCells, false))
        std::erase_if(_cells, [](const auto& entry) { return entry.second.Pieces().empty(); });
}

void SceneryBatches::Show(DrawList& list, const View& view) {
    for (auto& [square, cell] : _cells) cell.Show(list, view);
    for (SceneryPiece* piece : _disturbed) piece->_renderer.Show(list, view);
}

void SceneryBatches::Preload(GraphicsDevice& device) {
    for (auto& [square, cell] : _cells) cell.Preload(device);
}

void SceneryBatches::PreloadAgain() {
    for (auto& [square, cell] : _cells) cell.PreloadAgain();
}

SceneryCell& SceneryBatches::CellAt(const Vector3& place) {
    constexpr float width = 32, depth = 8;  // views are narrow and reach far to the north
    // Rounding centres the squares on multiples of their size: x = 40 gives 1.25 and so column 1,
    // which reaches from 16 to 48. A missing cell is made here.
    return _cells[{int(std::lround(place.x / width)), int(std::lround(place.z / depth))}];
}

void SceneryBatches::Remove(SceneryPiece& piece, SceneryCell& cell) {
    cell.Remove(piece);
    _mayHaveEmptyCells = true;
}

void SceneryBatches::ShadowChanged(const Bounds& box) {
    ++_shadowRevision;
    if (!_shadowChange) _shadowChange = box;
    _shadowChange->Enclose(box);
}
