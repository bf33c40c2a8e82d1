#pragma once
#include "Elements/Element.h"

// A scroll view's offset changed, by a drag or by code.
struct ScrolledEvent : ElementEvent {
    bool Travels() const override { return false; }
};

// Shows a part of a long column. Children go into its content; a finger drags it and lets it glide on.
class ScrollViewElement : public Element {
public:
    ScrollViewElement();
    Element& Content() override { return _content ? *_content : *this; }

    float Offset() const { return _offset; }
    void SetOffset(float offset);
    float MaxOffset() const;
    // As little as needed to bring all of an element in the content into view.
    void ScrollTo(const Element& element);

private:
    struct Drag {
        int Pointer = 0;
        float StartY = 0, StartOffset = 0, LastY = 0;
        double LastTime = 0;
        bool IsMoving = false;
    };
    void OnDown(const PointerDownEvent& event);
    void OnMove(const PointerMoveEvent& event);
    void OnUp(const PointerUpEvent& event);
    void Glide();

    std::shared_ptr<Element> _content;
    std::shared_ptr<ScheduledItem> _gliding;
    std::optional<Drag> _drag;
    float _offset = 0, _speed = 0;
    double _glidedAt = 0;
};
