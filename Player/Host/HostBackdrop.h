#pragma once
#include "Display/Display.h"

// What is seen where no activity draws: a plain ground in the color of the theme.
class HostBackdrop final : public ICamera {
public:
    explicit HostBackdrop(Display& display) : _display(display) { _display.Add(*this); }
    ~HostBackdrop() override { _display.Remove(*this); }
    HostBackdrop(const HostBackdrop&) = delete;

    View See(Vector2 pixels) const override;
    Color Background() const override;
    int Order() const override { return -1000; }

private:
    Display& _display;
};
