#pragma once
#include "Display/Window.h"
#include "EngioModule.h"

// The surface that the desktop host gives the module: a window, or a picture off screen.
class HostScreen final : public IEngioSurface {
public:
    HostScreen(bool isHeadless, glm::ivec2 pixels, Insets safeInsets);

    Window* GetWindow() const { return dynamic_cast<Window*>(_surface.get()); }

    Size Pixels() const override { return {_surface->Pixels().x, _surface->Pixels().y}; }
    void MakeCurrent() override { _surface->MakeCurrent(); }
    void Present() override { _surface->Present(); }
    bool IsVisible() const override { return _surface->IsVisible(); }
    bool HasLostPicture() override { return _surface->HasLostPicture(); }
    Insets SafeAreaInsets() const override { return _safeInsets; }

private:
    const Insets _safeInsets;
    std::unique_ptr<Surface> _surface;
};
