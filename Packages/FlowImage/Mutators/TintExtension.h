#pragma once
#include "FlowImage/FlowImageComponent.h"
#include "FlowImage/Mutators/TintGroup.h"

// Multiplies the mesh's colors by the tint of the nearest TintGroup here or above. Moved out of all groups, it keeps its last
// tint.
class TintExtension final : public FlowImageMutator {
public:
    TintGroup* GetTintGroupInParent() const { return Object().FindAbove<TintGroup>(); }
    void OnTintChanged(Color tint) { Change(_currentTint, tint); }

    void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) override;

protected:
    void OnEnabled() override { FollowGroup(); }
    void OnParentChanged() override { FollowGroup(); }

private:
    void FollowGroup();

    Subscription _groupChanges;
    Color _currentTint = Color::White;
    std::vector<CanvasVertex> _stream;  // kept so that a rebuild allocates nothing
};
