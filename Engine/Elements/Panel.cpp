/*
 * Keeps a tree of elements current, one update at a time: callbacks that are due, then running
 * transitions, then rounds of styling and layout until the layout is clean or the limit is
 * reached. Styling hands over the elements that began to move, which the next update advances.
 * Callbacks and handlers may change the tree or the queue along the way, so the queue is taken out
 * before it is walked, and elements are checked again for still belonging here.
 */
#include "Elements/Panel.h"

#include "Elements/FlexLayout.h"
#include "Elements/ScheduledItem.h"
#include "Elements/StyleSheet.h"
#include "Tasks/Guarded.h"

#include <algorithm>

#include <boost/container/small_vector.hpp>

// Handlers of layout events may change the layout again; the limit stops two that keep undoing each other.
constexpr int MostRounds = 8;

Panel::Panel(TextEngine& text) : _text(text) {
    _top->SetName("panel");
    _top->SetPicking(PickingMode::Ignore);
    _top->EnterPanel(*this);
}

// Someone may still share the top element, so its pointer back is cleared before the panel goes.
Panel::~Panel() {
    _top->Clear();
    _top->_panel = nullptr;
}

void Panel::SetSize(Vector2 units, float pixelsPerUnit) {
    if (_size == units && _pixelsPerUnit == pixelsPerUnit) return;
    _size = units;
    _pixelsPerUnit = pixelsPerUnit;
    _top->LayoutChanged();
    for (const auto& root : _top->_children) root->PlacementChanged();
}

Rect Panel::SafeArea() const {
    const Vector4& covered = _coveredEdges;
    return Rect::Between({covered.x, covered.y}, _size - Vector2(covered.z, covered.w));
}

void Panel::Update(double realTime) {
    _now = realTime;
    RunScheduled();
    AdvanceTransitions();
    // Styling comes first, so that layout it calls for is done in the same round. The loop ends at
    // the first round that finds the layout clean; what is left after eight waits for the next
    // update.
    for (int round = 0; round < MostRounds; ++round) {
        if (_top->_styling.Work != StylingWork::None || _top->_styling.HasWorkBelow) {
            _styles.Run(*_top, _now);
            _moving.insert(_moving.end(), _styles.Moving.begin(), _styles.Moving.end());
            _styles.Moving.clear();
        }
        if (!_top->_layout.IsDirty) break;
        ++_layoutPasses;
        FlexLayout layout;
        layout.Run(*_top, _size);
        SendGeometryEvents(layout.TakeMoved());
    }
    // Callbacks wait for a later pass than the one they were armed in: armed while this is 5, an
    // item runs at the earliest in the update that starts with 6, even without a delay.
    ++_pass;
}

void Panel::RunScheduled() {
    if (_scheduled.empty()) return;
    const auto items = std::exchange(_scheduled, {});
    // Cleared for the whole batch before the first callback, so that one arming a later item
    // queues it anew.
    for (const auto& item : items) item->_queuedBy = nullptr;
    for (const auto& item : items) {
        const Element* element = item->_element.GetElement();
        if (!item->_isArmed || !element || element->_panel != this) continue;
        if (!item->_owner.IsAlive()) {
            item->Pause();
            continue;
        }
        const bool isDue = item->_armedInPass < _pass && _now >= item->_dueAt;
        // A repeating item is queued before its callback, which may still pause it. Its due time
        // stays: armed at 10 with a delay of 0.5, it runs in each update from 10.5 on while it
        // remains armed.
        if (!isDue || item->_repeats) Enqueue(item);
        if (!isDue) continue;
        // Disarmed first; otherwise a callback that arms its own item again would have that
        // undone.
        if (!item->_repeats) item->Pause();
        Guarded(item->_run, "A scheduled callback");
    }
}

void Panel::AdvanceTransitions() {
    if (_moving.empty()) return;
    _advancing.swap(_moving);
    // Collected here and sent after the loop, so that handlers find the whole batch advanced.
    boost::container::small_vector<std::pair<std::shared_ptr<Element>, TransitionEndEvent>, 16> ends;
    for (const auto& element : _advancing) {
        if (element->_panel != this) continue;
        auto& styling = element->_styling;
        styling.IsMoving = false;
        if (!styling.Transitions.IsRunning()) continue;
        auto progress = styling.Transitions.Advance(_now, styling.Shown);
        element->Restyled(progress.Effect);
        if (progress.AffectsDescendants)
            for (const auto& child : element->_children) child->StylingChanged(StylingWork::Values);
        if (styling.Transitions.IsRunning()) {
            styling.IsMoving = true;
            _moving.push_back(element);
        }
        if (progress.Ended.none()) continue;
        TransitionEndEvent end;
        end.Properties = progress.Ended;
        ends.emplace_back(element, std::move(end));
    }
    _advancing.clear();
    // The handler of an earlier end may have removed the element.
    for (auto& [element, end] : ends)
        if (element->_panel == this) element->Send(end);
}

void Panel::SendGeometryEvents(std::vector<std::shared_ptr<Element>> moved) {
    for (const auto& element : moved) {
        if (element->_panel != this || !element->IsShown()) continue;
        GeometryChangedEvent event;
        // Compared with the bounds last reported, not with the last layout: an element that moved
        // from 10 to 20 and back while hidden sends nothing.
        event.Before = std::exchange(element->_layout.ReportedBounds, element->_layout.Bounds);
        event.After = element->_layout.Bounds;
        if (event.Before != event.After) element->Send(event);
    }
}

void Panel::Schedule(const std::shared_ptr<ScheduledItem>& item) {
    item->_armedInPass = _pass;
    item->_dueAt = _now + item->_delay;
    Enqueue(item);
}

// The mark in the item keeps it from being queued twice; arming it again while queued only changes
// its times.
void Panel::Enqueue(const std::shared_ptr<ScheduledItem>& item) {
    if (std::exchange(item->_queuedBy, this) != this) _scheduled.push_back(item);
}

void Panel::RegisterSheet(std::shared_ptr<const StyleSheet> sheet) {
    if (std::ranges::find(_sheets, sheet) == _sheets.end()) _sheets.push_back(std::move(sheet));
}

bool Panel::AffectsDescendants(std::string_view word) const {
    return std::ranges::any_of(_sheets, [word](const auto& sheet) { return sheet->AffectsDescendants(word); });
}

// True means that a shown element was sent the event, whether or not it did anything with it.
bool Panel::SendBack() {
    const auto focused = _focused.lock();
    if (!focused || focused->_panel != this || !focused->IsShown()) return false;
    focused->Send(BackEvent());
    return true;
}

void ScheduledItem::Arm(double afterSeconds, bool repeats) {
    Element* element = _element.GetElement();
    if (!element) return;
    _delay = afterSeconds;
    _repeats = repeats;
    if (!std::exchange(_isArmed, true)) element->_scheduled.push_back(shared_from_this());
    if (element->_panel) element->_panel->Schedule(shared_from_this());
}

// The panel's queue is not searched; RunScheduled drops the item when it finds it disarmed.
void ScheduledItem::Pause() {
    if (!std::exchange(_isArmed, false)) return;
    if (Element* element = _element.GetElement()) std::erase(element->_scheduled, shared_from_this());
}
