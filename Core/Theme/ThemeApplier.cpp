/*
 * Ties Apply to the theme for as long as the component is enabled.
 */
#include "Theme/ThemeApplier.h"

#include "Theme/KivoTheme.h"

void ThemeApplier::OnEnabled() {
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) { Apply(); });
    // Catches up with changes that were missed while there was no subscription.
    Apply();
}
