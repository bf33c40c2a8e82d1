/*
 * Passes the engine's calls on to the host's surface, which it refers to but doesn't own, and
 * converts sizes and insets to the engine's types.
 */
#pragma once
#include "Display/Surface.h"
#include "EngioModule.h"

// The host's surface as the engine sees it.
class HostSurface final : public Surface {
public:
    explicit HostSurface(IEngioSurface& surface) : _surface(surface) {}

    void MakeCurrent() override { _surface.MakeCurrent(); }
    int ContextNumber() const override { return _surface.ContextNumber(); }
    glm::ivec2 Pixels() const override {
        const auto [width, height] = _surface.Pixels();
        return {width, height};
    }
    bool IsVisible() const override { return _surface.IsVisible(); }
    void Present() override { _surface.Present(); }
    bool HasLostPicture() override { return _surface.HasLostPicture(); }
    Rect SafeArea() const override {
        const auto insets = _surface.SafeAreaInsets();
        // Counted from the lower left corner: 1080 by 2400 pixels with 100 at the top and 50 at
        // the bottom give the area from (0, 50) to (1080, 2300).
        return Rect::Between(Vector2(insets.Left, insets.Bottom), Vector2(Pixels()) - Vector2(insets.Right, insets.Top));
    }

private:
    IEngioSurface& _surface;
};
