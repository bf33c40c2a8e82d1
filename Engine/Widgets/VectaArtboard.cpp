/*
 * Keeps an artboard's clock, its planned actions and its revision. Advance runs what falls due and
 * moves the time; whatever alters the picture raises the revision, by which others see that it
 * must be drawn again.
 */
#include "Widgets/VectaArtboard.h"

#include "Display/Texture.h"

#include <algorithm>

// Properties may outlive the artboard in the hands of those who looked them up.
std::function<void()> VectaArtboard::RepaintCallback() {
    return [artboard = Ref<VectaArtboard>(*this)] {
        if (const auto alive = artboard.Lock()) alive->Changed();
    };
}

void VectaArtboard::Resize(Vector2 size) {
    const bool hasArea = size.x > 0 && size.y > 0;
    if (!hasArea || Distance(size, _size) < 0.01f) return;
    _size = size;
    Changed();
}

void VectaArtboard::Start(Moment& moment, float seconds) {
    moment = _time;
    MoveFor(seconds);
}

void VectaArtboard::MoveFor(float seconds) {
    _movesUntil = std::max(_movesUntil, _time + seconds);
    Changed();
}

void VectaArtboard::After(float seconds, std::function<void()> action) {
    _planned.push_back({_time + seconds, std::move(action)});
}

void VectaArtboard::Advance(float seconds) {
    // Asked before the clock moves, so the step that passes the end still shows the final pose.
    if (_time < _movesUntil) Changed();
    const double end = _time + seconds;
    while (true) {
        const auto next = std::ranges::min_element(_planned, {}, &Planned::Due);
        if (next == _planned.end() || next->Due > end) break;
        // Taken out first, since the action may plan another and so move the list's items.
        const Planned planned = std::move(*next);
        _planned.erase(next);
        // A movement started by the action thus counts from the due time, not from the frame's
        // end.
        _time = std::max(_time, planned.Due);
        planned.Action();
        Changed();
    }
    _time = end;
}

bool VectaArtboard::IsHit(Vector2 point) {
    Picture spot(1, 1);
    VectorPainter painter(spot);
    painter.Move(Vector2(0.5f) - point);
    Draw(painter);
    return spot.At(0, 0) >> 24 > 0;
}
