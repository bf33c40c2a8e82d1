#include "Display/Scenery/SceneryCell.h"

#include "Display/Material.h"
#include "Display/OpenGL/GraphicsDevice.h"
#include "Display/Scenery/SceneryPiece.h"
#include "Display/Scenery/UsualSight.h"
#include "Display/View.h"

#include <algorithm>

#include <glm/matrix.hpp>

namespace {

// A copy of more than this costs more in memory and loading time than its own draw does.
constexpr std::uint32_t MostJoinedIndices = 12000 * 3;
// Drawing this much that is out of view costs less than a second draw.
constexpr std::uint32_t MostBridgedIndices = 150 * 3;

bool IsMirrored(const Matrix4& place) { return glm::determinant(glm::mat3(place)) < 0; }

// The parts of a mesh have vertices of their own, or nearly so: only the stretch that this part uses is copied.
// Returns how far its indices have moved.
std::uint32_t AppendPart(Mesh& joined, const Mesh& mesh, Mesh::Part part, const Matrix4& place) {
    const std::span indices(mesh.Indices.data() + part.FirstIndex, part.IndexCount);
    const auto [least, most] = std::ranges::minmax(indices);
    const auto shift = std::uint32_t(joined.Positions.size()) - least;
    const glm::mat3 turn(place), forNormals = glm::determinant(turn) == 0 ? turn : glm::transpose(glm::inverse(turn));
    for (auto i = least; i <= most; ++i) {
        joined.Positions.push_back(turn * mesh.Positions[i] + Vector3(place[3]));
        joined.Normals.push_back(i < mesh.Normals.size() ? forNormals * mesh.Normals[i] : Axis::Up);
        joined.Colors.push_back(i < mesh.Colors.size() ? mesh.Colors[i] : Color32{255, 255, 255, 255});
    }
    for (const auto index : indices) joined.Indices.push_back(index + shift);
    return shift;
}

// The triangles of a part that usual views may show.
std::vector<std::uint32_t> UsualIndices(const SceneryPiece::State& rest, int part) {
    const auto [first, count] = rest.Mesh->GetPart(part);
    const auto* indices = rest.Mesh->Indices.data();
    if (rest.Materials[std::size_t(part)]->State.Culling != Cull::Back) return {indices + first, indices + first + count};
    std::vector<std::uint32_t> usual;
    usual.reserve(count);
    const UsualSight sight(rest.Place);
    for (auto i = first; i < first + count; i += 3)
        if (sight.Shows(*rest.Mesh, indices + i)) usual.insert(usual.end(), indices + i, indices + i + 3);
    return usual;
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

// From west to east: views are narrow, so that those in view then follow each other.
void SceneryCell::Arrange() {
    _isArranged = true;
    std::ranges::stable_sort(_pieces, {}, [](const SceneryPiece* piece) { return piece->Rest().Box.Centre().x; });
    _sights.resize(_pieces.size());
    _box = _pieces.front()->Rest().Box;
    _batches.clear();
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const auto& rest = _pieces[i]->Rest();
        _box.Enclose(rest.Box);
        for (int part = 0; part < rest.Mesh->PartCount(); ++part) {
            const auto count = rest.Mesh->GetPart(part).IndexCount;
            if (count == 0 || !rest.Materials[std::size_t(part)]) continue;
            Batch& batch = BatchFor(*_pieces[i], part);
            const auto usual = batch.Instanced ? 0 : std::uint32_t(UsualIndices(rest, part).size());
            batch.Members.push_back({i, part, {0, count}, {0, usual}});
        }
    }

    _instances.Places.assign(1, Matrix4(1));
    _instances.Changed();
    std::uint32_t joinedIndices = 0;
    for (const Choice stretch : {&Member::All, &Member::Usual})
        for (auto& batch : _batches)
            for (auto& member : batch.Members)
                if (!batch.Instanced)
                    (member.*stretch).First = std::exchange(joinedIndices, joinedIndices + (member.*stretch).Count);
    for (auto& batch : _batches)
        for (auto& member : batch.Members) {
            if (!batch.Instanced) continue;
            member.All = member.Usual = {std::uint32_t(_instances.Places.size()), 1};
            _instances.Places.push_back(_pieces[member.Piece]->Rest().Place);
        }
}

SceneryCell::Batch& SceneryCell::BatchFor(const SceneryPiece& piece, int part) {
    const auto& rest = piece.Rest();
    const Material* material = rest.Materials[std::size_t(part)].get();
    Batch batch{material, rest.Mesh.get(), part, {}};
    if (material->State.IsSeeThrough() || IsMirrored(rest.Place)) return _batches.emplace_back(batch);

    const bool hasUvs = std::ranges::any_of(rest.Mesh->Uvs, [](const auto& uvs) { return !uvs.empty(); });
    if (!hasUvs && rest.Mesh->GetPart(part).IndexCount <= MostJoinedIndices) batch = {material, nullptr, 0, {}};
    const auto found = std::ranges::find_if(_batches, [&](const Batch& other) {
        return other.Material == material && other.Instanced == batch.Instanced && other.Part == batch.Part &&
               !IsMirrored(_pieces[other.Members.front().Piece]->Rest().Place);
    });
    return found != _batches.end() ? *found : _batches.emplace_back(batch);
}

void SceneryCell::Preload(GraphicsDevice& device) {
    if (std::exchange(_isLoaded, true)) return;
    if (!_isArranged) Arrange();
    Join();
    for (const auto& batch : _batches) device.Preload(ItemOf(batch, &Member::All, batch.Members.front(), batch.Members.back()));
    // The device has its own copy, which stays the same until the mesh is joined anew.
    const auto free = [](auto& list) { std::remove_reference_t<decltype(list)>().swap(list); };
    free(_joined.Positions);
    free(_joined.Normals);
    free(_joined.Colors);
    free(_joined.Indices);
}

void SceneryCell::Join() {
    _joined.Clear();
    std::vector<std::uint32_t> usual;
    for (const auto& batch : _batches) {
        if (batch.Instanced) continue;
        for (const auto& member : batch.Members) {
            const auto& rest = _pieces[member.Piece]->Rest();
            const auto shift = AppendPart(_joined, *rest.Mesh, rest.Mesh->GetPart(member.Part), rest.Place);
            for (const auto index : UsualIndices(rest, member.Part)) usual.push_back(index + shift);
        }
    }
    _joined.Indices.insert(_joined.Indices.end(), usual.begin(), usual.end());
}

void SceneryCell::Show(DrawList& list, const View& view, bool isUsual) {
    if (!_isArranged) Arrange();
    if (!view.Shows(_box)) return;
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        SceneryPiece& piece = *_pieces[i];
        _sights[i] = !piece.IsAtRest() ? Sight::Absent : view.Shows(piece.Rest().Box) ? Sight::InView : Sight::OutOfView;
    }
    for (const auto& batch : _batches) ShowStretches(batch, isUsual ? &Member::Usual : &Member::All, list);
}

