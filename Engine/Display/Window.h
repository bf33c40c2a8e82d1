#pragma once
#include "Display/Surface.h"

#include <string>
#include <utility>

class Input;

// A window of the desktop, and the mouse, fingers and keys that come with it.
class Window final : public Surface {
public:
    Window(const std::string& title, int width, int height);
    ~Window() override;
    Window(const Window&) = delete;

    void MakeCurrent() override;
    glm::ivec2 Pixels() const override;
    bool IsVisible() const override { return true; }
    void Present() override;
    bool HasLostPicture() override { return std::exchange(_hasLostPicture, false); }

    // Forwards the pending input events. False once the window was closed.
    bool Listen(Input& input);

private:
    Vector2 ToPixels(float x, float y) const;
    void* _window = nullptr;
    void* _context = nullptr;
    bool _hasLostPicture = false;
};
