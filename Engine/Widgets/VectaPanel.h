// Draws all widgets on its object and below into one texture, each in a cell of its own, and shows them in their places.
// A widget is drawn again only when its artboard has changed and the panel is seen; moving, turning and scaling it costs no
// drawing.
#pragma once
#include "Canvas/Graphic.h"
#include "Canvas/PointerHandlers.h"

class VectaArtboard;
class VectaWidget;

class VectaPanel final : public Graphic, public IPointerDownHandler, public IPointerUpHandler {
public:
    // Pixels for one unit. 0: as fine as it is seen on the screen.
    void SetPixelsPerUnit(float pixels) { _pixelsPerUnit = pixels; }

    // For the player: finds what has changed.
    void Refresh();
    long ChangedWidgets() const { return _changedWidgets; }  // since the start, each time that one needed a new picture

    // Where no widget is hit, presses go on to what lies behind.
    bool IsHit(Vector2 screenPoint, const View& view) const override;
    void OnPointerDown(const CanvasPointer& pointer) override;
    void OnPointerUp(const CanvasPointer& pointer) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override { return _texture; }

private:
    struct Cell {
        VectaWidget* Widget = nullptr;
        std::shared_ptr<VectaArtboard> Artboard;
        long Revision = 0;              // of the artboard
        bool IsStale = false;           // its picture shows an older revision
        Rect Drawn;                     // the part of the artboard that is in the cell
        glm::ivec2 Corner{0}, Size{0};  // in the texture's pixels, from its upper left
        Matrix4 Place{1};               // of the widget on the panel
    };

    template <class Visit>
    void EachWidget(Visit&& visit) const;  // in drawing order
    VectaWidget* WidgetAt(Vector2 screenPoint, const View& view) const;
    Cell Measure(VectaWidget& widget, float pixelsPerUnit) const;
    float PixelsSeen() const;  // of the screen, for one unit of the panel
    // Finds places for cells that have none yet; false when the texture is too small.
    bool FindPlaces(std::vector<Cell>& cells);
    void Grow(std::vector<Cell>& cells);
    void SetTexture(std::shared_ptr<Texture> texture);
    void DrawStaleCells();
    void Draw(const Cell& cell);

    float _pixelsPerUnit = 0;

    // A place in the texture. It stays as large as it is, and serves one widget after the other.
    struct Slot {
        glm::ivec2 Corner, Size;
        bool IsTaken = false;
    };

    std::vector<Cell> _cells;
    std::vector<Cell> _measured;  // scratch list, kept so that an idle frame allocates nothing
    std::vector<Slot> _slots;
    glm::ivec2 _next{0, 0};  // where the next slot begins; rows run from left to right
    int _rowHeight = 0;
    std::shared_ptr<Texture> _texture;
    Ref<VectaWidget> _pressed;
    long _changedWidgets = 0;

public:
    using Serialised = Extends<VectaPanel, Graphic, &VectaPanel::_pixelsPerUnit>;
};
