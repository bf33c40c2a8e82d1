// Turns presses, moves and releases on a panel into events of its elements.
#pragma once
#include "Maths/Vector.h"

#include <memory>
#include <vector>

class Element;

class PanelPointers {
public:
    explicit PanelPointers(Element& top) : _top(top) {}

    // Whether the interface took the press; otherwise it belongs to whatever lies below.
    bool Down(int pointer, Vector2 position);
    void Move(int pointer, Vector2 position);  // ignored unless the pointer is down
    void Up(int pointer, Vector2 position);
    void Cancel(int pointer);  // something else took it over

    // The element gets every event of a pointer until its release, wherever that is.
    void Capture(Element& element, int pointer);
    void Release(Element& element, int pointer);
    bool HasCaptured(const Element& element, int pointer) const;
    void DropDetached();  // releases elements that were removed from the panel

private:
    struct Press {
        int Pointer;
        std::shared_ptr<Element> Pressed;  // a button when something in one was hit
        std::shared_ptr<Element> Captured;
        bool CanClick = true;
    };
    Press* Find(int pointer);
    std::shared_ptr<Element> TargetOf(int pointer, Vector2 position);
    void Activate(const std::shared_ptr<Element>& pressed, bool isActive);
    void LoseCapture(Press& press);

    Element& _top;
    std::vector<Press> _presses;
};
