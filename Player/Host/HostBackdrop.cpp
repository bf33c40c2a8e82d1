#include "Host/HostBackdrop.h"

#include "Theme/KivoTheme.h"

View HostBackdrop::See(Vector2 pixels) const { return View::Screen(pixels); }

Colour HostBackdrop::Background() const { return KivoTheme::IsDark() ? ToColour({19, 31, 36}) : ToColour({247, 249, 250}); }
