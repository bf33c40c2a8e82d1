/*
 * Turns the host's layout into the theme mode, and listens for theme changes first because the
 * latest Traits message arrives on subscribing.
 */
#include "Application/KivoThemeService.h"

#include "Bridge/EngioBridge.h"

void KivoThemeService::Start() {
    KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode mode) { _publisher.Publish({mode}); });
    _bridge.OnTraits.Subscribe(*this, [this](const BridgeMessage::Traits& traits) {
        // A message without a layout leaves the mode as it is.
        if (traits.Layout) SetMode(*traits.Layout == TraitsLayout::Dark ? KivoThemeMode::Dark : KivoThemeMode::Light);
    });
}
