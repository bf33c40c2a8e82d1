#pragma once
#include "Maths/Vector.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class Mesh;

// Gives the MeshRenderer of its object a box with rounded edges.
class RoundedCubeMeshGenerator final : public Component {
public:
    // The radius is kept within half the shortest side.
    void SetShape(const Vector3& size, float radius, int roundSegments);
    float Radius() const { return _radius; }

protected:
    void OnEnabled() override { Regenerate(); }

private:
    void Regenerate();
    void BuildPlainBox(Mesh& mesh) const;
    void BuildRoundedBox(Mesh& mesh) const;

    Vector3 _size{1, 1, 1};
    float _radius = 0.1f;
    int _roundSegments = 3;  // on each face's half of an edge

    using Self = RoundedCubeMeshGenerator;

public:
    using Serialised = Members<Self, &Self::_size, &Self::_radius, &Self::_roundSegments>;
};
