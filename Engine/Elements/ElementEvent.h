// What happens to elements. An event trickles down from the top of the panel to its target, then bubbles up again.
#pragma once
#include "Elements/ElementOwner.h"
#include "Maths/Vector.h"

#include <algorithm>
#include <bitset>
#include <functional>
#include <typeindex>
#include <vector>

enum class StyleProperty : std::uint8_t;

// The phase in which a handler runs. On the target both kinds run, TrickleDown first.
enum class EventWay : std::uint8_t { Bubble, TrickleDown };

// Derive from it for events of your own.
struct ElementEvent {
    virtual ~ElementEvent() = default;
    virtual bool Travels() const { return true; }  // if false, only the target receives it
    void Stop() { IsStopped = true; }              // the current element's other handlers still run

    Element* Target = nullptr;
    Element* Current = nullptr;  // the one whose handler runs
    bool IsStopped = false;
};

struct PointerEvent : ElementEvent {
    int Pointer = 0;
    Vector2 Position{};  // on the panel
};
struct PointerDownEvent : PointerEvent {};
struct PointerMoveEvent : PointerEvent {};
struct PointerUpEvent : PointerEvent {};
struct ClickEvent : PointerEvent {};  // pressed and released on the same element

struct PointerCaptureLostEvent : ElementEvent {
    bool Travels() const override { return false; }
    int Pointer = 0;
};

struct BackEvent : ElementEvent {};

// Sent once for each element and update, with all the properties whose transitions ended.
struct TransitionEndEvent : ElementEvent {
    bool Has(StyleProperty property) const { return Properties[std::size_t(property)]; }
    std::bitset<256> Properties;
};

struct GeometryChangedEvent : ElementEvent {
    bool Travels() const override { return false; }
    Rect Before, After;  // within the parent
};
struct AttachedEvent : ElementEvent {
    bool Travels() const override { return false; }
};
struct DetachedEvent : ElementEvent {
    bool Travels() const override { return false; }
};

struct ElementHandler {
    std::type_index Event;
    EventWay Way;
    ElementOwner Owner;
    std::function<void(ElementEvent&)> Run;
    bool IsRemoved = false;
};

// Dispose removes the handler early. Dropping the subscription leaves the handler in place.
class ElementSubscription {
public:
    ElementSubscription() = default;
    explicit ElementSubscription(std::weak_ptr<ElementHandler> handler) : _handler(std::move(handler)) {}
    void Dispose() {
        if (const auto handler = _handler.lock()) handler->IsRemoved = true;
        _handler.reset();
    }

private:
    std::weak_ptr<ElementHandler> _handler;
};
