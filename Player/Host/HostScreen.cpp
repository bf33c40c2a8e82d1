/*
 * Makes the one surface that the HostScreen passes its calls to: a picture off screen for a
 * headless run, otherwise a window.
 */
#include "Host/HostScreen.h"

#include <stdexcept>

namespace {

// The try covers the whole function, and adds the advice about --headless to the window's own
// runtime_error; other exceptions pass unchanged.
std::unique_ptr<Surface> OpenWindow(glm::ivec2 pixels) try {
    return std::make_unique<Window>("Engio   F1 theme   F2 end   F3 start   F4 pause   F5 next   F12 debug", pixels.x, pixels.y);
} catch (const std::runtime_error& error) {
    throw std::runtime_error(std::string(error.what()) + ". Without one, try --headless; docs/playing.md tells how to play then");
}

}  // namespace

HostScreen::HostScreen(bool isHeadless, glm::ivec2 pixels, Insets safeInsets) : _safeInsets(safeInsets) {
    if (isHeadless)
        _surface = std::make_unique<OffscreenSurface>(pixels.x, pixels.y);
    else
        _surface = OpenWindow(pixels);
}
