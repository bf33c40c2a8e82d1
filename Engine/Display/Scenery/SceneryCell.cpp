/*
 * Draws the resting pieces of one square with few draws, either from one joined mesh or as
 * instances of their own meshes. Show arranges the members into batches and fixes their ranges,
 * and Preload then builds the joined mesh to match them. Each range exists twice, for all
 * triangles and for those that usual views may show. Adding or removing a piece voids both steps,
 * as members refer to pieces by index.
 */
#include "Display/Scenery/SceneryCell.h"

#include "Display/Material.h"
#include "Display/OpenGL/GraphicsDevice.h"
#include "Display/Scenery/SceneryPiece.h"
#include "Display/View.h"

#include <algorithm>

#include <glm/matrix.hpp>

namespace {

// A copy of more than this costs more in memory and loading time than its own draw does.
constexpr std::uint32_t MostJoinedIndices = 12000 * 3;
// Drawing this much that is out of view costs less than a second draw.
constexpr std::uint32_t MostBridgedIndices = 100 * 3;
// What of a large piece is in view is found out for so many triangles at once.
constexpr std::uint32_t MemberIndices = 64 * 3;

bool IsMirrored(const Matrix4& place) { return glm::determinant(glm::mat3(place)) < 0; }

// Returns the index of the first one.
std::uint32_t AppendVertices(Mesh& joined, const Mesh& mesh, const Matrix4& place) {
    const auto first = std::uint32_t(joined.Positions.size());
    // The inverse transpose keeps normals upright on their surfaces under uneven scaling. A
    // flattened piece has no inverse, so its plain matrix has to do.
    const glm::mat3 turn(place), forNormals = glm::determinant(turn) == 0 ? turn : glm::transpose(glm::inverse(turn));
    for (std::size_t i = 0; i < mesh.Positions.size(); ++i) {
        joined.Positions.push_back(turn * mesh.Positions[i] + Vector3(place[3]));
        // Gaps are filled so that each position has a normal and a color at the same index.
        joined.Normals.push_back(i < mesh.Normals.size() ? forNormals * mesh.Normals[i] : Axis::Up);
        joined.Colors.push_back(i < mesh.Colors.size() ? mesh.Colors[i] : Color32{255, 255, 255, 255});
    }
    return first;
}

Bounds BoxAround(const SceneryPiece::State& rest, Mesh::Part triangles) {
    const auto at = [&](std::uint32_t i) { return rest.Mesh->Positions[rest.Mesh->Indices[i]]; };
    Bounds box{at(triangles.FirstIndex), at(triangles.FirstIndex)};
    for (std::uint32_t i = 0; i < triangles.IndexCount; ++i) box.Enclose(at(triangles.FirstIndex + i));
    return box.Transformed(rest.Place);
}

// Visits the three indices of each triangle that usual views may show.
template <class Visit>
void EachUsual(const UsualSight& sight, const SceneryPiece::State& rest, const Material& material, Mesh::Part triangles,
               Visit&& visit) {
    const auto toEye = sight.ToEye(rest.Place);
    const auto* indices = rest.Mesh->Indices.data() + triangles.FirstIndex;
    // Materials that don't cull back faces keep all triangles. AddMembers counts with this
    // function and Join collects with it, so both must get the same answers, or the ranges would
    // no longer fit the indices.
    for (std::uint32_t i = 0; i < triangles.IndexCount; i += 3)
        if (material.State.Culling != Cull::Back || UsualSight::Shows(toEye, *rest.Mesh, indices + i)) visit(indices + i);
}

}  // namespace

void SceneryCell::Add(SceneryPiece& piece) {
    _pieces.push_back(&piece);
    _isArranged = _isLoaded = false;
}

void SceneryCell::Remove(SceneryPiece& piece) {
    std::erase(_pieces, &piece);
    _isArranged = _isLoaded = false;
}

