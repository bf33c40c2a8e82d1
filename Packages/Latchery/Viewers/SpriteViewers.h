// Viewers that show a field's sprite, and nothing for any other value.
#pragma once
#include "Latchery/Viewers/FieldViewer.h"

class AbstractSpriteViewer : public FieldViewer {
public:
    void Refresh(bool isEditor) override;

protected:
    virtual void Show(const std::shared_ptr<Sprite>& sprite) = 0;

private:
    void PopulateUsedFields() override { AddUsedField(_spriteField); }

    FieldKey _spriteField;

public:
    using Serialised = Extends<AbstractSpriteViewer, FieldViewer, &AbstractSpriteViewer::_spriteField>;
};

class FieldImageSprite final : public AbstractSpriteViewer {
private:
    void Show(const std::shared_ptr<Sprite>& sprite) override;
    bool NeedsImmediateRefreshOnDirty() const override { return !_populatedBefore; }

    bool _populatedBefore = false;
};

class FieldSpriteRenderer final : public AbstractSpriteViewer {
private:
    void Show(const std::shared_ptr<Sprite>& sprite) override;
};

// Shows the sprite's whole texture, or only the sprite's part of it.
class FieldRawImage final : public AbstractSpriteViewer {
private:
    void Show(const std::shared_ptr<Sprite>& sprite) override;

    bool _useSpriteUVs = false;

public:
    using Serialised = Extends<FieldRawImage, AbstractSpriteViewer, &FieldRawImage::_useSpriteUVs>;
};
