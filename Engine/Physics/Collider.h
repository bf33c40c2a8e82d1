#pragma once
#include "Maths/Bounds.h"
#include "Physics/Layers.h"
#include "Physics/Solid.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Base of the shapes that rays and overlap tests find. A collider follows its object, and counts only while it is active.
class Collider : public Component {
public:
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }
    // A trigger marks a space and is no obstacle. A query can leave triggers out.
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger) { _isTrigger = isTrigger; }

    Vector3 WorldCentre() const;
    Bounds WorldBounds() const;
    virtual Solid GetSolid() const = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    Vector3 WorldScale() const;  // without mirroring

    Vector3 _centre{0};

private:
    int _layer = Layers::Default;
    bool _isTrigger = false;

public:
    using Serialised = Members<Collider, &Collider::_centre, &Collider::_layer, &Collider::_isTrigger>;
};
