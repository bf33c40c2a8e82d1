/*
 * Turns a list of items into batches and hands them to the graphics device. Draw sorts what is in
 * view, then goes through it in order, gathering neighbours that may merge and look alike into one
 * joined mesh and giving the others a batch of their own. Drawing begins once the batches are
 * complete. They point into the list and the joined mesh, so both must stay unchanged until the
 * last is drawn.
 */
#include "Display/Painter.h"

#include "Display/Material.h"

#include <algorithm>

namespace {

// Moving more vertices than this costs more than drawing the mesh on its own.
constexpr std::size_t MostJoinedVertices = 2000;

// Keeps the lists of the joined mesh equally long: what some items leave out is filled with what it stands for.
template <class T>
void Join(std::vector<T>& all, std::size_t before, std::size_t count, const std::vector<T>& added, const T& absent) {
    if (all.empty() && added.empty()) return;
    // Catches up for earlier items without this list. If 30 vertices had no colors and the next 10
    // do, 30 white ones go in first, so that the new ones start at 30.
    all.resize(before, absent);
    if (added.size() < count)
        all.resize(before + count, absent);
    else
        all.insert(all.end(), added.begin(), added.begin() + std::ptrdiff_t(count));
}

void Join(Mesh& all, const Mesh& added, Mesh::Part part, const Matrix4& place) {
    const auto before = all.Positions.size(), count = added.Positions.size();
    for (const auto& position : added.Positions) all.Positions.emplace_back(place * Vector4(position, 1));
    Join(all.Colors, before, count, added.Colors, Color32{255, 255, 255, 255});
    Join(all.Normals, before, count, added.Normals, Vector3(0));
    for (std::size_t i = 0; i < all.Uvs.size(); ++i) Join(all.Uvs[i], before, count, added.Uvs[i], Vector4(0));
    // Indices count from the start of the joined mesh: after 30 vertices, index 2 becomes 32.
    for (std::uint32_t i = 0; i < part.IndexCount; ++i)
        all.Indices.push_back(std::uint32_t(before) + added.Indices[part.FirstIndex + i]);
}

bool AreEqual(const PropertySet* a, const PropertySet* b) { return a == b || (a && b && *a == *b); }

}  // namespace

Painter::Painter(Surface& surface) : _device(surface) {
    _sorted.reserve(DrawList::UsualMost);
    _batches.reserve(DrawList::UsualMost);
}

void Painter::Draw(const DrawList& list, const GraphicsDevice::Pass& pass) {
    Sort(list, pass.Seen);
    _batches.clear();
    _joined.Clear();
    for (const auto& sorted : _sorted) AddBatch(*sorted.Item);

    _device.Begin(pass);
    for (const auto& batch : _batches) _device.Draw(batch, Globals);
}

void Painter::Sort(const DrawList& list, const View& view) {
    _sorted.clear();
    for (const auto& item : list.Items()) {
        // Items with instances skip this test, since Place alone doesn't tell where they all are.
        if (!item.IsInView && item.Instances.empty() && !view.Shows(item.Mesh->GetBounds().Transformed(item.Place))) {
            // Prepares it now, so that it needn't compile or upload in the frame where it comes
            // into view.
            if (!item.Merges) _device.Preload(item);
            continue;
        }
        const Vector3 middle =
            item.SortPoint ? *item.SortPoint : Vector3(item.Place * Vector4(item.Mesh->GetBounds().Centre(), 1));
        // The distance is measured along the view direction, not straight to the camera.
        _sorted.push_back({&item, item.Material->State.IsSeeThrough(), Dot(middle - view.Position(), view.Direction())});
    }
    std::ranges::sort(_sorted, [](const Sorted& a, const Sorted& b) {
        // Solid things come first, so that see-through ones blend over them.
        if (a.IsSeeThrough != b.IsSeeThrough) return b.IsSeeThrough;
        if (a.Item->Order != b.Item->Order) return a.Item->Order < b.Item->Order;
        const Material &first = *a.Item->Material, &second = *b.Item->Material;
        if (first.Order != second.Order) return first.Order < second.Order;
        // Puts solid items of one material side by side. See-through ones skip this, as it would
        // break their order by distance.
        if (!a.IsSeeThrough && first.Revision() != second.Revision()) return first.Revision() < second.Revision();
        // See-through items go from far to near for blending, solid ones from near to far so that
        // the depth test can reject what is hidden.
        if (a.Distance != b.Distance) return a.IsSeeThrough ? a.Distance > b.Distance : a.Distance < b.Distance;
        return a.Item < b.Item;  // as handed in
    });
}

void Painter::AddBatch(const DrawItem& item) {
    const auto part = item.Indices();
    if (part.IndexCount == 0) return;
    if (!item.Merges || item.Mesh->Positions.size() > MostJoinedVertices) {
        _batches.push_back({item.Mesh, part, &item, false});
        return;
    }
    // Starts an empty part at the end of the joined indices, which grows below. After 36 indices
    // it is {36, 0}, and an item with 6 makes it {36, 6}.
    if (!JoinsLast(item)) _batches.push_back({&_joined, {std::uint32_t(_joined.Indices.size()), 0}, &item, true});
    Join(_joined, *item.Mesh, part, item.Place);
    _batches.back().Part.IndexCount += part.IndexCount;
}

// Looks only at the last batch, because joining an earlier one would change the drawing order and
// its indices would no longer be in one piece. Clips and overrides are compared by content, so
// equal ones at different addresses still join.
bool Painter::JoinsLast(const DrawItem& item) const {
    if (_batches.empty() || !_batches.back().IsPlaced) return false;
    const auto& last = *_batches.back().Item;
    return last.Material == item.Material && last.Texture == item.Texture &&
           (last.Clip == item.Clip || (last.Clip && item.Clip && *last.Clip == *item.Clip)) &&
           AreEqual(last.Overrides, item.Overrides) && AreEqual(last.SlotOverrides, item.SlotOverrides);
}
