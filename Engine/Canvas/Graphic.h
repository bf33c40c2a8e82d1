// Base of everything that a canvas draws. A change marks it dirty, and its mesh is rebuilt once, before the next drawing.
#pragma once
#include "Assets/Asset.h"
#include "Canvas/RectTransform.h"
#include "Display/Material.h"
#include "Display/Mesh.h"

#include <memory>

class Canvas;
class Canvases;
class DrawList;
class MeshBuilder;
class Texture;
class View;
struct DrawItem;

class Graphic : public Component, public IRectListener {
public:
    Color GetColor() const { return _color; }
    void SetColor(Color color);
    float Alpha() const { return _color.A; }
    void SetAlpha(float alpha) { SetColor(WithAlpha(_color, alpha)); }

    // Null means the canvas's default material.
    const std::shared_ptr<Material>& GetMaterial() const { return _material.Share(); }
    void SetMaterial(std::shared_ptr<Material> material);

    bool IsRaycastTarget() const { return _raycastTarget; }
    void SetRaycastTarget(bool target) { _raycastTarget = target; }
    // Whether a point of the screen is on it, before any filter is asked.
    virtual bool IsHit(Vector2 screenPoint, const View& view) const {
        return GetRectTransform().ContainsScreenPoint(screenPoint, view);
    }

    void SetVerticesDirty();
    void SetMaterialDirty();
    void SetAllDirty();

    RectTransform& GetRectTransform() const;
    // Its rectangle, snapped to whole pixels if the canvas asks for that.
    Rect PixelAdjustedRect() const;
    Canvas* GetCanvas() const { return _canvas; }  // none while it isn't shown

    // Fades, in unscaled time, to a tint that multiplies the vertex colors. The mesh isn't rebuilt.
    void FadeTint(Color tint, float seconds);

    // For the canvas.
    virtual void Show(DrawList& list, const DrawItem& common, const View& view);
    void Build(MeshBuilder& builder);
    void RebuildIfMoved();
    void SetShade(Canvas& canvas, float alpha);
    bool AdvanceFade(float seconds);  // false when it has ended

protected:
    // Writes the triangles; the builder may still hold those of another graphic.
    virtual void OnPopulateMesh(MeshBuilder& builder);
    virtual std::shared_ptr<const Texture> MainTexture() const { return nullptr; }  // none is plain white
    // Lets a graphic replace the material with a modified copy of its own.
    virtual const Material& ModifiedMaterial(const Material& material) { return material; }  // NOLINT(*const-ref-from-parameter)

    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;
    void OnRectChanged() override { SetVerticesDirty(); }

    // The mesh that was just built; parts of it may be shown with textures of their own.
    virtual void OnMeshBuilt(Mesh&) {}
    void ShowPart(DrawList& list, const DrawItem& common, int part, const Texture* texture) const;

private:
    void Dirty(bool& mark);
    void BuildMesh(MeshBuilder& builder);
    void TakeMaterial();
    void ApplyTint();

    Color _color = Color::White;
    Asset<Material> _material;
    bool _raycastTarget = true;

    Canvas* _canvas = nullptr;
    mutable RectTransform* _rectTransform = nullptr;
    Mesh _mesh;
    std::vector<Color32> _ownColors;  // as built, before the tint
    const Material* _shownMaterial = nullptr;
    std::shared_ptr<const Material> _builtWith;  // stays until the next build, since somebody may draw before that
    std::shared_ptr<const Texture> _shownTexture;
    bool _verticesDirty = false, _materialDirty = false;
    bool _isWaiting = false;   // to be built
    unsigned _builtPlace = 0;  // the transform's revision

    float _groupAlpha = 1;
    Color _tint = Color::White, _fadeFrom = Color::White, _fadeTo = Color::White;
    float _fadeSeconds = 0, _fadeTime = 0;

public:
    using Serialised = Members<Graphic, &Graphic::_color, &Graphic::_material, &Graphic::_raycastTarget>;
};
