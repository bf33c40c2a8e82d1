/*
 * Follows a pointer from press to release with one record, which holds the pressed element, the
 * capturing one and whether a click is still possible. Moves and releases go to the captor if
 * there is one, otherwise to what lies under the position, while the click goes to the pressed
 * element. Handlers may change the records, so a record is looked up again by its pointer after an
 * event was sent.
 */
#include "Elements/PanelPointers.h"

#include "Elements/ButtonElement.h"
#include "Elements/ElementPicker.h"

#include <algorithm>

namespace {

template <class Event>
void SendPointer(Element& target, int pointer, Vector2 position) {
    Event event;
    event.Pointer = pointer;
    event.Position = position;
    target.Send(event);
}

// The nearest button at or above the element, or else the element itself: a press on a label
// inside a button counts as one on the button.
std::shared_ptr<Element> ButtonAround(const std::shared_ptr<Element>& element) {
    for (Element* above = element.get(); above; above = above->Parent())
        if (dynamic_cast<ButtonElement*>(above)) return above->shared_from_this();
    return element;
}

}  // namespace

PanelPointers::Press* PanelPointers::Find(int pointer) {
    const auto found = std::ranges::find(_presses, pointer, &Press::Pointer);
    return found == _presses.end() ? nullptr : &*found;
}

std::shared_ptr<Element> PanelPointers::TargetOf(int pointer, Vector2 position) {
    const auto* press = Find(pointer);
    return press && press->Captured ? press->Captured : PickElement(_top, position);
}

void PanelPointers::Activate(const std::shared_ptr<Element>& pressed, bool isActive) {
    if (!pressed || pressed->_isActive == isActive) return;
    pressed->_isActive = isActive;
    pressed->SelectionChanged(":active");
}

bool PanelPointers::Down(int pointer, Vector2 position) {
    // Ends a press still recorded for this pointer, so that it has at most one.
    Cancel(pointer);
    const auto target = PickElement(_top, position);
    if (!target) return false;
    const auto pressed = ButtonAround(target);
    // Recorded before the event is sent, so that its handler can already capture the pointer.
    _presses.push_back({pointer, pressed, nullptr, pressed->IsEnabled()});
    if (pressed->IsEnabled()) Activate(pressed, true);
    SendPointer<PointerDownEvent>(*target, pointer, position);
    return true;
}

void PanelPointers::Move(int pointer, Vector2 position) {
    const auto* press = Find(pointer);
    if (!press) return;
    const auto target = TargetOf(pointer, position);
    // Dragging off the pressed element ends its active state and coming back restores it; a click
    // stays possible meanwhile.
    if (press->CanClick) Activate(press->Pressed, target && target->IsWithin(*press->Pressed));
    if (target) SendPointer<PointerMoveEvent>(*target, pointer, position);
}

void PanelPointers::Up(int pointer, Vector2 position) {
    const auto target = TargetOf(pointer, position);
    if (target) SendPointer<PointerUpEvent>(*target, pointer, position);
    // Looked up only now, since the handler may have captured, released or cancelled the pointer.
    auto* press = Find(pointer);
    if (!press) return;
    const auto pressed = press->Pressed;
    // Decided while the captor still counts as the target, and before the loss of capture runs
    // more handlers.
    const bool isClick = press->CanClick && target && target->IsWithin(*pressed) && pressed->IsEnabled();
    LoseCapture(*press);
    // Erased by number, as the handler of the lost capture may have moved or removed the record.
    std::erase_if(_presses, [pointer](const Press& one) { return one.Pointer == pointer; });
    Activate(pressed, false);
    if (isClick) SendPointer<ClickEvent>(*pressed, pointer, position);
}

void PanelPointers::Cancel(int pointer) {
    auto* press = Find(pointer);
    if (!press) return;
    const auto pressed = press->Pressed;
    LoseCapture(*press);
    std::erase_if(_presses, [pointer](const Press& one) { return one.Pointer == pointer; });
    Activate(pressed, false);
}

void PanelPointers::Capture(Element& element, int pointer) {
    auto* press = Find(pointer);
    if (!press || press->Captured.get() == &element) return;
    LoseCapture(*press);
    // The handler of the former captor may have ended the press.
    press = Find(pointer);
    if (!press) return;
    press->Captured = element.shared_from_this();
    // A drag that takes over from a button is no click on it.
    if (!element.IsWithin(*press->Pressed)) {
        press->CanClick = false;
        Activate(press->Pressed, false);
    }
}

void PanelPointers::Release(Element& element, int pointer) {
    if (HasCaptured(element, pointer)) LoseCapture(*Find(pointer));
}

bool PanelPointers::HasCaptured(const Element& element, int pointer) const {
    return std::ranges::any_of(_presses,
                               [&](const Press& press) { return press.Pointer == pointer && press.Captured.get() == &element; });
}

void PanelPointers::LoseCapture(Press& press) {
    if (!press.Captured) return;
    PointerCaptureLostEvent event;
    event.Pointer = press.Pointer;
    // Cleared before sending, so that the handler finds no capture. The record is not touched
    // afterwards, as it may be gone.
    std::exchange(press.Captured, nullptr)->Send(event);
}

void PanelPointers::DropDetached() {
    for (auto& press : _presses)
        if (!press.Pressed->GetPanel()) press.CanClick = false;
    // Walked by index, because handlers may add or remove presses meanwhile.
    for (std::size_t i = 0; i < _presses.size(); ++i)
        if (_presses[i].Captured && !_presses[i].Captured->GetPanel()) LoseCapture(_presses[i]);
}
