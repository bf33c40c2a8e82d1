#pragma once
#include "Canvas/EventSystem.h"
#include "Display/Display.h"
#include "Tasks/Living.h"

#include <functional>
#include <memory>
#include <vector>

class DebugPanel;
class Loop;

// Draws the debug panel over everything else. While it is hidden it does nothing.
class DebugPanelView final : public Living, public IVisible, public IPointerLayer {
public:
    DebugPanelView(DebugPanel& panel, Display& display, EventSystem& events, Loop& loop);
    ~DebugPanelView() override;

    void Show(DrawList& list, const View& view) override;

    int Order() const override;
    bool Takes(Vector2 point) override;
    void PointerDown(int pointer, Vector2 point) override;
    void PointerMoved(int pointer, Vector2 point) override;
    void PointerUp(int pointer, Vector2 point) override;
    void PointerLost(int pointer) override;
    void Wheel(Vector2 point, float notches) override;

private:
    struct Interface;

    void Step();
    void LayOut();

    DebugPanel& _panel;
    Display& _display;
    EventSystem& _events;
    const Loop& _loop;
    std::unique_ptr<Interface> _interface;  // from the first time that the panel is shown
    std::function<void()> _chosen;
    bool _isScrolling = false;
};
