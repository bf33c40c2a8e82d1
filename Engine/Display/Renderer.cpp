#include "Display/Renderer.h"

#include "Runtime/Engine.h"
#include "Scene/SceneObject.h"

#include <algorithm>

void Renderer::SetSortingOrder(int order) {
    _sortingOrder = order;
    OnLookChanged();
}

const std::shared_ptr<Material>& Renderer::GetMaterial(int slot) const {
    static const std::shared_ptr<Material> none;
    return slot < MaterialCount() ? _materials[std::size_t(slot)].Share() : none;
}

std::vector<std::shared_ptr<Material>> Renderer::Materials() const {
    std::vector<std::shared_ptr<Material>> materials;
    for (const auto& material : _materials) materials.push_back(material.Share());
    return materials;
}

void Renderer::SetMaterial(std::shared_ptr<Material> material, int slot) {
    // Slots skipped by the growth stay without a material.
    if (slot >= MaterialCount()) _materials.resize(std::size_t(slot) + 1);
    _materials[std::size_t(slot)] = std::move(material);
    OnLookChanged();
}

void Renderer::SetMaterials(const std::vector<std::shared_ptr<Material>>& materials) {
    _materials.assign(materials.begin(), materials.end());
    OnLookChanged();
}

void Renderer::SetStandIn(int slot, std::shared_ptr<Material> material) {
    if (std::size_t(slot) >= _standIns.size()) _standIns.resize(std::size_t(slot) + 1);
    _standIns[std::size_t(slot)] = std::move(material);
    if (std::ranges::all_of(_standIns, [](const auto& standIn) { return !standIn; })) _standIns.clear();
    OnLookChanged();
}

const PropertyBlock& Renderer::GetBlock(int slot) const {
    static const PropertyBlock none;
    // A negative slot becomes a huge number in the cast, and so reads as none too.
    return std::size_t(slot) < _slotBlocks.size() ? _slotBlocks[std::size_t(slot)] : none;
}

void Renderer::SetBlock(const PropertyBlock& block) {
    _block = block;
    OnLookChanged();
}

void Renderer::SetBlock(int slot, const PropertyBlock& block) {
    if (slot < 0) return;
    if (std::size_t(slot) < _slotBlocks.size()) {
        _slotBlocks[std::size_t(slot)] = block;
    } else {
        PropertyBlock copy = block;  // it may be that of another slot, which moves when the list grows
        // The list is no longer than the slot here, so this only grows it, and the copy then lands
        // exactly at the slot: with one block and slot 3, two empty ones come between.
        _slotBlocks.resize(std::size_t(slot));
        _slotBlocks.push_back(std::move(copy));
    }
    OnLookChanged();
}

bool Renderer::HasOverrides() const {
    // The blocks are looked at one by one, because emptied ones stay in the list.
    return !_block.IsEmpty() || !_standIns.empty() || !std::ranges::all_of(_slotBlocks, &PropertyBlock::IsEmpty);
}

void Renderer::SetCastsShadow(bool casts) {
    _castsShadow = casts;
    OnLookChanged();
}

Bounds Renderer::WorldBounds() const { return LocalBounds().Transformed(GetTransform().ToWorld()); }

// Doesn't rely on OnDisabled, which a subclass may override without calling its base.
void Renderer::OnEnabled() {
    auto& display = GetEngine().Get<Display>();
    display.AddToWorld(*this);
    _leaveDisplay.Watch(WhileActive(), [this, &display] { display.Remove(*this); });
}

DrawItem Renderer::ItemOf(int slot) const {
    const bool hasStandIn = std::size_t(slot) < _standIns.size() && _standIns[std::size_t(slot)];
    const auto& material = hasStandIn ? _standIns[std::size_t(slot)] : GetMaterial(slot);
    DrawItem item{.Material = material.get(), .Part = slot, .Place = GetTransform().ToWorld(), .Order = _sortingOrder};
    if (!_block.IsEmpty()) item.Overrides = &_block;
    // The item points into _slotBlocks, so it must not be used after that list has grown.
    if (const auto& block = GetBlock(slot); !block.IsEmpty()) item.SlotOverrides = &block;
    return item;
}
