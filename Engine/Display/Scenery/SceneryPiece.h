#pragma once
#include "Display/Mesh.h"
#include "Scene/Transform.h"

class Material;
class MeshRenderer;
class SceneryBatches;
class SceneryCell;

// A renderer as part of the scenery. It remembers the state that the renderer rests in, which its cell and the shadow map
// are made from. While the renderer differs from that, the cell leaves it out and it is drawn by itself.
class SceneryPiece final : public ITransformListener {
public:
    struct State {
        Matrix4 Place{1};
        Bounds Box;  // in the world
        std::shared_ptr<const ::Mesh> Mesh;
        long MeshRevision = 0;
        std::vector<std::shared_ptr<const Material>> Materials;  // one for each part of the mesh; may be missing
    };

    SceneryPiece(MeshRenderer& renderer, SceneryBatches& scenery);
    // Takes it out of the scenery for good.
    void Dispose();

    // The renderer was shown, hidden, moved or changed.
    void Disturb();
    void OnMoved() override;

    const State& Rest() const { return _rest; }
    bool IsAtRest() const { return _isAtRest; }
    bool ThrowsShadow() const { return _throwsShadow; }
    bool PartThrowsShadow(int part) const;

private:
    friend class SceneryBatches;

    // Called once a frame while it differs from its resting state. True when it needs no more calls.
    bool Update();
    bool HasRestShape() const;
    bool HasRestMaterials() const;
    void Settle();
    void SetThrowsShadow(bool throws);

    MeshRenderer& _renderer;
    SceneryBatches& _scenery;
    State _rest;
    SceneryCell* _cell = nullptr;
    int _calmFrames = 0;
    bool _isDisturbed = false, _isAtRest = false, _throwsShadow = false;
};
