/*
 * Routes mouse and finger input to the frontmost layer that takes the point. Down chooses the
 * layer and records a press; Move and Up of that pointer then go to the same layer, wherever the
 * point is by then. Only a mouse without a press hovers. Layers are held as plain pointers, so
 * each must be removed before it is destroyed.
 */
#include "Canvas/EventSystem.h"

#include "Input/Input.h"
#include "Loop/Loop.h"

#include <algorithm>
#include <utility>

EventSystem::EventSystem(Loop& loop, const Input& input) {
    loop.On(Phase::Events, *this, [this, &input] { Step(input); });
}

void EventSystem::Remove(IPointerLayer& layer) {
    std::erase(_layers, &layer);
    // The press stays, without a layer, so that its release is still matched and the mouse doesn't
    // start hovering in the middle of it.
    for (Press& press : _presses)
        if (press.Layer == &layer) press.Layer = nullptr;
    if (_hovered == &layer) _hovered = nullptr;
}

void EventSystem::SetEnabled(bool enabled) {
    // Cleared first, so that a Down() from within PointerLost adds no press and the loop comes to
    // its end.
    _isEnabled = enabled;
    while (!enabled && !_presses.empty()) Cancel(_presses.back().Pointer);
}

IPointerLayer* EventSystem::LayerAt(Vector2 point) {
    if (!_isEnabled) return nullptr;
    // Reversed, so that the stable sort leaves the later of two equal layers in front. The key
    // puts the screen before the world: a screen layer of order 0 beats a world layer of order 5.
    std::vector<IPointerLayer*> layers(_layers.rbegin(), _layers.rend());
    std::ranges::stable_sort(layers, std::greater(),
                             [](const IPointerLayer* layer) { return std::pair(!layer->IsInWorld(), layer->Order()); });
    const auto found = std::ranges::find_if(layers, [&](IPointerLayer* layer) { return layer->Takes(point); });
    return found == layers.end() ? nullptr : *found;
}

std::vector<EventSystem::Press>::iterator EventSystem::Find(int pointer) {
    return std::ranges::find(_presses, pointer, &Press::Pointer);
}

void EventSystem::Step(const Input& input) {
    if (!_isEnabled) return;
    for (const Touch& touch : input.Touches()) {
        if (touch.Phase == TouchPhase::Began) Down(touch.FingerId, touch.Position);
        if (touch.Phase == TouchPhase::Moved) Move(touch.FingerId, touch.Position);
        if (touch.Phase == TouchPhase::Ended) Up(touch.FingerId, touch.Position);
        if (touch.Phase == TouchPhase::Canceled) Cancel(touch.FingerId);
    }
    const Vector2 mouse = input.MousePosition();
    if (std::exchange(_mouse, mouse) != mouse) Move(Mouse, mouse);
    if (input.WentDown()) Down(Mouse, mouse);
    if (input.WentUp()) Up(Mouse, mouse);
    if (input.Wheel() != 0)
        if (IPointerLayer* layer = LayerAt(mouse)) layer->Wheel(mouse, input.Wheel());
}

void EventSystem::Down(int pointer, Vector2 point) {
    if (!_isEnabled) return;
    // A pointer has at most one press, so one that never saw its release is ended here.
    Cancel(pointer);
    IPointerLayer* layer = LayerAt(point);
    _presses.push_back({pointer, layer});
    if (layer) layer->PointerDown(pointer, point);
}

void EventSystem::Move(int pointer, Vector2 point) {
    const auto press = Find(pointer);
    if (press != _presses.end()) {
        if (press->Layer) press->Layer->PointerMoved(pointer, point);
        return;
    }
    if (pointer != Mouse) return;
    // Going from one layer to another, the old one gets PointerLost before the new one gets
    // PointerMoved.
    IPointerLayer* before = std::exchange(_hovered, LayerAt(point));
    if (before && before != _hovered) before->PointerLost(pointer);
    if (_hovered) _hovered->PointerMoved(pointer, point);
}

void EventSystem::Up(int pointer, Vector2 point) {
    const auto press = Find(pointer);
    if (press == _presses.end()) return;
    IPointerLayer* layer = press->Layer;
    // Erased before the call, since the layer may start or cancel presses in it, which would
    // invalidate the iterator. Cancel does the same.
    _presses.erase(press);
    if (layer) layer->PointerUp(pointer, point);
}

void EventSystem::Cancel(int pointer) {
    const auto press = Find(pointer);
    if (press == _presses.end()) return;
    IPointerLayer* layer = press->Layer;
    _presses.erase(press);
    if (layer) layer->PointerLost(pointer);
}
