#include "Board/ChessInputRecognizer.h"

#include "Canvas/EventSystem.h"
#include "Runtime/Engine.h"

void ChessInputRecognizer::OnCreated() {
    _input = &GetEngine().Get<Input>();
    _interface = GetEngine().GetScope().Find<EventSystem>();
    if (!_camera) _camera = Camera::Main(GetEngine());
}

void ChessInputRecognizer::Update() {
    if (!_camera) return;
    const bool mouseIsDown = _pointerDown && _fingerId == NoFinger;
    const bool hasTouches = _fingerId != NoFinger || !_input->Touches().empty();
    if (hasTouches && !mouseIsDown)
        ReadTouches();
    else
        ReadMouse();
}

void ChessInputRecognizer::ReadTouches() {
    bool wasHandled = false;
    for (const Touch& touch : std::vector(_input->Touches())) {
        if (_fingerId == NoFinger) {
            const bool isNew = touch.Phase == TouchPhase::Began && !(_interface && _interface->IsOverInterface(touch.Position));
            if (!isNew) continue;
            _fingerId = touch.FingerId;
            wasHandled = true;
            Press(ToBoard(touch.Position));
        } else if (touch.FingerId == _fingerId) {
            wasHandled = true;
            const bool hasEnded = touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Canceled;
            hasEnded ? Release(ToBoard(touch.Position)) : Hold(ToBoard(touch.Position));
        }
    }
    if (_fingerId != NoFinger && !wasHandled) Release(_lastWorld);  // it vanished without a last word
}

void ChessInputRecognizer::ReadMouse() {
    const Vector2 position = _input->MousePosition();
    if (_input->WentDown() && !(_interface && _interface->IsOverInterface(position))) Press(ToBoard(position));
    if (!_pointerDown) return;
    if (_input->IsHeld()) Hold(ToBoard(position));
    if (_input->WentUp()) Release(ToBoard(position));
}

// The camera looks straight at the board, so its distance is the depth of every square.
Vector3 ChessInputRecognizer::ToBoard(Vector2 screenPoint) const {
    const auto camera = _camera.Lock();
    Vector3 world = camera->ScreenToWorld({screenPoint, -camera->GetTransform().Position().z});
    world.z = 0;
    return world;
}

void ChessInputRecognizer::Press(const Vector3& at) {
    _pressWorld = _lastWorld = at;
    _pointerDown = true;
    _dragging = false;
    Pressed.Raise(at);
}

void ChessInputRecognizer::Hold(const Vector3& at) {
    _lastWorld = at;
    if (!_dragging) {
        if (Distance(Vector2(at), Vector2(_pressWorld)) <= _dragThreshold) return;
        _dragging = true;
        DragBegan.Raise(at);
    }
    if (_dragging) Dragged.Raise(at);
}

void ChessInputRecognizer::Release(const Vector3& at) {
    _fingerId = NoFinger;
    _pointerDown = _dragging = false;
    Released.Raise(at);
}
