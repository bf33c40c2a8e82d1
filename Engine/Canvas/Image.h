// Shows a sprite in its rectangle: stretched, with a border that keeps its size, repeated, or only a part of it.
#pragma once
#include "Assets/Asset.h"
#include "Canvas/Graphic.h"
#include "Canvas/ImageFill.h"
#include "Display/Sprite.h"

enum class ImageType { Simple, Sliced, Tiled, Filled };

class Image : public Graphic {
public:
    const std::shared_ptr<Sprite>& GetSprite() const { return _sprite.Share(); }
    void SetSprite(std::shared_ptr<Sprite> sprite);
    // Shown in place of the image's own sprite, until it is cleared.
    const std::shared_ptr<Sprite>& OverrideSprite() const { return _overrideSprite; }
    void SetOverrideSprite(std::shared_ptr<Sprite> sprite);
    const std::shared_ptr<Sprite>& ActiveSprite() const { return _overrideSprite ? _overrideSprite : GetSprite(); }

    ImageType Type() const { return _imageType; }
    void SetType(ImageType type) { Change(_imageType, type); }
    bool PreservesAspect() const { return _preserveAspect; }
    void SetPreserveAspect(bool preserve) { Change(_preserveAspect, preserve); }
    void SetFillCentre(bool fill) { Change(_fillCentre, fill); }

    float FillAmount() const { return _fill.Amount; }
    void SetFillAmount(float amount);
    void SetFill(FillMethod method, int origin = 0, bool clockwise = true);

    // Sprite pixels for one canvas unit.
    float PixelsPerUnit() const;
    float PixelsPerUnitMultiplier() const { return _pixelsPerUnitMultiplier; }
    void SetPixelsPerUnitMultiplier(float multiplier) { Change(_pixelsPerUnitMultiplier, multiplier); }
    // Resizes the rectangle to the sprite's own size.
    void SetNativeSize();
    // The part of the rectangle that the sprite covers: less than all where it keeps its aspect.
    Rect SpriteRect() const;

protected:
    void OnPopulateMesh(MeshBuilder& builder) override;
    std::shared_ptr<const Texture> MainTexture() const override;

private:
    template <class T>
    void Change(T& field, T value) {
        if (std::exchange(field, value) != value) SetVerticesDirty();
    }

    Asset<Sprite> _sprite;
    std::shared_ptr<Sprite> _overrideSprite;
    ImageType _imageType = ImageType::Simple;
    bool _preserveAspect = false, _fillCentre = true;
    ImageFill _fill;
    float _pixelsPerUnitMultiplier = 1;

public:
    using Serialised = Extends<Image, Graphic, &Image::_sprite, &Image::_imageType, &Image::_preserveAspect, &Image::_fillCentre,
                               &Image::_fill, &Image::_pixelsPerUnitMultiplier>;
};
