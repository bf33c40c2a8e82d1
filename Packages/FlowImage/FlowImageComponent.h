#pragma once
#include "Canvas/Image.h"
#include "Canvas/MeshBuilder.h"
#include "Scene/SceneObject.h"

// Takes part in building the mesh of the FlowImage on its object. It works in that object's space, whose origin is the pivot.
// Without an image it reads as white and empty, and writes go nowhere.
class FlowImageComponent : public Component {
public:
    virtual void OnPopulateMesh(MeshBuilder& builder) = 0;

    Image* GetImage() const;
    Color GetColor() const { return GetImage() ? _image->GetColor() : Color::White; }
    void SetColor(Color color) const;
    // The image's own sprite, not the one that overrides it.
    const Sprite* GetSprite() const { return GetImage() ? _image->GetSprite().get() : nullptr; }
    void SetSprite(std::shared_ptr<Sprite> sprite) const;
    RectTransform* GetRectTransform() const { return GetImage() ? &_image->GetRectTransform() : nullptr; }
    Vector2 Size() const { return PlainRect().Size(); }

protected:
    Rect PlainRect() const { return GetImage() ? _image->GetRectTransform().GetRect() : Rect(); }
    Rect PixelAdjustedRect() const { return GetImage() ? _image->PixelAdjustedRect() : Rect(); }
    const Sprite* ActiveSprite() const { return GetImage() ? _image->ActiveSprite().get() : nullptr; }
    Rect OuterUv(const Rect& withoutSprite = {0, 0, 1, 1}) const { return GetSprite() ? GetSprite()->OuterUv() : withoutSprite; }
    Color32 VertexColor() const { return ToColor32(GetColor()); }
    float FillAmount() const { return GetImage() ? _image->FillAmount() : 1; }
    bool IsDrawn(ImageType type) const { return GetImage() && _image->Type() == type; }

    void SetVerticesDirty() const;
    // For setters.
    template <class T>
    void Change(T& field, std::type_identity_t<T> value) {
        field = std::move(value);
        SetVerticesDirty();
    }

private:
    mutable Ref<Image> _image;
};

// Makes the image's shape. It starts from an empty builder, or from the plain image's mesh if it asks for that.
class FlowImageCore : public FlowImageComponent {
public:
    virtual bool PreloadVertexData() const { return false; }
};

// Rewrites what the core and the mutators before it have built, even while it is disabled.
class FlowImageMutator : public FlowImageComponent {};
