#include "Host/HostBackdrop.h"

#include "Theme/KivoTheme.h"

View HostBackdrop::See(Vector2 pixels) const { return View::Screen(pixels); }

Color HostBackdrop::Background() const { return KivoTheme::IsDark() ? ToColor({19, 31, 36}) : ToColor({247, 249, 250}); }
