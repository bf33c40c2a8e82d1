/*
 * Draws the artboards of the widgets below it into cells of one shared texture and shows them all
 * with one mesh. Refresh measures the widgets, compares them with the cells of the last time,
 * finds places for new ones and marks as stale what has to be drawn. The texture's Complete
 * callback then draws the stale cells, and OnPopulateMesh makes a quad for each. Pointer events go
 * the other way, from the screen to the uppermost widget and into its artboard's units.
 */
#include "Widgets/VectaPanel.h"

#include "Canvas/Canvas.h"
#include "Canvas/MeshBuilder.h"
#include "Display/Texture.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"
#include "Tasks/Guarded.h"
#include "Widgets/VectaPlayer.h"
#include "Widgets/VectaWidget.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int LargestCell = 2048;
constexpr int Gap = 2;  // between cells, so that smoothing doesn't mix them
// Marks a cell without a place; real corners are never negative.
constexpr glm::ivec2 NoCorner{-1};

// Steps of cells, so that a picture that grows a little needs no new place.
int RoundedUp(float pixels) { return std::clamp(ToWhole(std::ceil(pixels / 32)), 1, LargestCell / 32) * 32; }

}  // namespace

void VectaPanel::OnEnabled() {
    Graphic::OnEnabled();
    GetEngine().Get<VectaPlayer>().Join(*this);
}
void VectaPanel::OnDisabled() {
    GetEngine().Get<VectaPlayer>().Leave(*this);
    Graphic::OnDisabled();
    _cells.clear();
    _measured.clear();
    _slots.clear();
    // Also takes the callback off the old texture. The next free place needs no reset, since
    // without a texture FindPlaces fails and Grow sets it.
    SetTexture(nullptr);
}

// A widget belongs to the nearest panel above it, so nested panels keep their own. The order of
// the visits is the order of the cells, and so of the quads.
template <class Visit>
void VectaPanel::EachWidget(Visit&& visit) const {
    Object().Each([&](const SceneObject& object) {
        auto* widget = object.IsActive() ? object.Find<VectaWidget>() : nullptr;
        if (widget && widget->IsActive() && widget->Artboard() && object.FindAbove<VectaPanel>() == this) visit(*widget);
    });
}

// How many pixels of the screen one unit of the panel covers. In the world it projects the panel's
// origin and the end of its x axis: if they are 2 pixels apart, the result is 3.
float VectaPanel::PixelsSeen() const {
    const Canvas* canvas = Object().FindAbove<Canvas>();  // which may not show it yet
    if (!canvas || canvas->Mode() != CanvasMode::World) return canvas ? canvas->ScaleFactor() : 1;
    const Camera* camera = canvas->GetCamera() ? canvas->GetCamera() : Camera::Main(GetEngine());
    if (!camera) return 1;
    const View view = camera->GetView();
    const Matrix4& place = GetTransform().ToWorld();
    // Pictures in the world lie between the screen's pixels, and stay sharp only if they are finer.
    return 1.5f * Distance(Vector2(view.WorldToScreen(place[3])), Vector2(view.WorldToScreen(place[3] + place[0])));
}

VectaPanel::Cell VectaPanel::Measure(VectaWidget& widget, float pixelsPerUnit) const {
    const VectaArtboard& artboard = *widget.Artboard();
    Cell cell;
    cell.Widget = &widget;
    cell.Corner = NoCorner;
    cell.Artboard = widget.Artboard();
    cell.Revision = artboard.Revision();
    // On its own object it stays exactly in place while that moves, and needs no new mesh.
    if (&widget.Object() != &Object()) cell.Place = GetTransform().FromWorld() * widget.GetTransform().ToWorld();
    const Rect area = artboard.DrawnArea();
    // The upper corner is held at or above the lower one, so an area outside the artboard becomes
    // empty instead of negative.
    const Vector2 min = glm::clamp(area.Min(), Vector2(0), artboard.Size()), max = glm::clamp(area.Max(), min, artboard.Size());
    cell.Drawn = Rect::Between(min, max);
    // If 50 of 100 units are drawn, the widget is 200 wide and a unit has 1.5 pixels, this gives
    // 150, which is rounded up to 160. An empty area still gets 32, and beyond 2048 the picture is
    // stretched.
    const Vector2 size = cell.Drawn.Size() / artboard.Size() * widget.ArtboardRect().Size() * pixelsPerUnit;
    cell.Size = {RoundedUp(size.x), RoundedUp(size.y)};
    return cell;
}

