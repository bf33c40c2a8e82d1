#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Geometry/CircularBuffer.h"

#include <optional>

// A motion trail: ever fainter copies of the image at its last positions. They stay there when it stops.
class BlurExtension final : public FlowImageMutator, public IUpdate {
public:
    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;
    void Update() override;

protected:
    void OnDisabled() override;

private:
    int _history = 5;     // positions remembered
    float _alpha = 0.5f;  // of each copy, against the one before

    Vector2 _lastPosition{0, 0};
    std::optional<CircularBuffer<Vector2>> _trail;  // from the first update on
    std::vector<CanvasVertex> _source, _stream;     // kept so that a rebuild allocates nothing

public:
    using Serialised = Members<BlurExtension, &BlurExtension::_history, &BlurExtension::_alpha>;
};
