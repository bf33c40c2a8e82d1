/*
 * Polls the input on each update and turns it into a press, then perhaps a drag, then a release or
 * a cancellation. One pointer counts at a time: a finger is followed by its id, and a press
 * without an id is the mouse's. Screen points are projected onto the plane z = 0 before they are
 * raised. Forget clears the state before Released and Cancelled go out, so their listeners already
 * find the pointer up.
 */
#include "Board/ChessInputRecognizer.h"

#include "Board/ChessBoardGrid.h"
#include "Canvas/EventSystem.h"
#include "Runtime/Engine.h"

// A finger that has kept still for so long is a thumb that holds the device.
static constexpr double RestSeconds = 0.5;

void ChessInputRecognizer::OnCreated() {
    _input = &GetEngine().Get<Input>();
    _clocks = &GetEngine().Get<Clocks>();
    _interface = GetEngine().GetScope().Find<EventSystem>();
    if (!_camera) _camera = Camera::Main(GetEngine());
}

void ChessInputRecognizer::Update() {
    if (!_camera) return;
    // A mouse press is followed to its end even if touches appear meanwhile. A followed finger
    // keeps touch reading on even when the list is empty, so that its loss gets noticed and
    // cancelled.
    const bool mouseIsDown = _pointerDown && _fingerId == NoFinger;
    const bool hasTouches = _fingerId != NoFinger || !_input->Touches().empty();
    if (hasTouches && !mouseIsDown)
        ReadTouches();
    else
        ReadMouse();
}

void ChessInputRecognizer::ReadTouches() {
    if (_fingerId != NoFinger) FollowFinger();
    // Works on a copy, since Press and Cancel run listeners in the middle of the loop.
    for (const Touch& touch : std::vector(_input->Touches())) {
        if (touch.Phase != TouchPhase::Began || !TakesNewFinger() || IsOverInterface(touch.Position)) continue;
        if (_pointerDown) Cancel();
        _fingerId = touch.FingerId;
        Press(ToBoard(touch.Position));
    }
}

void ChessInputRecognizer::FollowFinger() {
    const Touch* touch = _input->FindTouch(_fingerId);
    if (!touch || touch->Phase == TouchPhase::Canceled) return Cancel();
    const Vector3 at = ToBoard(touch->Position);
    touch->Phase == TouchPhase::Ended ? Release(at) : Hold(at);
}

// The first finger keeps its press, unless it only rests on the glass.
bool ChessInputRecognizer::TakesNewFinger() const {
    if (!_pointerDown) return true;
    // A press that isn't a drag gives way if it began off the squares or is older than
    // RestSeconds: on a square it holds at 0.4 seconds and yields at 0.6.
    return !_dragging && (!ChessBoardGrid::WorldToSquare(_pressWorld) || _clocks->Game() - _pressTime > RestSeconds);
}

bool ChessInputRecognizer::IsOverInterface(Vector2 screenPoint) const {
    return _interface && _interface->IsOverInterface(screenPoint);
}

void ChessInputRecognizer::ReadMouse() {
    const Vector3 at = ToBoard(_input->MousePosition());
    if (_input->WentDown() && !IsOverInterface(_input->MousePosition())) return Press(at);
    if (!_pointerDown) return;
    if (_input->WentUp()) return Release(at);
    // Neither held nor just let go means that the release was missed, so the press must not count
    // as one.
    _input->IsHeld() ? Hold(at) : Cancel();
}

// The camera looks straight at the board, so its distance is the depth of every square.
Vector3 ChessInputRecognizer::ToBoard(Vector2 screenPoint) const {
    const auto camera = _camera.Lock();
    Vector3 world = camera->ScreenToWorld({screenPoint, -camera->GetTransform().Position().z});
    world.z = 0;
    return world;
}

void ChessInputRecognizer::Press(const Vector3& at) {
    _pressWorld = at;
    _pressTime = _clocks->Game();
    _pointerDown = true;
    Pressed.Raise(at);
}

void ChessInputRecognizer::Hold(const Vector3& at) {
    if (!_dragging) {
        // The threshold guards only the start. Once dragging, a pointer that comes back near the
        // press still raises Dragged.
        if (Distance(Vector2(at), Vector2(_pressWorld)) <= _dragThreshold) return;
        _dragging = true;
        DragBegan.Raise(at);
    }
    if (_dragging) Dragged.Raise(at);
}

void ChessInputRecognizer::Release(const Vector3& at) {
    Forget();
    Released.Raise(at);
}

void ChessInputRecognizer::Cancel() {
    Forget();
    Cancelled.Raise();
}

void ChessInputRecognizer::Forget() {
    _fingerId = NoFinger;
    _pointerDown = _dragging = false;
}
