#pragma once
#include "Physics/Solid.h"

class btBvhTriangleMeshShape;
class btCollisionShape;
class btTriangleMesh;

// Bullet's form of a solid.
class BulletShape {
public:
    BulletShape();
    ~BulletShape();

    // True if a new shape was made, which destroys the previous one.
    bool Set(const Solid& solid);
    btCollisionShape* Get() const { return _shape.get(); }

private:
    std::unique_ptr<btCollisionShape> Make(const SolidBox& box);
    std::unique_ptr<btCollisionShape> Make(const SolidSphere& sphere);
    std::unique_ptr<btCollisionShape> Make(const SolidCapsule& capsule);
    std::unique_ptr<btCollisionShape> Make(const SolidMesh& mesh);
    void BuildTree(const Mesh& mesh);

    Solid _solid;
    // A mesh's search tree is built once, whatever its scale becomes.
    std::unique_ptr<btTriangleMesh> _triangles;
    std::unique_ptr<btBvhTriangleMeshShape> _tree;
    std::unique_ptr<btCollisionShape> _shape;
};