void SceneryCell::ShowStretches(const Batch& batch, Choice stretch, DrawList& list) const {
    const auto end = [&](const Member& member) { return (member.*stretch).First + (member.*stretch).Count; };
    const Member *first = nullptr, *last = nullptr;
    for (const auto& member : batch.Members) {
        const Sight sight = _sights[member.Piece];
        if (sight == Sight::InView) {
            if (!first) first = &member;
            last = &member;
        } else if (first && (sight == Sight::Absent || batch.Instanced || end(member) - end(*last) > MostBridgedIndices)) {
            list.Add(ItemOf(batch, stretch, *std::exchange(first, nullptr), *last));
        }
    }
    if (first) list.Add(ItemOf(batch, stretch, *first, *last));
}

// Joined meshes are drawn as one instance, so that all scenery needs only one variant of each shader.
DrawItem SceneryCell::ItemOf(const Batch& batch, Choice stretch, const Member& first, const Member& last) const {
    const std::uint32_t begin = (first.*stretch).First, count = (last.*stretch).First + (last.*stretch).Count - begin;
    const std::span<const Matrix4> places = _instances.Places;
    return {.Mesh = batch.Instanced ? batch.Instanced : &_joined,
            .Material = batch.Material,
            .Part = batch.Part,
            .Range = batch.Instanced ? std::nullopt : std::optional(Mesh::Part{begin, count}),
            .SortPoint = _pieces[first.Piece]->Rest().Box.Centre(),
            .IsInView = true,
            .Instances = batch.Instanced ? places.subspan(begin, count) : places.first(1),
            .InstancesIn = &_instances};
}
