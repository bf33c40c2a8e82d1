// What components of a canvas may implement to get pointer events. An event goes to the graphic that was hit, or to the next
// object above it that has a handler for it.
#pragma once
#include "Maths/Vector.h"

class View;

struct CanvasPointer {
    int Id = 0;
    Vector2 Position{0, 0};  // pixels from the lower left corner of the screen
    Vector2 Delta{0, 0};     // since the last event of this pointer
    Vector2 PressPosition{0, 0};
    const View* EventCamera = nullptr;  // how the canvas is seen
    bool IsDragging = false;
};

// Asked for every graphic that lies under a point, on its own object and all above: false lets the point through.
struct IRaycastFilter {
    virtual ~IRaycastFilter() = default;
    virtual bool IsRaycastLocationValid(Vector2 screenPoint, const View& eventCamera) = 0;
};

struct IPointerDownHandler {
    virtual ~IPointerDownHandler() = default;
    virtual void OnPointerDown(const CanvasPointer& pointer) = 0;
};
// Goes to the object that took the press, wherever the release is; a click follows it.
struct IPointerUpHandler {
    virtual ~IPointerUpHandler() = default;
    virtual void OnPointerUp(const CanvasPointer& pointer) = 0;
};
struct IPointerClickHandler {
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(const CanvasPointer& pointer) = 0;
};
struct IPointerEnterHandler {
    virtual ~IPointerEnterHandler() = default;
    virtual void OnPointerEnter(const CanvasPointer& pointer) = 0;
};
struct IPointerExitHandler {
    virtual ~IPointerExitHandler() = default;
    virtual void OnPointerExit(const CanvasPointer& pointer) = 0;
};
struct IDragHandler {
    virtual ~IDragHandler() = default;
    virtual void OnDragPrepared(const CanvasPointer&) {}  // the press that may become a drag
    virtual void OnDragBegan(const CanvasPointer&) {}
    virtual void OnDrag(const CanvasPointer& pointer) = 0;
    virtual void OnDragEnded(const CanvasPointer&) {}
    virtual bool DragsAtOnce() const { return false; }  // true: no drag threshold
};
struct IWheelHandler {
    virtual ~IWheelHandler() = default;
    virtual void OnWheel(const CanvasPointer& pointer, float notches) = 0;
};
