// Where an object is, as seen from its parent and in the world.
#pragma once
#include "Maths/Vector.h"

#include <vector>

class SceneObject;

// Is told when an object moves, by itself or with a parent; after that not again until somebody has read its place in the world.
struct ITransformListener {
    virtual ~ITransformListener() = default;
    virtual void OnMoved() = 0;
};

class Transform {
public:
    explicit Transform(SceneObject& object) : _object(object) {}
    Transform(const Transform&) = delete;

    SceneObject& Object() const { return _object; }

    const Vector3& LocalPosition() const { return _position; }
    const Quaternion& LocalRotation() const { return _rotation; }
    const Vector3& LocalScale() const { return _scale; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalPose(const Vector3& position, const Quaternion& rotation, const Vector3& scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    // Exact only while no parent is both turned and scaled unevenly.
    Vector3 LossyScale() const;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);

    Vector3 Right() const { return Rotation() * Axis::Right; }
    Vector3 Up() const { return Rotation() * Axis::Up; }
    Vector3 Forward() const { return Rotation() * Axis::Forward; }
    void LookAt(const Vector3& target, const Vector3& up = Axis::Up);

    const Matrix4& ToWorld() const;
    Matrix4 FromWorld() const;
    Vector3 PointToWorld(const Vector3& point) const { return ToWorld() * Vector4(point, 1); }
    Vector3 PointFromWorld(const Vector3& point) const { return FromWorld() * Vector4(point, 1); }
    Vector3 VectorToWorld(const Vector3& vector) const { return ToWorld() * Vector4(vector, 0); }
    Vector3 VectorFromWorld(const Vector3& vector) const { return FromWorld() * Vector4(vector, 0); }

    // A counter that changes whenever the object moves in the world, by itself or with a parent.
    unsigned Revision() const;
    void AddListener(ITransformListener& listener) { _listeners.push_back(&listener); }
    void RemoveListener(ITransformListener& listener);

private:
    friend class SceneObject;
    const Transform* Parent() const;
    void Moved();
    void Update() const;
    void KeepWorldPose(const Matrix4& pose, const Quaternion& rotation);

    SceneObject& _object;
    Vector3 _position{0, 0, 0};
    Quaternion _rotation = NoRotation;
    Vector3 _scale{1, 1, 1};
    std::vector<ITransformListener*> _listeners;

    // The cached world pose. When it is stale, it is stale for everything below as well.
    mutable Matrix4 _toWorld{1};
    mutable Quaternion _worldRotation = NoRotation;
    mutable unsigned _revision = 0;
    mutable bool _stale = true;
};
