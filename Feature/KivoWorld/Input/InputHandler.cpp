/*
 * Reads touches, mouse, wheel and keys once in each Tick and publishes what they amount to. Zoom
 * keys and wheel come first, then two fingers, and only without those a single pointer.
 * _gestureState carries a gesture from frame to frame: a press becomes a tap or a drag, and a
 * second finger turns either into a pinch. Keyboard zoom has its own flag, since it runs over many
 * frames without being a gesture of the pointer.
 */
#include "Input/InputHandler.h"

#include "Canvas/EventSystem.h"
#include "Display/Display.h"
#include "Input/Input.h"
#include "Loop/Clocks.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float DragDeadZone = 8;  // pixels of travel in all, not of distance from the start
// A finger that held still rolls a little as it lifts: up to this part of the screen's height. What jumps farther in its last
// frame is a swipe that a slow frame has swallowed.
constexpr float LongestRoll = 0.03f;
// Keys and wheel stand in for two fingers that part by so many pixels.
constexpr float KeyboardZoomSpeed = 2000;  // each second
constexpr float ScrollZoomSpeed = 500;     // each notch
constexpr float WheelDeadZone = 0.001f;

}  // namespace

InputHandler::InputHandler(IPublisher<InputTapEvent>& tapPublisher, IPublisher<InputDragEvent>& dragPublisher,
                           IPublisher<InputPinchEvent>& pinchPublisher, IPublisher<InputPressEvent>& pressPublisher,
                           IUiVisibilityCoordinator& uiVisibility, const Input& input, const Display& display,
                           const Clocks& clocks, EventSystem* eventSystem)
    : _tapPublisher(tapPublisher),
      _dragPublisher(dragPublisher),
      _pinchPublisher(pinchPublisher),
      _pressPublisher(pressPublisher),
      _uiVisibility(uiVisibility),
      _input(input),
      _display(display),
      _clocks(clocks),
      _eventSystem(eventSystem) {}

// When interaction is hidden, whatever is under way is closed first, so that listeners who heard a
// beginning also hear an end. A drag ends with Cancel here, not with End as when its finger is
// lost.
void InputHandler::Tick() {
    if (!_uiVisibility.IsVisible(UiElement::WorldInteraction, true)) {
        AbandonGesture(DragPhase::Cancel);
        EndKeyboardZoom();
        return;
    }
    // The keys go before the wheel, which checks _keyboardZoomActive and stays out while they
    // zoom.
    HandleKeyboardZoom();
    HandleScrollZoom();
    if (HasTwoFingers()) return HandleTwoFingers();
    const bool wasIdle = _gestureState == GestureState::Idle;
    HandleSinglePointer();
    // With quick thumbs, the next press begins in the frame in which the last one ends.
    if (!wasIdle && _gestureState == GestureState::Idle) HandleSinglePointer();
}

// The mouse counts only while there are no touches. When idle, a finger must have begun in this
// frame to be taken; after that, only the finger in _pointer is followed, and others are passed
// over. If it is gone, the empty state returned has IsActive false, and the gesture is abandoned.
InputHandler::PointerState InputHandler::ReadPointerState() const {
    const auto& touches = _input.Touches();
    if (touches.empty())
        return {EventSystem::Mouse, _input.MousePosition(), _input.WentDown(), _input.WentUp(),
                _input.IsHeld() || _input.WentUp()};
    const auto isMeant = [this](const Touch& touch) {
        return _gestureState == GestureState::Idle ? touch.Phase == TouchPhase::Began : touch.FingerId == _pointer;
    };
    const auto touch = std::ranges::find_if(touches, isMeant);
    if (touch == touches.end()) return {};
    // One that the system took away has vanished: it was no tap.
    return {touch->FingerId, touch->Position, touch->Phase == TouchPhase::Began, touch->Phase == TouchPhase::Ended,
            touch->Phase != TouchPhase::Canceled};
}

bool InputHandler::IsOverInterface(Vector2 point) const { return _eventSystem && _eventSystem->IsOverInterface(point); }

// A pinch that gets here has lost a finger and is ended. The finger left behind doesn't start a
// press, since HandleIdle wants one that has just gone down.
void InputHandler::HandleSinglePointer() {
    const PointerState pointer = ReadPointerState();
    if (_gestureState == GestureState::Idle) return HandleIdle(pointer);
    if (_gestureState == GestureState::Pinching || !pointer.IsActive) return AbandonGesture(DragPhase::End);
    if (_gestureState == GestureState::PointerDown) return HandlePointerDown(pointer);
    HandleDragging(pointer);
}

// A press on the interface leaves the state at Idle, so the rest of that touch is ignored too,
// even if it slides out over the world.
void InputHandler::HandleIdle(const PointerState& pointer) {
    if (!pointer.JustPressed || IsOverInterface(pointer.Position)) return;
    _pointerStartPosition = _previousPointerPosition = pointer.Position;
    _accumulatedDistance = 0;
    _pointer = pointer.Id;
    _gestureState = GestureState::PointerDown;
    _pressPublisher.Publish({PressPhase::Down, pointer.Position});
}

