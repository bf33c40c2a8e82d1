#include "Host/HostScreen.h"

HostScreen::HostScreen(bool isHeadless, glm::ivec2 pixels) {
    if (isHeadless)
        _surface = std::make_unique<OffscreenSurface>(pixels.x, pixels.y);
    else
        _surface =
            std::make_unique<Window>("Engio   F1 theme   F2 end   F3 start   F4 pause   F5 next   F12 debug", pixels.x, pixels.y);
}
