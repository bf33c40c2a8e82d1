#pragma once
#include "FlowImage/FlowImageComponent.h"

// Shows the image's fill amount along one axis.
class AbstractBarCore : public FlowImageCore {
public:
    enum class Directions { Horizontal, Vertical };

protected:
    int BarAxis() const { return _direction == Directions::Horizontal ? 0 : 1; }
    // Puts a marker on the bar's middle line. Its anchors must lie at the image's pivot.
    void PlaceLocator(const Ref<RectTransform>& locator, const ShapeFill& fill, float fraction) const;
    // The sliced sprite between two fractions of the bar; nothing unless the sprite has a border.
    void AddSlicedBar(MeshBuilder& builder, const ShapeFill& fill, float from, float to) const;

private:
    Directions _direction = Directions::Horizontal;

public:
    using Serialised = Members<AbstractBarCore, &AbstractBarCore::_direction>;
};
