#pragma once
#include "Maths/Vector.h"

#include <functional>

class DesktopHost;

// Makes gestures out of real touches. Places are pixels from the lower left corner of the screen.
class Hand {
public:
    // `pass` lets at least one frame and so many seconds go by.
    Hand(DesktopHost& host, int finger, std::function<void(double seconds)> pass)
        : _host(host), _finger(finger), _pass(std::move(pass)) {}
    Hand(const Hand&) = delete;
    ~Hand();  // cancels a gesture that couldn't be finished

    // These three take no time.
    void Down(Vector2 place);
    void Move(Vector2 place);
    void Up(Vector2 place);

    void Press(Vector2 place, double seconds);
    // Goes down and moves just past the dead zone, so that whatever follows the finger has begun to.
    void BeginDrag(Vector2 from, Vector2 towards);
    // Rests before it lifts, so that nothing is flung.
    void FinishDrag(Vector2 to, double seconds);

private:
    DesktopHost& _host;
    int _finger;
    std::function<void(double)> _pass;
    Vector2 _place{0};
    bool _isInGesture = false;
};
