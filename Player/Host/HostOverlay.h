#pragma once
#include "Elements/LabelElement.h"
#include "Tasks/Living.h"

class Engine;
class HostApp;
struct HostedActivity;

// The host app's own interface: a status line over an activity, and the activities to choose from while there is none.
class HostOverlay final : public Living {
public:
    HostOverlay(Engine& engine, std::function<void(const HostedActivity&)> choose);

    // Once a frame.
    void Show(const HostApp& app, Vector2 screen);

private:
    void AddChoice(const HostedActivity& activity);

    std::function<void(const HostedActivity&)> _choose;
    std::shared_ptr<Element> _chooser, _textLine;
    std::shared_ptr<LabelElement> _status, _note, _caption, _typed;
};