void SceneryCell::Arrange() {
    _isArranged = true;
    // Needs at least one piece.
    _box = _pieces.front()->Rest().Box;
    _batches.clear();
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const auto& rest = _pieces[i]->Rest();
        _box.Enclose(rest.Box);
        for (int part = 0; part < rest.Mesh->PartCount(); ++part)
            if (rest.Mesh->GetPart(part).IndexCount > 0 && rest.Materials[std::size_t(part)]) AddMembers(i, part);
    }
    // Sorted from west to east, neighbours in the list are mostly neighbours in view, which makes
    // for long stretches. This has to come before the ranges are given out, as they follow this
    // order.
    for (auto& batch : _batches)
        std::ranges::stable_sort(batch.Members, {}, [](const Member& member) { return member.Box.Centre().x; });

    // Place 0 is the identity for the joined mesh, whose vertices are in world space already. The
    // instances follow from 1 on.
    _instances.Places.assign(1, Matrix4(1));
    _instances.Changed();
    std::uint32_t joinedIndices = 0;
    // All full ranges come first, then all usual ones. Two members with 192 and 60 indices, of
    // which 90 and 30 are usual, get full ranges from 0 and 192 and usual ones from 252 and 342.
    // Join must append in the same order.
    for (const Choice stretch : {&Member::All, &Member::Usual})
        for (auto& batch : _batches)
            for (auto& member : batch.Members)
                if (!batch.Instanced)
                    (member.*stretch).First = std::exchange(joinedIndices, joinedIndices + (member.*stretch).Count);
    for (auto& batch : _batches)
        for (auto& member : batch.Members) {
            if (!batch.Instanced) continue;
            // For instances a range counts places, not indices, and a piece is drawn whole in
            // either case.
            member.All = member.Usual = {std::uint32_t(_instances.Places.size()), 1};
            _instances.Places.push_back(_pieces[member.Piece]->Rest().Place);
        }
}

void SceneryCell::AddMembers(std::size_t piece, int part) {
    const auto& rest = _pieces[piece]->Rest();
    const auto [first, count] = rest.Mesh->GetPart(part);
    Batch& batch = BatchFor(*_pieces[piece], part);
    if (batch.Instanced) {
        batch.Members.push_back({piece, {first, count}, rest.Box, {}, {}});
        return;
    }
    // A part with 450 indices gives members of 192, 192 and 66, each with its own box.
    for (std::uint32_t i = 0; i < count; i += MemberIndices) {
        const Mesh::Part triangles{first + i, std::min(MemberIndices, count - i)};
        std::uint32_t usual = 0;
        EachUsual(*_sight, rest, *batch.Material, triangles, [&](const std::uint32_t*) { usual += 3; });
        batch.Members.push_back({piece, triangles, BoxAround(rest, triangles), {0, triangles.IndexCount}, {0, usual}});
    }
}

SceneryCell::Batch& SceneryCell::BatchFor(const SceneryPiece& piece, int part) {
    const auto& rest = piece.Rest();
    const Material* material = rest.Materials[std::size_t(part)].get();
    Batch batch{material, rest.Mesh.get(), part, {}};
    // See-through pieces stay apart so that they can be sorted by distance one by one. Mirrored
    // ones have their triangles wound the other way, so they can't share a draw with the rest.
    if (material->State.IsSeeThrough() || IsMirrored(rest.Place)) return _batches.emplace_back(batch);

    const bool hasUvs = std::ranges::any_of(rest.Mesh->Uvs, [](const auto& uvs) { return !uvs.empty(); });
    // Meshes with texture coordinates remain instanced, since AppendVertices doesn't carry these
    // over. Joined batches have no mesh and part 0, so that different meshes and parts of one
    // material meet in the same batch.
    if (!hasUvs && rest.Mesh->GetPart(part).IndexCount <= MostJoinedIndices) batch = {material, nullptr, 0, {}};
    // Mirrored batches are in the list as well and must not be found. Looking at the front member
    // is possible because AddMembers gives each new batch one at once.
    const auto found = std::ranges::find_if(_batches, [&](const Batch& other) {
        return other.Material == material && other.Instanced == batch.Instanced && other.Part == batch.Part &&
               !IsMirrored(_pieces[other.Members.front().Piece]->Rest().Place);
    });
    return found != _batches.end() ? *found : _batches.emplace_back(batch);
}

