#pragma once
#include "Elements/ImageElement.h"

// One thing that a level unlocks, as it is shown.
struct UnlockDisplayData {
    std::string Text;
    std::shared_ptr<const Texture> Image;
};

// The icon of an unlock in the level-up modal.
class WorldLevelUnlockElement final : public Element {
public:
    explicit WorldLevelUnlockElement(const UnlockDisplayData& data = {}) : _image(AddNew<ImageElement>()) {
        AddClass("world-level-unlock");
        _image->AddClass("world-level-unlock__image");
        _image->SetImage(data.Image);
    }

    const std::shared_ptr<ImageElement>& Image() const { return _image; }

private:
    std::shared_ptr<ImageElement> _image;
};

// An icon that a document places itself, and whose picture its sheet names.
class WorldLevelUnlockModalUnlock final : public Element {
public:
    WorldLevelUnlockModalUnlock() {
        AddClass("level-up-unlock");
        AddNew<ImageElement>()->AddClass("level-up-unlock__image");
    }
};
