// Turns one finger or the mouse into presses and drags on the plane of the board. A press over the interface isn't for the board.
#pragma once
#include "Display/Camera.h"
#include "Input/Input.h"
#include "Messaging/Event.h"

class Clocks;
class EventSystem;

class ChessInputRecognizer final : public Component, public IUpdate {
public:
    // Each tells the point on the board's plane. A drag begins once the pointer has left the place of the press.
    Event<Vector3> Pressed, DragBegan, Dragged, Released;
    // The press ends without having meant anything: the system has taken the finger away, or another one counts instead.
    Event<> Cancelled;

    bool IsPointerDown() const { return _pointerDown; }
    bool IsDragging() const { return _dragging; }

    void Update() override;

protected:
    void OnCreated() override;

private:
    static constexpr int NoFinger = -1;

    void ReadTouches();
    void FollowFinger();
    void ReadMouse();
    bool TakesNewFinger() const;
    bool IsOverInterface(Vector2 screenPoint) const;
    Vector3 ToBoard(Vector2 screenPoint) const;
    void Press(const Vector3& at);
    void Hold(const Vector3& at);
    void Release(const Vector3& at);
    void Cancel();
    void Forget();

    Ref<Camera> _camera;
    float _dragThreshold = 0.15f;  // in squares

    const Input* _input = nullptr;
    const Clocks* _clocks = nullptr;
    EventSystem* _interface = nullptr;
    bool _pointerDown = false, _dragging = false;
    Vector3 _pressWorld{0};
    double _pressTime = 0;
    int _fingerId = NoFinger;

public:
    using Serialised = Members<ChessInputRecognizer, &ChessInputRecognizer::_camera, &ChessInputRecognizer::_dragThreshold>;
};
