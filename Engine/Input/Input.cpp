/*
 * Queues events as they come in and turns them, once a frame, into a snapshot. The event methods
 * only append to _waiting; Step() clears what belonged to the last frame, then has Take() apply
 * events in order until one is refused. That event and those behind it wait for the next frame,
 * which keeps their order and shows the press and release of a finger or button in different
 * frames.
 */
#include "Input/Input.h"

#include "Loop/Loop.h"

#include <algorithm>

Input::Input(Loop& loop) {
    loop.On(Phase::Input, *this, [this] { Step(); });
}

void Input::FingerDown(int fingerId, Vector2 position) { _waiting.push_back({Kind::FingerDown, fingerId, position}); }
void Input::FingerMove(int fingerId, Vector2 position) { _waiting.push_back({Kind::FingerMove, fingerId, position}); }
void Input::FingerUp(int fingerId, Vector2 position) { _waiting.push_back({Kind::FingerUp, fingerId, position}); }
void Input::FingerCancel(int fingerId) { _waiting.push_back({Kind::FingerCancel, fingerId}); }
void Input::MouseMove(Vector2 position) { _waiting.push_back({Kind::MouseMove, 0, position}); }
void Input::MouseDown(MouseButton button, Vector2 position) { _waiting.push_back({Kind::MouseDown, int(button), position}); }
void Input::MouseUp(MouseButton button, Vector2 position) { _waiting.push_back({Kind::MouseUp, int(button), position}); }
void Input::TurnWheel(float notches) { _waiting.push_back({.What = Kind::Wheel, .Notches = notches}); }
void Input::KeyDown(std::string_view key) { _waiting.push_back({.What = Kind::KeyDown, .Text = std::string(key)}); }
void Input::KeyUp(std::string_view key) { _waiting.push_back({.What = Kind::KeyUp, .Text = std::string(key)}); }
void Input::Type(std::string_view text) { _waiting.push_back({.What = Kind::Text, .Text = std::string(text)}); }

// The pointer is good only until the next Step(), which may erase or move touches.
const Touch* Input::FindTouch(int fingerId) const {
    const auto found = std::ranges::find(_touches, fingerId, &Touch::FingerId);
    return found == _touches.end() ? nullptr : &*found;
}

// A quick tap begins in one frame and ends in the next, so that nobody who looks once a frame misses half of it.
void Input::Step() {
    BeginFrame();
    // Take() changes the snapshot while the search runs, and a refused event must leave it
    // untouched, since it is offered again next frame. For a tap queued as down and up, the down
    // adds a touch that has Began, the up is refused, and the next Step() applies it.
    const auto refused = std::ranges::find_if_not(_waiting, [this](const Event& event) { return Take(event); });
    _waiting.erase(_waiting.begin(), refused);
    // Goes up by one at most in a frame, also when mouse and finger are pressed together.
    if (WasPressed()) ++_presses;
}

// Only the touch at the front counts, so a second finger put down beside it is no press.
bool Input::WasPressed() const { return WentDown() || (!_touches.empty() && _touches.front().Phase == TouchPhase::Began); }

void Input::BeginFrame() {
    // Ended touches have been visible for one frame by now. They must go before the loop below,
    // which would turn them into resting fingers.
    std::erase_if(_touches,
                  [](const Touch& touch) { return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Canceled; });
    for (auto& touch : _touches) {
        touch.Phase = TouchPhase::Stationary;
        touch.Delta = Vector2(0);
    }
    for (auto& button : _buttons) button.WentDown = button.WentUp = false;
    _wheel = 0;
    _pressedKeys.clear();
    _typed.clear();
}

bool Input::Take(const Event& event) {
    switch (event.What) {
        case Kind::FingerDown:
        case Kind::FingerMove:
        case Kind::FingerUp:
        case Kind::FingerCancel:
            return TakeFinger(event);
        case Kind::MouseDown:
        case Kind::MouseUp:
            return TakeButton(event);
        case Kind::MouseMove:
            if (std::ranges::any_of(_buttons, &Button::WentDown)) return false;  // a press is seen where it happened
            _mouse = event.Position;
            break;
        case Kind::Wheel:
            _wheel += event.Notches;
            break;
        case Kind::KeyDown:
            // A key that repeats while held is already in _heldKeys and doesn't count as pressed
            // again, but a repeated backspace still reaches the typed text.
            if (_heldKeys.insert(event.Text).second) _pressedKeys.insert(event.Text);
            if (event.Text == "backspace") _typed += '\b';
            break;
        case Kind::KeyUp:
            _heldKeys.erase(event.Text);
            break;
        case Kind::Text:
            _typed += event.Text;
            break;
    }
    return true;
}

bool Input::TakeFinger(const Event& event) {
    const auto touch = std::ranges::find(_touches, event.Id, &Touch::FingerId);
    const bool isDown = event.What == Kind::FingerDown;
    // Moves and ends of a finger that isn't known are used up without effect.
    if (touch == _touches.end()) {
        if (isDown) _touches.push_back({.FingerId = event.Id, .Position = event.Position});
        return true;
    }
    const bool hasEnded = touch->Phase == TouchPhase::Ended || touch->Phase == TouchPhase::Canceled;
    // A new down for a finger that ended in this frame waits until the old touch is gone, because
    // the id can stand for one touch only. A second down of a resting finger, or anything else
    // after its end, is dropped.
    if (isDown || hasEnded) return !(isDown && hasEnded);
    // Began has to last a whole frame, so even a move waits.
    if (touch->Phase == TouchPhase::Began) return false;
    if (event.What != Kind::FingerCancel) {
        // Several moves in a frame add up: from x = 10 to 13 and then 18 gives a Delta of 8. An up
        // that follows keeps that sum.
        touch->Delta += event.Position - touch->Position;
        touch->Position = event.Position;
    }
    touch->Phase = event.What == Kind::FingerMove ? TouchPhase::Moved
                   : event.What == Kind::FingerUp ? TouchPhase::Ended
                                                  : TouchPhase::Canceled;
    return true;
}

bool Input::TakeButton(const Event& event) {
    auto& button = _buttons[std::size_t(event.Id)];
    // One change a frame for each button, so that WentDown and WentUp are never both set.
    if (button.WentDown || button.WentUp) return false;
    _mouse = event.Position;
    const bool isDown = event.What == Kind::MouseDown;
    // A repeated down or up moves the mouse but isn't reported as a change.
    if (button.Held == isDown) return true;
    button.Held = isDown;
    (isDown ? button.WentDown : button.WentUp) = true;
    return true;
}
