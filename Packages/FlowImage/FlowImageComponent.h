#pragma once
#include "Canvas/MeshBuilder.h"
#include "FlowImage/ShapeFill.h"
#include "Scene/SceneObject.h"

// Takes part in building the mesh of the FlowImage on its object.
class FlowImageComponent : public Component {
public:
    virtual void OnPopulateMesh(MeshBuilder& builder, const ShapeFill& fill) = 0;

    // The image as scripts find it from here. Without one it is white and empty, and what is set goes nowhere.
    Image* GetImage() const;
    RectTransform* GetRectTransform() const { return GetImage() ? &GetImage()->GetRectTransform() : nullptr; }
    Vector2 Size() const { return GetImage() ? GetRectTransform()->Size() : Vector2(0); }
    const Sprite* GetSprite() const { return GetImage() ? GetImage()->GetSprite().get() : nullptr; }
    void SetSprite(std::shared_ptr<Sprite> sprite) const;
    Color GetColor() const { return GetImage() ? GetImage()->GetColor() : Color::White; }
    void SetColor(Color color) const;

protected:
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
    // Whether it lays the texture side by side with itself.
    virtual bool RepeatsTexture() const { return false; }
};

// Rewrites what the core and the mutators before it have built, even while it is disabled.
class FlowImageMutator : public FlowImageComponent {};