void SceneryCell::Preload(GraphicsDevice& device) {
    // A cell that isn't arranged yet isn't marked as loaded, so a later call still does the work.
    if (!_isArranged || std::exchange(_isLoaded, true)) return;  // without a camera there is no need
    Join();
    for (const auto& batch : _batches) device.Preload(ItemOf(batch, &Member::All, batch.Members.front(), batch.Members.back()));
    // The device has its own copy, which stays the same until the mesh is joined anew.
    const auto free = [](auto& list) { std::remove_reference_t<decltype(list)>().swap(list); };
    // Swapping with an empty list gives the memory back, which clearing alone wouldn't.
    free(_joined.Positions);
    free(_joined.Normals);
    free(_joined.Colors);
    free(_joined.Indices);
}

void SceneryCell::Join() {
    _joined.Clear();
    std::vector<std::uint32_t> usual;
    // A piece may have members in several batches, but its vertices are appended only once, at the
    // first of them.
    std::vector<std::optional<std::uint32_t>> firstVertices(_pieces.size());
    for (const auto& batch : _batches) {
        if (batch.Instanced) continue;
        for (const auto& member : batch.Members) {
            const auto& rest = _pieces[member.Piece]->Rest();
            auto& firstVertex = firstVertices[member.Piece];
            if (!firstVertex) firstVertex = AppendVertices(_joined, *rest.Mesh, rest.Place);
            const auto [first, count] = member.Triangles;
            // Indices are moved to where the piece's vertices begin: if that is 500, index 7
            // becomes 507.
            for (auto i = first; i < first + count; ++i) _joined.Indices.push_back(*firstVertex + rest.Mesh->Indices[i]);
            EachUsual(*_sight, rest, *batch.Material, member.Triangles, [&](const std::uint32_t* corners) {
                for (int i = 0; i < 3; ++i) usual.push_back(*firstVertex + corners[i]);
            });
        }
    }
    // The usual triangles go behind all the others, where Arrange has put their ranges.
    _joined.Indices.insert(_joined.Indices.end(), usual.begin(), usual.end());
}

void SceneryCell::Show(DrawList& list, const View& view) {
    // The first view shown sets what is usual, and it stays so, since the arranged ranges depend
    // on it.
    if (!_sight) _sight = UsualSight::Of(view);
    if (!_isArranged) Arrange();
    if (!view.Shows(_box)) return;
    const Choice stretch = _sight->Covers(view) ? &Member::Usual : &Member::All;
    for (const auto& batch : _batches) ShowStretches(batch, stretch, list, view);
}

void SceneryCell::ShowStretches(const Batch& batch, Choice stretch, DrawList& list, const View& view) const {
    const auto end = [&](const Member& member) { return (member.*stretch).First + (member.*stretch).Count; };
    const Member *first = nullptr, *last = nullptr;
    for (const auto& member : batch.Members) {
        if ((member.*stretch).Count == 0) continue;
        // A piece that isn't at rest must end the stretch, or it would also be drawn at its old
        // place. One that is merely out of view may be bridged: if the last visible member ends at
        // 1000, a hidden one that ends at 1192 keeps the stretch open, and one that ends at 1384
        // closes it.
        const bool isThere = _pieces[member.Piece]->IsAtRest();
        if (isThere && view.Shows(member.Box)) {
            if (!first) first = &member;
            last = &member;
        } else if (first && (!isThere || batch.Instanced || end(member) - end(*last) > MostBridgedIndices)) {
            // The stretch ends with the last visible member, so hidden ones after it aren't drawn.
            list.Add(ItemOf(batch, stretch, *std::exchange(first, nullptr), *last));
        }
    }
    if (first) list.Add(ItemOf(batch, stretch, *first, *last));
}

// Joined meshes are drawn as one instance, so that all scenery needs only one variant of each shader.
DrawItem SceneryCell::ItemOf(const Batch& batch, Choice stretch, const Member& first, const Member& last) const {
    // This takes in whatever lies between the two members, which is why the ranges of a batch must
    // follow each other without gaps.
    const std::uint32_t begin = (first.*stretch).First, count = (last.*stretch).First + (last.*stretch).Count - begin;
    const std::span<const Matrix4> places = _instances.Places;
    return {.Mesh = batch.Instanced ? batch.Instanced : &_joined,
            .Material = batch.Material,
            .Part = batch.Part,
            .Range = batch.Instanced ? std::nullopt : std::optional(Mesh::Part{begin, count}),
            .SortPoint = first.Box.Centre(),
            .IsInView = true,
            .Instances = batch.Instanced ? places.subspan(begin, count) : places.first(1),
            .InstancesIn = &_instances};
}
