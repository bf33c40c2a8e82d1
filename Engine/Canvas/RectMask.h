// Hides what lies outside its object's rectangle, for everything below it.
#pragma once
#include "Canvas/PointerHandlers.h"
#include "Display/DrawItem.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class RectMask final : public Component, public IRaycastFilter {
public:
    float Radius() const { return _radius; }  // of the corners
    void SetRadius(float radius) { _radius = radius; }

    // For the canvas: updates the clip rectangle, intersected with that of the enclosing mask.
    void Update(const RectMask* outer);
    const Clip& GetClip() const { return _clip; }

    bool IsRaycastLocationValid(Vector2 screenPoint, const View& eventCamera) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float _radius = 0;
    Clip _clip;

public:
    using Serialised = Members<RectMask, &RectMask::_radius>;
};
