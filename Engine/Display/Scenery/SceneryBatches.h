#pragma once
#include "Display/Scenery/SceneryCell.h"
#include "Display/Scenery/SceneryPiece.h"

#include <map>

// All that is marked as Scenery, by squares of the ground. A frame's work depends on what is in view and what is disturbed.
class SceneryBatches {
public:
    // Once a frame, before it is shown.
    void Update();
    void Show(DrawList& list, const View& view);
    void Preload(GraphicsDevice& device);
    // What was uploaded is gone.
    void PreloadAgain();

    // Changes whenever a shadow caster is added or removed.
    long ShadowRevision() const { return _shadowRevision; }
    // The bounds of the casters that were added or removed since the last call.
    std::optional<Bounds> TakeShadowChange() { return std::exchange(_shadowChange, std::nullopt); }
    template <class Visit>
    void EachCaster(Visit&& visit) const {
        for (const auto& [square, cell] : _cells)
            for (const SceneryPiece* piece : cell.Pieces())
                if (piece->ThrowsShadow()) visit(*piece);
    }

private:
    friend class SceneryPiece;
    SceneryCell& CellAt(const Vector3& place);
    void Remove(SceneryPiece& piece, SceneryCell& cell);
    void ShadowChanged(const Bounds& box);

    std::map<std::pair<int, int>, SceneryCell> _cells;
    std::vector<SceneryPiece*> _disturbed;
    std::optional<Bounds> _shadowChange;
    long _shadowRevision = 0;
    bool _mayHaveEmptyCells = false;
};
