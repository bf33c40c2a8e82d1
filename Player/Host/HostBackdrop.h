#pragma once
#include "Display/Display.h"

class HostApp;

// What is seen where no activity draws: a plain ground in the color of the theme, or in that of the first picture to come.
class HostBackdrop final : public ICamera {
public:
    HostBackdrop(Display& display, const HostApp& app) : _display(display), _app(app) { _display.Add(*this); }
    ~HostBackdrop() override { _display.Remove(*this); }
    HostBackdrop(const HostBackdrop&) = delete;

    View See(Vector2 pixels) const override;
    Color Background() const override;
    int Order() const override { return -1000; }

private:
    Display& _display;
    const HostApp& _app;
};
