/*
 * Follows each pointer over a canvas and sends the handlers enter, exit, down, up, click, drag and
 * wheel events. Down remembers which objects handle the press, the click and the drag; Move and
 * Release act on those, wherever the pointer is by then. Handlers may run code that changes the
 * tracked list, for instance by disabling the canvas, which calls LoseAll. Events are therefore
 * sent from copies, and entries are looked up again after handlers have run.
 */
#include "Canvas/CanvasPointers.h"

#include "Canvas/Canvas.h"
#include "Canvas/Canvases.h"
#include "Canvas/Graphic.h"
#include "Canvas/Selectable.h"
#include "Runtime/Engine.h"

#include <ranges>

namespace {

// Goes through a copy of the components, so a handler may add or remove some. Activity is checked
// right before each call, which skips a component that an earlier handler has disabled. A null
// object is allowed and gets nothing.
template <class Handler, class Call>
void Send(SceneObject* object, Call call) {
    if (!object) return;
    for (const auto& component : std::vector(object->Components()))
        if (auto* handler = dynamic_cast<Handler*>(component.get()); handler && component->IsActive()) call(*handler);
}

// The search begins at the object itself and returns the nearest object with an active handler,
// not the handler.
template <class Handler>
SceneObject* HandlerAbove(SceneObject* object) {
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (dynamic_cast<Handler*>(component.get()) && component->IsActive()) return object;
    return nullptr;
}

// One refusing filter on the object or an ancestor is enough. A CanvasGroup that doesn't block
// raycasts thus opens everything below it to what lies behind.
bool LetsThrough(const SceneObject& object, Vector2 point, const View& view) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        for (const auto& component : above->Components())
            if (auto* filter = dynamic_cast<IRaycastFilter*>(component.get()); filter && component->IsActive())
                if (!filter->IsRaycastLocationValid(point, view)) return true;
    return false;
}

}  // namespace

Graphic* CanvasPointers::GraphicAt(Vector2 point) const {
    const View view = _canvas.GetView();
    // Graphics drawn later lie on top, so the search runs backwards and stops at the first hit.
    for (const Canvas::Shown& shown : _canvas.ShownGraphics() | std::views::reverse) {
        Graphic& graphic = *shown.Item;
        if (!graphic.IsRaycastTarget() || !graphic.IsActive()) continue;
        if (graphic.IsHit(point, view) && !LetsThrough(graphic.Object(), point, view)) return &graphic;
    }
    return nullptr;
}

std::vector<CanvasPointers::Tracked>::iterator CanvasPointers::Find(int pointer) {
    return std::ranges::find(_tracked, pointer, [](const Tracked& tracked) { return tracked.Pointer.Id; });
}

CanvasPointers::Tracked& CanvasPointers::Track(int pointer, Vector2 point, const View& view) {
    auto found = Find(pointer);
    if (found == _tracked.end()) {
        found = _tracked.insert(found, Tracked());
        found->Pointer.Id = pointer;
        // A new pointer starts where it is, so that its first Delta is zero.
        found->Pointer.Position = point;
    }
    found->Pointer.Delta = point - found->Pointer.Position;
    found->Pointer.Position = point;
    // Points to a local of the calling method, so it is valid only during that call. Handlers must
    // not keep it.
    found->Pointer.EventCamera = &view;
    return *found;
}

// Leaves and enters whole branches: a panel counts as hovered while the pointer is over something in it.
void CanvasPointers::Hover(int pointer, SceneObject* object) {
    // The pointer must be tracked already, as the entry is used without a check.
    const auto tracked = Find(pointer);
    // The new object is stored before any event goes out, so a handler that leads back here finds
    // the current state.
    const auto before = std::exchange(tracked->Hovered, Ref<SceneObject>(object)).Lock();
    const CanvasPointer event = tracked->Pointer;
    if (before.get() == object) return;
    // Ancestors shared by both objects get no event. From one button to another on the same panel,
    // the first is left and the second entered, while the panel stays hovered.
    for (SceneObject* left = before.get(); left; left = left->Parent())
        if (!object || (left != object && !object->IsBelow(*left)))
            Send<IPointerExitHandler>(left, [&](auto& handler) { handler.OnPointerExit(event); });
    for (SceneObject* entered = object; entered; entered = entered->Parent())
        if (!before || (entered != before.get() && !before->IsBelow(*entered)))
            Send<IPointerEnterHandler>(entered, [&](auto& handler) { handler.OnPointerEnter(event); });
}

void CanvasPointers::Down(int pointer, Vector2 point) {
    const View view = _canvas.GetView();
    Graphic* graphic = GraphicAt(point);
    SceneObject* object = graphic ? &graphic->Object() : nullptr;
    Tracked& tracked = Track(pointer, point, view);
    tracked.Pointer.PressPosition = point;
    tracked.Pointer.IsDragging = false;
    tracked.IsDown = true;
    tracked.Clicked = HandlerAbove<IPointerClickHandler>(object);
    SceneObject* pressed = HandlerAbove<IPointerDownHandler>(object);
    // Without a handler for the press itself the clickable object stands in, so it can still
    // receive the up event and lose its click to a drag.
    tracked.Pressed = pressed ? pressed : tracked.Clicked.Lock().get();
    SceneObject* dragged = HandlerAbove<IDragHandler>(object);
    tracked.Dragged = dragged;
    const CanvasPointer event = tracked.Pointer;

    Hover(pointer, object);
    Canvases& canvases = _canvas.GetEngine().Get<Canvases>();
    // A press outside the selected element clears the selection, also when it hits nothing. A
    // press on a graphic below that element keeps it.
    if (canvases.Selected() != (object ? object->FindAbove<Selectable>() : nullptr)) canvases.Select(nullptr);
    Send<IPointerDownHandler>(pressed, [&](auto& handler) { handler.OnPointerDown(event); });
    Send<IDragHandler>(dragged, [&](auto& handler) { handler.OnDragPrepared(event); });
}

