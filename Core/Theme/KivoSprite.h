#pragma once
#include "Assets/Asset.h"

class Sprite;

// A sprite asset that may look different in the dark. Read it each time: it follows the theme.
struct KivoSprite {
    Asset<::Sprite> LightSprite;
    Asset<::Sprite> DarkModeSprite;

    const std::shared_ptr<::Sprite>& Sprite() const;
    operator const std::shared_ptr<::Sprite>&() const { return Sprite(); }
    bool HasDarkMode() const { return DarkModeSprite && DarkModeSprite.Share() != LightSprite.Share(); }
};