void VectaPanel::Refresh() {
    // A member, so that its memory is used again; at the end it changes places with the current
    // cells.
    std::vector<Cell>& cells = _measured;
    cells.clear();
    const float pixelsPerUnit = _pixelsPerUnit > 0 ? _pixelsPerUnit : PixelsSeen();
    EachWidget([&](VectaWidget& widget) { cells.push_back(Measure(widget, pixelsPerUnit)); });
    // With another size an artboard counts as a new cell, because its old place doesn't fit.
    const auto isSame = [](const Cell& a, const Cell& b) { return a.Artboard == b.Artboard && a.Size == b.Size; };
    const auto known = [&](std::size_t i) {  // most are where they were
        if (i < _cells.size() && isSame(_cells[i], cells[i])) return _cells.begin() + std::ptrdiff_t(i);
        return std::ranges::find_if(_cells, [&](const Cell& old) { return isSame(old, cells[i]); });
    };
    const auto before = _texture;
    // Corners are taken over before FindPlaces runs, which regards every slot without a cell as
    // free.
    for (std::size_t i = 0; i < cells.size(); ++i)
        if (const auto old = known(i); old != _cells.end()) cells[i].Corner = old->Corner;
    if (!FindPlaces(cells)) Grow(cells);

    bool hasMoved = cells.size() != _cells.size() || _texture != before;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const auto old = known(i);
        // A new texture has none of the old pixels, so everything in it has to be drawn again.
        const bool isNew = old == _cells.end() || _texture != before;
        const bool hasChanged = isNew || cells[i].Revision != old->Revision;
        // A change that hasn't been drawn yet stays marked. The old cell is only looked at if
        // there is one, as a new cell counts as changed.
        cells[i].IsStale = hasChanged || old->IsStale;
        if (hasChanged) {
            _texture->AreaChanged({cells[i].Corner.x, cells[i].Corner.y, cells[i].Size.x, cells[i].Size.y});
            ++_changedWidgets;
        }
        // Compared with the cell at the same index, not the one found, so a new order of widgets
        // also makes a new mesh. The index is valid, because a different count has already set
        // hasMoved.
        hasMoved = hasMoved || isNew || cells[i].Artboard != _cells[i].Artboard || cells[i].Place != old->Place ||
                   cells[i].Drawn != old->Drawn;
    }
    _cells.swap(_measured);
    // If only the contents of cells have changed, the mesh stays as it is.
    if (hasMoved) SetVerticesDirty();
}

// Slots never move or change their size; a free one goes to the next cell of exactly that size.
// Otherwise a new slot is added to the current row. On false some cells may have places already,
// which Grow discards.
bool VectaPanel::FindPlaces(std::vector<Cell>& cells) {
    for (Slot& slot : _slots)
        slot.IsTaken = std::ranges::any_of(cells, [&](const Cell& cell) { return cell.Corner == slot.Corner; });
    for (Cell& cell : cells) {
        if (cell.Corner != NoCorner) continue;
        auto slot = std::ranges::find_if(_slots, [&](const Slot& one) { return !one.IsTaken && one.Size == cell.Size; });
        if (slot == _slots.end()) {
            if (!_texture) return false;
            // In a texture 256 wide, cells of 96 start at 0 and 98. A third would end at 292, so
            // it opens a new row at height 98.
            if (_next.x + cell.Size.x > _texture->Width()) {
                _next = {0, _next.y + _rowHeight + Gap};
                _rowHeight = 0;
            }
            // The width is asked again, as a cell may be wider than even an empty row.
            if (_next.x + cell.Size.x > _texture->Width() || _next.y + cell.Size.y > _texture->Height()) return false;
            slot = _slots.insert(_slots.end(), {_next, cell.Size});
            _next.x += cell.Size.x + Gap;
            _rowHeight = std::max(_rowHeight, cell.Size.y);
        }
        slot->IsTaken = true;
        cell.Corner = slot->Corner;
    }
    return true;
}

// Everything moves into a new texture, about square, with some room for what comes next.
void VectaPanel::Grow(std::vector<Cell>& cells) {
    float area = 0;
    int side = 64;
    for (const Cell& cell : cells) {
        area += float(cell.Size.x + Gap) * float(cell.Size.y + Gap);
        // Even the largest cell fits with its gap, so the loop below comes to an end.
        side = std::max(side, std::max(cell.Size.x, cell.Size.y) + Gap);
    }
    // Ten cells of 96 by 96 cover 96040 with their gaps, which gives a side of 353. Only nine fit
    // there, so the next try has 441.
    side = std::max(side, int(std::sqrt(area * 1.3f)));
    do {
        SetTexture(std::make_shared<Texture>(Picture(side, side)));
        _slots.clear();
        _next = {0, 0};
        _rowHeight = 0;
        // FindPlaces passes over cells that have a corner, and these belong to the old texture.
        for (Cell& cell : cells) cell.Corner = NoCorner;
        side += side / 4;
    } while (!FindPlaces(cells));
    SetMaterialDirty();
}

// The old texture may live on in a material.
void VectaPanel::SetTexture(std::shared_ptr<Texture> texture) {
    // The callback holds this panel, so a texture that it gives up must not call it any more.
    if (_texture) _texture->Complete = nullptr;
    _texture = std::move(texture);
    if (_texture) _texture->Complete = [this] { DrawStaleCells(); };
}

