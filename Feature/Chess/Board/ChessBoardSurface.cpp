/*
 * Builds the board as one mesh of 64 quads, centred on the origin with squares one unit wide, and
 * stretches the outer quads over the borders so that the material can draw the frame there.
 * OnCreated makes the mesh and material that the other steps write to; OnEnabled then subscribes
 * to theme changes and rebuilds, and a theme change rewrites colors alone. Rebuild resolves one
 * Frame and hands it to mesh, material and markers, so that the three agree on the borders. The
 * clip outline goes to the display's globals, is written with each rebuild and is zeroed on
 * disabling.
 */
#include "Board/ChessBoardSurface.h"

#include "Board/ChessBoardGrid.h"
#include "Board/ChessBoardSorting.h"
#include "Display/Display.h"
#include "Display/MeshRenderer.h"
#include "Runtime/Engine.h"
#include "Theme/KivoTheme.h"

#include <algorithm>

namespace {

constexpr PropertyName BorderColor = "_BorderColor", Borders = "_Borders", ChessBoardClip = "_ChessBoardClip", Radius = "_Radius",
                       Size = "_Size";

Color ColorOf(const Asset<KivoColor>& color) { return color ? color->Color() : Color::White; }

}  // namespace

void ChessBoardSurface::OnCreated() {
    _mesh = std::make_shared<Mesh>();
    _mesh->Name = "Chess Board Surface";
    _mesh->Positions.resize(VertexCount);
    _mesh->Uvs[0].resize(VertexCount);
    _mesh->Colors.resize(VertexCount);
    // Four vertices belong to each square, ordered bottom left, bottom right, top left, top right;
    // RebuildMesh and WriteColors rely on this. Neighbours share none, so their colors don't
    // blend. Square 0 gets the triangles 0, 1, 2 and 1, 3, 2, which wind the same way.
    for (std::uint32_t first = 0; first < VertexCount; first += 4) {
        _mesh->AddTriangle(first, first + 1, first + 2);
        _mesh->AddTriangle(first + 1, first + 3, first + 2);
    }
    if (_defaultMaterial) {
        // A copy, so that the sizes and colors written later don't reach the shared asset.
        _material = std::make_shared<Material>(*_defaultMaterial);
        _material->Name += " (" + Object().Name + ")";
    }
    if (auto* renderer = Object().Find<MeshRenderer>()) {
        _renderer = *renderer;
        renderer->SetMesh(_mesh);
        if (_material) renderer->SetMaterial(_material);
        renderer->SetSortingOrder(ChessBoardSorting::BoardSurfaceSortingOrder);
    }
}

void ChessBoardSurface::OnEnabled() {
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { Repaint(); });
    Rebuild();
}

void ChessBoardSurface::OnDisabled() {
    _themeChanged.Dispose();
    SetClip(Vector4(0));
}

void ChessBoardSurface::OnDestroyed() {
    const auto renderer = _renderer.Lock();
    if (!renderer) return;
    // Only what was set here is taken off; a mesh or material that someone else has assigned since
    // then stays.
    if (renderer->GetMesh() == _mesh) renderer->SetMesh(nullptr);
    if (_material && renderer->GetMaterial() == _material) renderer->SetMaterial(nullptr);
}

void ChessBoardSurface::SetSideFrameVisible(bool visible) {
    if (visible == _sideFrameVisible) return;
    _sideFrameVisible = visible;
    // Before OnCreated there is no mesh, so only the flag is kept and the rebuild in OnEnabled
    // picks it up.
    if (_mesh) Rebuild();
}

void ChessBoardSurface::Rebuild() {
    const Frame frame = ResolveFrame();
    RebuildMesh(frame);
    WriteMaterial(frame);
    PlaceMarkers(frame);
}

void ChessBoardSurface::Repaint() {
    WriteColors();
    _mesh->Changed();
    if (_material) _material->SetColor(BorderColor, ColorOf(_border));
}

ChessBoardSurface::Frame ChessBoardSurface::ResolveFrame() const {
    Frame frame{.Bottom = _borderBottom, .Top = _borderTop};
    // Top and bottom borders stay either way; without the side frame, left, right and radius keep
    // their 0.
    if (_sideFrameVisible) {
        frame.Left = _borderLeft;
        frame.Right = _borderRight;
        frame.Radius = _cornerRadius;
    }
    return frame;
}

void ChessBoardSurface::RebuildMesh(const Frame& frame) {
    const Vector2 centre = frame.OuterCenter();
    for (int square = 0; square < ChessBoardGrid::SquareCount; ++square) {
        const auto [row, col] = ChessBoardGrid::IndexToDisplay(square);
        // Row 0 is at the top. Column 3 spans -1 to 0, while column 0 with a left border of 0.25
        // spans -4.25 to -3.
        const float left = col == 0 ? -4 - frame.Left : float(col - 4);
        const float right = col == 7 ? 4 + frame.Right : float(col - 3);
        const float top = row == 0 ? 4 + frame.Top : float(4 - row);
        const float bottom = row == 7 ? -4 - frame.Bottom : float(3 - row);
        const Vector2 corners[] = {{left, bottom}, {right, bottom}, {left, top}, {right, top}};
        for (int i = 0; i < 4; ++i) {
            _mesh->Positions[square * 4 + i] = {corners[i], 0};
            // The uvs hold the distance from the centre of the outer rectangle in board units, not
            // 0 to 1, so they reach half of OuterSize to each side.
            _mesh->Uvs[0][square * 4 + i] = {corners[i] - centre, 0, 0};
        }
    }
    WriteColors();
    _mesh->Changed();
}

void ChessBoardSurface::WriteColors() {
    const Color32 light = ToColor32(ColorOf(_lightSquare)), dark = ToColor32(ColorOf(_darkSquare));
    auto corner = _mesh->Colors.begin();
    for (int square = 0; square < ChessBoardGrid::SquareCount; ++square)
        corner = std::fill_n(corner, 4, ChessBoardGrid::IsLightSquare(ChessBoardGrid::IndexToDisplay(square)) ? light : dark);
}

void ChessBoardSurface::WriteMaterial(const Frame& frame) {
    // Comes before the check for a material, because other shaders need the clip even if this
    // board has none. It covers the 8 by 8 squares without the borders.
    SetClip({8, 8, frame.Radius, 0});
    if (!_material) return;
    _material->SetVector(Size, {frame.OuterSize(), 0, 0});
    _material->SetFloat(Radius, frame.Radius);
    _material->SetVector(Borders, {frame.Left, frame.Right, frame.Bottom, frame.Top});
    _material->SetColor(BorderColor, ColorOf(_border));
}

// Other shaders of the board keep their drawings inside its outline.
void ChessBoardSurface::SetClip(const Vector4& clip) {
    if (auto* display = GetEngine().GetScope().Find<Display>()) display->Globals().SetVector(ChessBoardClip, clip);
}

void ChessBoardSurface::PlaceMarkers(const Frame& frame) {
    const Vector2 margin = _sideFrameVisible ? _markerMarginRounded : _markerMarginSquare;
    // The wider side border counts for both markers, which keeps them equally far from the middle.
    // Borders of 0.25 and 0.5 with no margin put them at -4.5 and 4.5.
    const float across = std::max(frame.Left, frame.Right) + 4 + margin.x;
    if (const auto marker = _markerTopLeft.Lock()) marker->GetTransform().SetPosition({-across, 4 + frame.Top + margin.y, 0});
    if (const auto marker = _markerBottomRight.Lock()) marker->GetTransform().SetPosition({across, -4 - frame.Bottom, 0});
}
