#pragma once
#include "Display/Surface.h"

#include <utility>

// A surface that always has a size, so that nobody has to ask for it. A real one has none before a view's first layout, or while
// the view is being made anew: then nothing is drawn, and whatever lies on the screen stays where it was.
class SteadySurface final : public Surface {
public:
    explicit SteadySurface(std::unique_ptr<Surface> surface) : _surface(std::move(surface)) {}

    void MakeCurrent() override { _surface->MakeCurrent(); }
    int ContextNumber() const override { return _surface->ContextNumber(); }
    void Present() override { _surface->Present(); }
    glm::ivec2 Pixels() const override { return HasSize() ? _surface->Pixels() : _pixels; }
    Rect SafeArea() const override { return HasSize() ? _surface->SafeArea() : _safeArea; }
    bool IsVisible() const override { return HasSize() && ContextNumber() != 0 && _surface->IsVisible(); }
    // Asked once a frame. What comes back with a new size is empty.
    bool HasLostPicture() override {
        const bool isBack = !std::exchange(_hadSize, HasSize()) && HasSize();
        _pixels = Pixels();
        _safeArea = SafeArea();
        return _surface->HasLostPicture() || isBack;
    }

private:
    bool HasSize() const { return _surface->Pixels().x > 0 && _surface->Pixels().y > 0; }

    std::unique_ptr<Surface> _surface;
    glm::ivec2 _pixels{390, 844};  // a phone's, until there is another
    Rect _safeArea{0, 0, 390, 844};
    bool _hadSize = false;
};
