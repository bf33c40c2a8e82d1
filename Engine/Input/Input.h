#pragma once
#include "Maths/Vector.h"
#include "Tasks/Living.h"

#include <array>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class Loop;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// A finger on the screen, or one that has just left it.
struct Touch {
    int FingerId = 0;
    Vector2 Position{0};
    Vector2 Delta{0};  // since the frame before
    TouchPhase Phase = TouchPhase::Began;
};

enum class MouseButton { Left, Right, Middle };

// What mouse, fingers and keyboard do, as a snapshot that stays the same during a frame.
// Positions are pixels from the lower left corner of the screen. Fingers don't appear as a mouse.
class Input final : public Living {
public:
    Input() = default;
    // Steps at the start of each frame.
    explicit Input(Loop& loop);

    // Applies the events since the last call to make this frame's snapshot.
    void Step();

    const std::vector<Touch>& Touches() const { return _touches; }
    const Touch* FindTouch(int fingerId) const;

    Vector2 MousePosition() const { return _mouse; }
    float Wheel() const { return _wheel; }  // notches this frame, positive away from the learner
    bool IsHeld(MouseButton button = MouseButton::Left) const { return _buttons[Index(button)].Held; }
    bool WentDown(MouseButton button = MouseButton::Left) const { return _buttons[Index(button)].WentDown; }
    bool WentUp(MouseButton button = MouseButton::Left) const { return _buttons[Index(button)].WentUp; }

    // Presses of the left mouse button or the first finger, which whole-screen taps listen to. Counted, so that one can be told
    // from the next.
    bool WasPressed() const;
    int PressCount() const { return _presses; }

    // Keys by name in lower case: "escape", "a", "left", "page up".
    bool IsHeld(std::string_view key) const { return _heldKeys.contains(key); }
    bool WentDown(std::string_view key) const { return _pressedKeys.contains(key); }
    const std::string& TypedText() const { return _typed; }  // in this frame; each backspace, also a repeated one, is a '\b'

    // Where events come in, from a window, an embedding app or a script. They count from the next Step() on.
    void FingerDown(int fingerId, Vector2 position);
    void FingerMove(int fingerId, Vector2 position);
    void FingerUp(int fingerId, Vector2 position);
    void FingerCancel(int fingerId);
    void MouseMove(Vector2 position);
    void MouseDown(MouseButton button, Vector2 position);
    void MouseUp(MouseButton button, Vector2 position);
    void TurnWheel(float notches);
    void KeyDown(std::string_view key);
    void KeyUp(std::string_view key);
    void Type(std::string_view text);

private:
    enum class Kind {
        FingerDown,
        FingerMove,
        FingerUp,
        FingerCancel,
        MouseMove,
        MouseDown,
        MouseUp,
        Wheel,
        KeyDown,
        KeyUp,
        Text
    };
    struct Event {
        Kind What;
        int Id = 0;  // the finger or the mouse button
        Vector2 Position{0};
        float Notches = 0;
        std::string Text{};
    };
    struct Button {
        bool Held = false, WentDown = false, WentUp = false;
    };

    static std::size_t Index(MouseButton button) { return std::size_t(button); }
    void BeginFrame();
    bool Take(const Event& event);
    bool TakeFinger(const Event& event);
    bool TakeButton(const Event& event);

    std::vector<Event> _waiting;
    std::vector<Touch> _touches;
    Vector2 _mouse{0};
    float _wheel = 0;
    std::array<Button, 3> _buttons;
    int _presses = 0;
    std::set<std::string, std::less<>> _heldKeys, _pressedKeys;
    std::string _typed;
};