void VectaPanel::DrawStaleCells() {
    for (Cell& cell : _cells) {
        const VectaArtboard& artboard = *cell.Artboard;
        // The mark is cleared before drawing, so a drawing that throws isn't repeated until the
        // cell is marked again.
        if (std::exchange(cell.IsStale, false)) Guarded([&] { Draw(cell); }, "The drawing of", typeid(artboard));
    }
}

// Draws into a picture of its own, so that nothing can spill into neighbouring cells, and then
// copies it row by row.
void VectaPanel::Draw(const Cell& cell) {
    Picture picture(cell.Size.x, cell.Size.y);
    {
        VectorPainter painter(picture);
        // Moves the drawn area's corner to 0 and stretches the area over the whole cell: 50 units
        // on 160 pixels make 3.2 pixels per unit. The lower limit avoids a division by zero when
        // nothing is drawn.
        painter.Scale(Vector2(cell.Size) / glm::max(cell.Drawn.Size(), Vector2(1e-3f))).Move(-cell.Drawn.Min());
        cell.Artboard->Draw(painter);
    }
    for (int y = 0; y < picture.Height; ++y)
        std::copy_n(&picture.At(0, y), picture.Width, &_texture->GetPicture().At(cell.Corner.x, cell.Corner.y + y));
}

void VectaPanel::OnPopulateMesh(MeshBuilder& builder) {
    builder.Clear();
    if (!_texture) return;
    const Vector2 texture(_texture->Width(), _texture->Height());
    const Color32 color = ToColor32(GetColor());
    for (const Cell& cell : _cells) {
        const Rect rect = cell.Widget->ArtboardRect();
        const Vector2 artboard = cell.Artboard->Size();
        // From artboard units, where y runs down, to the panel's space, where it runs up. The
        // artboard's top edge thus lands on the top of the widget's rect.
        const auto place = [&](Vector2 point) {
            const Vector2 part = point / artboard;
            return Vector3(cell.Place * Vector4(rect.Min() + rect.Size() * Vector2(part.x, 1 - part.y), 0, 1));
        };
        // Half a pixel inside, where smoothing finds no neighbour.
        const Vector2 from = (Vector2(cell.Corner) + 0.5f) / texture, to = (Vector2(cell.Corner + cell.Size) - 0.5f) / texture;
        const Vector2 min = cell.Drawn.Min(), max = cell.Drawn.Max();
        std::array<CanvasVertex, 4> corners;
        // Pairs of a point in the artboard and its place in the texture, from the lower left by
        // way of the top to the lower right. The texture's y is turned over as well.
        const std::array<std::pair<Vector2, Vector2>, 4> places{{{{min.x, max.y}, {from.x, 1 - to.y}},
                                                                 {{min.x, min.y}, {from.x, 1 - from.y}},
                                                                 {{max.x, min.y}, {to.x, 1 - from.y}},
                                                                 {{max.x, max.y}, {to.x, 1 - to.y}}}};
        for (std::size_t i = 0; i < 4; ++i) {
            corners[i].Position = place(places[i].first);
            corners[i].Color = color;
            corners[i].Uvs[0] = {places[i].second, 0, 0};
        }
        builder.AddQuad(corners);
    }
}

VectaWidget* VectaPanel::WidgetAt(Vector2 screenPoint, const View& view) const {
    VectaWidget* uppermost = nullptr;
    EachWidget([&](VectaWidget& widget) {
        // Later widgets are drawn over earlier ones, so the last hit wins.
        if (widget.IsHit(screenPoint, view)) uppermost = &widget;
    });
    return uppermost;
}

bool VectaPanel::IsHit(Vector2 screenPoint, const View& view) const { return WidgetAt(screenPoint, view) != nullptr; }

void VectaPanel::OnPointerDown(const CanvasPointer& pointer) {
    VectaWidget* widget = WidgetAt(pointer.Position, *pointer.EventCamera);
    // Also set when nothing was hit, so that an earlier press is forgotten.
    _pressed = widget;
    if (!widget) return;
    const auto point = RectTransform::Of(widget->Object()).PointFromScreen(pointer.Position, *pointer.EventCamera);
    if (point) widget->Artboard()->OnPointerDown(widget->ToArtboard(*point));
}

void VectaPanel::OnPointerUp(const CanvasPointer& pointer) {
    // The release goes to the widget that was pressed, even if the pointer has left it. It may
    // have gone or lost its artboard since, and a second release finds nothing.
    const auto widget = std::exchange(_pressed, nullptr).Lock();
    if (!widget || !widget->Artboard()) return;
    const auto point = RectTransform::Of(widget->Object()).PointFromScreen(pointer.Position, *pointer.EventCamera);
    if (point) widget->Artboard()->OnPointerUp(widget->ToArtboard(*point));
}
