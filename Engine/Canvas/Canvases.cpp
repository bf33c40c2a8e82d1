/*
 * Runs the interface once a frame: Step fits the canvases, lays out groups, collects the visible
 * graphics again if needed, advances fades and then builds meshes. In between, graphics and groups
 * only queue themselves, as Refs, and an entry that no longer locks is skipped. Fades come before
 * builds, so a new mesh gets this frame's tint.
 */
#include "Canvas/Canvases.h"

#include "Canvas/Canvas.h"
#include "Canvas/Graphic.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/Selectable.h"
#include "Display/Material.h"
#include "Loop/Loop.h"
#include "Scene/Scenes.h"
#include "Tasks/Guarded.h"
#include "Text/TextEngine.h"

Canvases::Canvases(Loop& loop, Scenes& scenes, Display& display, TextEngine& text, EventSystem& events)
    : _scenes(scenes), _display(display), _text(text), _events(events) {
    loop.On(Phase::Input, *this, [this] { _text.Trim(); });
    loop.On(Phase::Interface, *this, [this, &loop] { Step(loop.Time().UnscaledDelta()); });
}

Vector2 Canvases::ScreenSize() const { return _display.Size(); }

const Material& Canvases::DefaultMaterial() const { return _display.FlatMaterial(); }

void Canvases::Add(Canvas& canvas) {
    _canvases.push_back(&canvas);
    canvas.IsInWorld() ? _display.AddToWorld(canvas) : _display.AddToScreen(canvas);
    _events.Add(canvas);
    canvas.Fit();
    Rearrange();
}

void Canvases::Remove(Canvas& canvas) {
    std::erase(_canvases, &canvas);
    _display.Remove(canvas);
    _events.Remove(canvas);
    Rearrange();
}

void Canvases::BuildLater(Graphic& graphic) { _dirty.emplace_back(graphic); }
void Canvases::FadeLater(Graphic& graphic) { _fading.emplace_back(graphic); }
void Canvases::LayOutLater(LayoutGroup& group) { _unlaid.emplace_back(group); }

// The new choice is stored before either callback, so Selected() already gives it there, and the
// lock holds the old control until it has been told.
void Canvases::Select(Selectable* selectable) {
    const auto before = std::exchange(_selected, Ref<Selectable>(selectable)).Lock();
    if (before.get() == selectable) return;
    if (before) before->OnSelected(false);
    if (selectable) selectable->OnSelected(true);
}

void Canvases::Step(float seconds) {
    _fitting = _canvases;
    for (Canvas* canvas : _fitting) canvas->Fit();
    LayOut();
    // Laying out may have called Rearrange(); if nothing changed, this returns at once.
    Arrange();
    for (Canvas* canvas : _canvases) canvas->SnapToPixels();

    // Each queue is swapped for an empty one before it is walked, so whatever is queued meanwhile
    // waits for the next frame.
    for (const Ref<Graphic>& fading : std::exchange(_fading, {}))
        if (const auto graphic = fading.Lock(); graphic && graphic->AdvanceFade(seconds)) _fading.push_back(fading);
    for (const Ref<Graphic>& dirty : std::exchange(_dirty, {}))
        if (const auto graphic = dirty.Lock()) Build(*graphic);
}

// What is laid out may change the size of what lies around it.
void Canvases::LayOut() {
    Arrange();
    if (std::exchange(_mayNeedLayout, false))
        for (Canvas* canvas : _canvases) canvas->LayOutIfRearranged();
    // Groups queued during a pass go into the next one. After four passes the rest wait for the
    // next frame, so groups that keep queueing each other can't hang this one.
    for (int pass = 0; pass < 4 && !_unlaid.empty(); ++pass) {
        const auto groups = std::exchange(_unlaid, {});
        for (auto group = groups.rbegin(); group != groups.rend(); ++group)
            if (const auto laid = group->Lock(); laid && laid->IsActive()) {
                LayoutGroup& layout = *laid;
                Guarded([&] { layout.LayOut(); }, "The component", typeid(layout));
            }
    }
}

void Canvases::Arrange() {
    const long arrangement = _scenes.Arrangement();
    // If _isArranged was false, the right side is skipped and the line below stores the number.
    // The flag is set before the canvases are arranged, so a Rearrange() during that still counts
    // for the next call.
    if (std::exchange(_isArranged, true) && std::exchange(_arrangement, arrangement) == arrangement) return;
    _arrangement = arrangement;
    _mayNeedLayout = true;
    for (Canvas* canvas : _canvases) canvas->Arrange();
}

void Canvases::Build(Graphic& graphic) {
    Guarded([&] { graphic.Build(_builder); }, "The mesh of", typeid(graphic));
    ++_builtGraphics;
}
