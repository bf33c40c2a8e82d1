#pragma once
#include "Assets/Asset.h"
#include "Display/Display.h"
#include "Display/Material.h"
#include "Display/Mesh.h"
#include "Records/Members.h"
#include "Scene/Component.h"

#include <vector>

// Base of the components that are seen in the world: what they look like, and their place in the common drawing order.
class Renderer : public Component, public IVisible {
public:
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order);

    // One for each part of the mesh. Others may use the same material: copy it to change it for this renderer alone.
    int MaterialCount() const { return int(_materials.size()); }
    const std::shared_ptr<Material>& GetMaterial(int slot = 0) const;
    std::vector<std::shared_ptr<Material>> Materials() const;
    void SetMaterial(std::shared_ptr<Material> material, int slot = 0);
    void SetMaterials(const std::vector<std::shared_ptr<Material>>& materials);
    // Drawn in place of the slot's material until it is set to null. That material can be changed meanwhile.
    void SetStandIn(int slot, std::shared_ptr<Material> material);

    // Values that this renderer puts in place of its materials' own; those of a slot win. Set an empty block to end that.
    const PropertyBlock& GetBlock() const { return _block; }
    const PropertyBlock& GetBlock(int slot) const;
    void SetBlock(const PropertyBlock& block);
    void SetBlock(int slot, const PropertyBlock& block);
    bool HasOverrides() const;

    // Only renderers below a Scenery cast shadows.
    bool CastsShadow() const { return _castsShadow; }
    void SetCastsShadow(bool casts);

    virtual Bounds LocalBounds() const = 0;
    Bounds WorldBounds() const;

protected:
    void OnEnabled() override;

    // One of the setters was called.
    virtual void OnLookChanged() {}

    // An item with everything but its mesh; the slot's material may be missing.
    DrawItem ItemOf(int slot) const;

private:
    std::vector<Asset<Material>> _materials;
    int _sortingOrder = 0;
    bool _castsShadow = true;
    PropertyBlock _block;
    CancelCallback _leaveDisplay;
    std::vector<PropertyBlock> _slotBlocks;  // emptied but kept, so that setting one again allocates nothing
    std::vector<std::shared_ptr<Material>> _standIns;

public:
    using Serialised = Members<Renderer, &Renderer::_materials, &Renderer::_sortingOrder, &Renderer::_castsShadow>;
};
