/*
 * Builds presses and drags from single touch events and lets frames pass between them through the
 * callback it was given. A drag has two halves: BeginDrag leaves the finger down at _place, and
 * FinishDrag goes on from there. If the second half isn't reached, the destructor cancels the
 * touch.
 */
#include "Script/Hand.h"

#include "Elements/Documents.h"
#include "Host/DesktopHost.h"

#include <cmath>

namespace {

// The widest dead zones are 10 pixels on a canvas and 8 units in a document.
constexpr float DeadZonePixels = 11, DeadZoneUnits = 9;
constexpr double RestSeconds = 0.3;

}  // namespace

Hand::~Hand() {
    if (_isInGesture) _host.Module().TouchCancel(_finger);
}

// The module counts y from the top: on a screen 800 pixels high, y = 100 is sent as 700.
void Hand::Down(Vector2 place) { _host.Module().TouchDown(_finger, place.x, _host.Pixels().y - place.y); }
void Hand::Move(Vector2 place) { _host.Module().TouchMove(_finger, place.x, _host.Pixels().y - place.y); }
void Hand::Up(Vector2 place) { _host.Module().TouchUp(_finger, place.x, _host.Pixels().y - place.y); }

void Hand::Press(Vector2 place, double seconds) {
    Down(place);
    _pass(seconds);
    Up(place);
    _pass(0);
}

void Hand::BeginDrag(Vector2 from, Vector2 towards) {
    const Vector2 pixels = _host.Pixels();
    // Units in a document scale with the shorter side of the screen, so on a large screen their
    // dead zone can exceed the one in pixels. The larger one clears both.
    const float deadZone = std::max(DeadZonePixels, DeadZoneUnits * std::min(pixels.x, pixels.y) / Documents::ReferenceWidth);
    // Without a direction the finger goes up, since normalizing a zero vector would give no usable
    // place.
    _place = from + deadZone * (towards == from ? Vector2(0, 1) : glm::normalize(towards - from));
    _isInGesture = true;
    Down(from);
    _pass(0);
    Move(_place);
    _pass(0);
}

void Hand::FinishDrag(Vector2 to, double seconds) {
    const int moves = std::max(1, int(std::lround(seconds / DesktopHost::FrameSeconds)));
    // Starts at 1 because the finger is already at _place. The last step has a share of 1 and so
    // lands on the target, even if the duration rounds to no frames.
    for (int i = 1; i <= moves; ++i) {
        Move(glm::mix(_place, to, float(i) / float(moves)));
        _pass(0);
    }
    _pass(RestSeconds);
    Up(to);
    _isInGesture = false;
    _pass(0);
}
