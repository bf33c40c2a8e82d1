#pragma once
#include "Injection/EntryPoints.h"
#include "Input/InputEvents.h"
#include "Messaging/MessageChannel.h"

#include <array>

class Clocks;
class Display;
class EventSystem;
class Input;
class IUiVisibilityCoordinator;

// Turns fingers, mouse, wheel and zoom keys into taps, presses, drags and pinches. What they do to the world is up to those
// who listen. A press that begins on the interface is ignored, and so is everything while world interaction is hidden.
class InputHandler final : public ITickable {
public:
    InputHandler(IPublisher<InputTapEvent>& tapPublisher, IPublisher<InputDragEvent>& dragPublisher,
                 IPublisher<InputPinchEvent>& pinchPublisher, IPublisher<InputPressEvent>& pressPublisher,
                 IUiVisibilityCoordinator& uiVisibility, const Input& input, const Display& display, const Clocks& clocks,
                 EventSystem* eventSystem);

    void Tick() override;

private:
    enum class GestureState { Idle, PointerDown, Dragging, Pinching };
    struct PointerState {
        int Id = 0;
        Vector2 Position{0};
        bool JustPressed = false, JustReleased = false, IsActive = false;
    };

    PointerState ReadPointerState() const;
    bool IsOverInterface(Vector2 point) const;
    void HandleSinglePointer();
    void HandleIdle(const PointerState& pointer);
    void HandlePointerDown(const PointerState& pointer);
    void HandleDragging(const PointerState& pointer);
    bool IsRollOnLifting(const PointerState& pointer, float travel) const;
    bool HasTwoFingers() const;
    void HandleTwoFingers();
    void HandleKeyboardZoom();
    void HandleScrollZoom();
    void EndKeyboardZoom();
    // Ends a press, drag or pinch that wasn't released. A drag ends with the given phase.
    void AbandonGesture(DragPhase dragEnding);
    bool IsMovingView() const { return _gestureState == GestureState::Dragging || _gestureState == GestureState::Pinching; }

    IPublisher<InputTapEvent>& _tapPublisher;
    IPublisher<InputDragEvent>& _dragPublisher;
    IPublisher<InputPinchEvent>& _pinchPublisher;
    IPublisher<InputPressEvent>& _pressPublisher;
    IUiVisibilityCoordinator& _uiVisibility;
    const Input& _input;
    const Display& _display;
    const Clocks& _clocks;
    EventSystem* _eventSystem;

    GestureState _gestureState = GestureState::Idle;
    Vector2 _pointerStartPosition{0}, _previousPointerPosition{0};
    float _accumulatedDistance = 0, _previousPinchDistance = 0;
    int _pointer = 0;  // whose press or drag this is
    std::array<int, 2> _pinchFingers{};
    bool _keyboardZoomActive = false;
};
