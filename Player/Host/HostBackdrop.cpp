/*
 * Picks the ground behind the activities anew at each call; loading into black goes before either
 * theme color.
 */
#include "Host/HostBackdrop.h"

#include "Host/HostApp.h"
#include "Theme/KivoTheme.h"

View HostBackdrop::See(Vector2 pixels) const { return View::Screen(pixels); }

Color HostBackdrop::Background() const {
    if (_app.IsLoadingIntoBlack()) return ToColor({0, 0, 0});
    return KivoTheme::IsDark() ? ToColor({19, 31, 36}) : ToColor({247, 249, 250});
}
