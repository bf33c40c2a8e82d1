/*
 * Folds the parts of a frame into one number. Lists lead to items, and items to property sets and
 * textures, until AddBytes mixes plain bytes into the running value.
 */
#include "Display/Fingerprint.h"

#include "Display/DrawItem.h"
#include "Display/Material.h"
#include "Display/Mesh.h"
#include "Display/Texture.h"

#include <functional>

void Fingerprint::AddBytes(std::string_view bytes) {
    // The multiplication makes the order matter, so that two items that swap places give another
    // value.
    _value = (_value ^ std::hash<std::string_view>()(bytes)) * 0x9e3779b97f4a7c15;
}

void Fingerprint::Add(const DrawList& list) {
    for (const auto& item : list.Items()) Add(item);
}

void Fingerprint::Add(const DrawItem& item) {
    const auto& state = item.Material->State;
    // Identity and revision stand for the contents, so no vertices are hashed; a change to a mesh
    // shows only through its revision.
    AddValue(item.Mesh->Identity().get());
    AddValue(item.Material->GetShader().Identity().get());
    AddValue(std::array<long, 9>{item.Mesh->Revision(), item.Indices().FirstIndex, item.Indices().IndexCount, item.Order,
                                 item.Material->Order, long(state.Blending), long(state.Culling), state.DepthTest,
                                 state.DepthWrite});
    AddValue(item.Place);
    Add(*item.Material);
    for (const PropertySet* values : {item.Overrides, item.SlotOverrides})
        if (values) Add(*values);
    if (item.Texture) Add(*item.Texture);
    if (item.Clip) AddValue(*item.Clip);
    if (item.SortPoint) AddValue(*item.SortPoint);
    for (const auto& place : item.Instances) AddValue(place);
}

void Fingerprint::Add(const PropertySet& values) {
    AddValue(values.Revision());
    // Textures are added one by one, since their pixels can change while the set still holds the
    // same textures.
    values.EachTexture([this](const Texture& texture) { Add(texture); });
}

void Fingerprint::Add(const Texture& texture) {
    AddValue(texture.Identity().get());
    AddValue(texture.Revision());
    AddValue(texture.Filter);
}
