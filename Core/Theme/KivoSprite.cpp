/*
 * Picks the sprite for the present theme at each call, falling back to the light one when no dark
 * one is set.
 */
#include "Theme/KivoSprite.h"

#include "Theme/KivoTheme.h"

const std::shared_ptr<Sprite>& KivoSprite::Sprite() const {
    return (KivoTheme::IsDark() && DarkModeSprite ? DarkModeSprite : LightSprite).Share();
}