void InputHandler::HandlePointerDown(const PointerState& pointer) {
    // The exchange stores the new position and yields the old one, so delta is the movement of
    // this frame alone.
    const Vector2 delta = pointer.Position - std::exchange(_previousPointerPosition, pointer.Position);
    // Travel adds up whatever its direction: 5 pixels out and 4 back make 9, which is a drag,
    // though the finger is 1 pixel from its start. Exactly 8 is still a press.
    if (const float travel = Length(delta); !IsRollOnLifting(pointer, travel)) _accumulatedDistance += travel;
    if (_accumulatedDistance > DragDeadZone) {
        _gestureState = GestureState::Dragging;
        // The press is called off before the drag begins, so a listener never holds both at once.
        _pressPublisher.Publish({PressPhase::Cancel, pointer.Position});
        _dragPublisher.Publish({DragPhase::Begin, pointer.Position, delta});
        if (pointer.JustReleased) HandleDragging(pointer);  // a slow frame can hold a whole swipe
        return;
    }
    if (!pointer.JustReleased) return;
    _gestureState = GestureState::Idle;
    // The tap is placed where the finger went down, so a roll on lifting can't move it to a
    // neighbour. It goes out before the Up, an order that IPressInteractionBehaviour promises.
    _tapPublisher.Publish({_pointerStartPosition});
    _pressPublisher.Publish({PressPhase::Up, pointer.Position});
}

// On a screen 1000 pixels high, up to 30 pixels in the frame of release count as a roll. With 31,
// the press becomes a drag that begins and ends in that frame.
bool InputHandler::IsRollOnLifting(const PointerState& pointer, float travel) const {
    return pointer.JustReleased && travel <= LongestRoll * _display.Size().y;
}

void InputHandler::HandleDragging(const PointerState& pointer) {
    if (pointer.JustReleased) {
        _gestureState = GestureState::Idle;
        // No Move is sent for the last frame; its movement shows only in the position given with
        // End.
        _dragPublisher.Publish({DragPhase::End, pointer.Position});
        return;
    }
    const Vector2 delta = pointer.Position - std::exchange(_previousPointerPosition, pointer.Position);
    _dragPublisher.Publish({DragPhase::Move, pointer.Position, delta});
}

// To begin a pinch, two fingers must still be down. Once it runs, a finger that is just lifting
// counts as well, so the pinch lasts until fewer than two touches are listed.
bool InputHandler::HasTwoFingers() const {
    const auto& touches = _input.Touches();
    if (_gestureState == GestureState::Pinching) return touches.size() > 1;
    return std::ranges::count_if(touches, [](const Touch& touch) {
               return touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Canceled;
           }) > 1;
}

void InputHandler::HandleTwoFingers() {
    const Touch &first = _input.Touches()[0], &second = _input.Touches()[1];
    const float distance = Distance(first.Position, second.Position);
    // Distance and fingers are stored in every frame with two fingers, even if no pinch comes of
    // it, so that the first Update has something to compare with.
    const float delta = distance - std::exchange(_previousPinchDistance, distance);
    const std::array fingers{first.FingerId, second.FingerId};
    const bool isSamePair = std::exchange(_pinchFingers, fingers) == fingers;
    // A new pair of fingers yields 0. If a pair 200 pixels apart gave way to one 500 apart, the
    // difference of 300 would make the view jump.
    if (_gestureState == GestureState::Pinching) return _pinchPublisher.Publish({PinchPhase::Update, isSamePair ? delta : 0});
    if (_gestureState == GestureState::Idle) {
        // From Idle, at least one finger must have just gone down, and both must be off the
        // interface. A press or drag already under way skips this, as its finger began on the
        // world.
        const bool hasBegun = std::ranges::count(_input.Touches(), TouchPhase::Began, &Touch::Phase) > 0;
        if (!hasBegun || IsOverInterface(first.Position) || IsOverInterface(second.Position)) return;  // they move a list
    }
    AbandonGesture(DragPhase::End);
    _gestureState = GestureState::Pinching;
    _pinchPublisher.Publish({PinchPhase::Begin});
}

void InputHandler::AbandonGesture(DragPhase dragEnding) {
    // The last known position is used below, because the pointer may already be gone.
    const GestureState state = std::exchange(_gestureState, GestureState::Idle);
    if (state == GestureState::Idle) return;
    if (state == GestureState::Pinching) return _pinchPublisher.Publish({PinchPhase::End});
    if (state == GestureState::Dragging) _dragPublisher.Publish({dragEnding, _previousPointerPosition});
    _pressPublisher.Publish({PressPhase::Cancel, _previousPointerPosition});
}

void InputHandler::HandleKeyboardZoom() {
    const bool zoomsIn = _input.IsHeld("=") || _input.IsHeld("keypad +");
    const bool zoomsOut = _input.IsHeld("-") || _input.IsHeld("keypad -");
    // A drag or pinch of the fingers ends the keyboard zoom, as letting go of the keys does. If
    // keys for both directions are held, zooming in wins.
    if (IsMovingView() || !(zoomsIn || zoomsOut)) return EndKeyboardZoom();
    if (!std::exchange(_keyboardZoomActive, true)) _pinchPublisher.Publish({PinchPhase::Begin});
    // Multiplied by the frame's time, so the speed doesn't hang on the frame rate: a frame of 0.02
    // seconds gives 40 pixels.
    _pinchPublisher.Publish({PinchPhase::Update, (zoomsIn ? KeyboardZoomSpeed : -KeyboardZoomSpeed) * _clocks.Delta()});
}

void InputHandler::EndKeyboardZoom() {
    if (std::exchange(_keyboardZoomActive, false)) _pinchPublisher.Publish({PinchPhase::End});
}

// The wheel has no moment of release, so each movement is a whole pinch in one frame. The checks
// keep it from falling inside a pinch that is still open.
void InputHandler::HandleScrollZoom() {
    if (IsMovingView() || _keyboardZoomActive || std::abs(_input.Wheel()) <= WheelDeadZone) return;
    if (IsOverInterface(_input.MousePosition())) return;  // a list scrolls there
    _pinchPublisher.Publish({PinchPhase::Begin});
    _pinchPublisher.Publish({PinchPhase::Update, _input.Wheel() * ScrollZoomSpeed});
    _pinchPublisher.Publish({PinchPhase::End});
}