void CanvasPointers::Move(int pointer, Vector2 point) {
    const View view = _canvas.GetView();
    Tracked& tracked = Track(pointer, point, view);
    const auto dragged = tracked.IsDown ? tracked.Dragged.Lock() : nullptr;
    if (dragged && !tracked.Pointer.IsDragging) {
        bool dragsAtOnce = false;
        Send<IDragHandler>(dragged.get(), [&](auto& handler) { dragsAtOnce |= handler.DragsAtOnce(); });
        // Small movements don't count as a drag and leave the hovered object as it is. From (100,
        // 100) to (106, 108) is exactly 10 pixels, which begins one.
        if (!dragsAtOnce && Distance(point, tracked.Pointer.PressPosition) < DragDistance) return;
        tracked.Pointer.IsDragging = true;
        const CanvasPointer event = tracked.Pointer;
        // Who scrolls a list by one of its buttons doesn't mean the button.
        if (const auto pressed = tracked.Pressed.Lock(); pressed != dragged) {
            // Cleared so that the later release sends neither a second up event nor a click. An
            // object that takes both press and drag keeps them.
            tracked.Pressed = tracked.Clicked = nullptr;
            Send<IPointerUpHandler>(pressed.get(), [&](auto& handler) { handler.OnPointerUp(event); });
        }
        Send<IDragHandler>(dragged.get(), [&](auto& handler) { handler.OnDragBegan(event); });
    }
    // The handlers above may have made the canvas lose this pointer; then there is no drag to
    // continue.
    const auto now = Find(pointer);
    if (now == _tracked.end()) return;
    const CanvasPointer event = now->Pointer;
    if (dragged) Send<IDragHandler>(dragged.get(), [&](auto& handler) { handler.OnDrag(event); });
    Graphic* graphic = GraphicAt(point);
    if (Find(pointer) != _tracked.end()) Hover(pointer, graphic ? &graphic->Object() : nullptr);
}

void CanvasPointers::Up(int pointer, Vector2 point) {
    const View view = _canvas.GetView();
    Tracked& tracked = Track(pointer, point, view);
    Release(tracked, true);
}

void CanvasPointers::Lose(int pointer) {
    const auto found = Find(pointer);
    if (found == _tracked.end()) return;
    const View view = _canvas.GetView();
    // The stored view belonged to an earlier call that has ended, so it is replaced before any
    // event is sent.
    found->Pointer.EventCamera = &view;
    Release(*found, false);
}

// Takes the last entry until none is left instead of iterating, since Lose erases entries and runs
// handlers.
void CanvasPointers::LoseAll() {
    while (!_tracked.empty()) Lose(_tracked.back().Pointer.Id);
}

// Takes its own copy, because the entry may be erased before the last events are sent.
void CanvasPointers::Release(Tracked tracked, bool clicks) {
    const CanvasPointer event = tracked.Pointer;
    // A mouse still hovers after its button is released, so its entry stays. Other pointers, and
    // lost ones, leave what they hovered and are forgotten.
    const bool stays = clicks && event.Id == EventSystem::Mouse;  // over the canvas
    // Marked as up before any handler runs, so that losing the pointer in the middle of this
    // doesn't send a second up event.
    Find(event.Id)->IsDown = false;
    if (!stays) Hover(event.Id, nullptr);
    if (const auto found = Find(event.Id); !stays && found != _tracked.end()) _tracked.erase(found);
    if (!tracked.IsDown) return;

    Graphic* graphic = clicks ? GraphicAt(event.Position) : nullptr;
    Send<IPointerUpHandler>(tracked.Pressed.Lock().get(), [&](auto& handler) { handler.OnPointerUp(event); });
    const auto clicked = tracked.Clicked.Lock();
    // It clicks if the nearest click handler under the release is the one found at the press.
    // Pressing a button's label and releasing on its icon still counts, and a lost pointer has no
    // graphic and so no click.
    if (clicked && graphic && HandlerAbove<IPointerClickHandler>(&graphic->Object()) == clicked.get())
        Send<IPointerClickHandler>(clicked.get(), [&](auto& handler) { handler.OnPointerClick(event); });
    if (event.IsDragging) Send<IDragHandler>(tracked.Dragged.Lock().get(), [&](auto& handler) { handler.OnDragEnded(event); });
}

// Needs no tracked entry: the event is made afresh, and the nearest wheel handler above the
// graphic gets it.
void CanvasPointers::Wheel(Vector2 point, float notches) {
    const View view = _canvas.GetView();
    const Graphic* graphic = GraphicAt(point);
    CanvasPointer event;
    event.Id = EventSystem::Mouse;
    event.Position = point;
    event.EventCamera = &view;
    if (graphic)
        Send<IWheelHandler>(HandlerAbove<IWheelHandler>(&graphic->Object()),
                            [&](auto& handler) { handler.OnWheel(event, notches); });
}
