#pragma once
#include "Display/DrawItem.h"
#include "Display/InstanceBuffer.h"

class GraphicsDevice;
class SceneryPiece;
class View;

// The scenery of one square of the ground, in few draws: small meshes of one material are joined into one, and larger ones
// are drawn as instances. What is out of view or not at rest is skipped by drawing index ranges, so nothing is uploaded again.
class SceneryCell {
public:
    void Add(SceneryPiece& piece);
    void Remove(SceneryPiece& piece);
    const std::vector<SceneryPiece*>& Pieces() const { return _pieces; }

    // The view is usual if UsualSight covers it.
    void Show(DrawList& list, const View& view, bool isUsual);
    // Joins the vertices, which only a frame that is really drawn needs.
    void Preload(GraphicsDevice& device);
    void PreloadAgain() { _isLoaded = false; }

private:
    // Indices of the joined mesh, or places of instances.
    struct Stretch {
        std::uint32_t First = 0, Count = 0;
    };
    struct Member {
        std::size_t Piece;
        int Part;
        Stretch All, Usual;  // what any view shows, and a usual one
    };
    struct Batch {
        const ::Material* Material;
        const ::Mesh* Instanced;  // none if it is joined
        int Part;
        std::vector<Member> Members;
    };
    enum class Sight : char { InView, OutOfView, Absent };

    void Arrange();
    Batch& BatchFor(const SceneryPiece& piece, int part);
    void Join();
    using Choice = Stretch Member::*;
    void ShowStretches(const Batch& batch, Choice stretch, DrawList& list) const;
    DrawItem ItemOf(const Batch& batch, Choice stretch, const Member& first, const Member& last) const;

    std::vector<SceneryPiece*> _pieces;
    std::vector<Sight> _sights;  // one for each piece, of the view that is being shown
    Bounds _box;
    std::vector<Batch> _batches;
    Mesh _joined;
    InstanceBuffer _instances;  // the first matrix is the identity, for the joined mesh
    bool _isArranged = false, _isLoaded = false;
};
