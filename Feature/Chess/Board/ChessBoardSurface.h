// Draws the board: 64 colored squares in one mesh. The outer ones reach out over the frame, which the material draws on them.
#pragma once
#include "Assets/Asset.h"
#include "Display/Material.h"
#include "Display/Mesh.h"
#include "Messaging/Subscription.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/SceneObject.h"
#include "Theme/KivoColor.h"

class MeshRenderer;

class ChessBoardSurface final : public Component {
public:
    bool SideFrameVisible() const { return _sideFrameVisible; }
    // Without it the left and right borders and the round corners go, for narrow screens. No square moves.
    void SetSideFrameVisible(bool visible);

    void Rebuild();
    // Colors only.
    void Repaint();

    // The widths of the borders around the squares, and what follows from them.
    struct Frame {
        float Left = 0, Right = 0, Bottom = 0, Top = 0, Radius = 0;
        Vector2 OuterSize() const { return {Left + 8 + Right, Bottom + 8 + Top}; }
        Vector2 OuterCenter() const { return {(Right - Left) * 0.5f, (Top - Bottom) * 0.5f}; }
    };

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    static constexpr int VertexCount = 256;

    Frame ResolveFrame() const;
    void RebuildMesh(const Frame& frame);
    void WriteColors();
    void WriteMaterial(const Frame& frame);
    void PlaceMarkers(const Frame& frame);
    void SetClip(const Vector4& clip);

    Asset<Material> _defaultMaterial;
    Asset<KivoColor> _lightSquare, _darkSquare, _border;
    float _borderTop = 0.0416667f, _borderBottom = 0.2083333f, _borderLeft = 0.0416667f, _borderRight = 0.0416667f;
    float _cornerRadius = 0.25f;
    bool _sideFrameVisible = true;
    Ref<SceneObject> _markerTopLeft, _markerBottomRight;  // the outer corners, for whoever frames the board
    Vector2 _markerMarginRounded{0}, _markerMarginSquare{0};

    std::shared_ptr<Mesh> _mesh;
    std::shared_ptr<Material> _material;
    Ref<MeshRenderer> _renderer;
    Subscription _themeChanged;

public:
    using Serialised =
        Members<ChessBoardSurface, &ChessBoardSurface::_defaultMaterial, &ChessBoardSurface::_lightSquare,
                &ChessBoardSurface::_darkSquare, &ChessBoardSurface::_border, &ChessBoardSurface::_borderTop,
                &ChessBoardSurface::_borderBottom, &ChessBoardSurface::_borderLeft, &ChessBoardSurface::_borderRight,
                &ChessBoardSurface::_cornerRadius, &ChessBoardSurface::_sideFrameVisible, &ChessBoardSurface::_markerTopLeft,
                &ChessBoardSurface::_markerBottomRight, &ChessBoardSurface::_markerMarginRounded,
                &ChessBoardSurface::_markerMarginSquare>;
};
