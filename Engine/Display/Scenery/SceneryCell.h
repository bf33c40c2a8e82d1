#pragma once
#include "Display/DrawItem.h"
#include "Display/InstanceBuffer.h"
#include "Display/Scenery/UsualSight.h"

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

    void Show(DrawList& list, const View& view);
    // Joins the vertices, which only a frame that is really drawn needs.
    void Preload(GraphicsDevice& device);
    void PreloadAgain() { _isLoaded = false; }

private:
    // Indices of the joined mesh, or places of instances.
    struct Stretch {
        std::uint32_t First = 0, Count = 0;
    };
    // An instance, or some triangles of a piece that lie near each other.
    struct Member {
        std::size_t Piece;
        Mesh::Part Triangles;  // of the piece's own mesh
        Bounds Box;            // in the world
        Stretch All, Usual;    // what any view shows, and a usual one
    };
    struct Batch {
        const ::Material* Material;
        const ::Mesh* Instanced;  // none if it is joined
        int Part;
        std::vector<Member> Members;  // from west to east: views are narrow, so that those in view follow each other
    };

    void Arrange();
    Batch& BatchFor(const SceneryPiece& piece, int part);
    void AddMembers(std::size_t piece, int part);
    void Join();
    using Choice = Stretch Member::*;
    void ShowStretches(const Batch& batch, Choice stretch, DrawList& list, const View& view) const;
    DrawItem ItemOf(const Batch& batch, Choice stretch, const Member& first, const Member& last) const;

    std::vector<SceneryPiece*> _pieces;
    Bounds _box;
    std::vector<Batch> _batches;
    Mesh _joined;
    InstanceBuffer _instances;         // the first matrix is the identity, for the joined mesh
    std::optional<UsualSight> _sight;  // of the first view that it was shown to
    bool _isArranged = false, _isLoaded = false;
};
