#pragma once
#include "Maths/Vector.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

constexpr std::string_view AnswerButtonClass = "dialogue-option__button";

// How well a touch at some point would reach a thing.
enum class Reach { None, Partly, Exactly };  // Partly: it goes to something inside the thing, or around it

// Something that a learner can read or touch, as it is in one frame. Places are pixels from the lower left corner of the screen.
struct Thing {
    enum class Layer { World, Screen };
    using Depth = std::tuple<Layer, int, int>;  // layer, sorting order, drawing order: higher is in front

    // What a drag must move when the thing lies outside its window.
    enum class Carrier { None, List, Camera };

    bool IsInView() const { return Area.Overlaps(Window); }
    Rect AreaInView() const;
    // The place nearest to its middle where a touch would reach it.
    std::optional<Vector2> TouchPoint() const;
    // The same for a drag that moves its list or the camera, and has room to go so far.
    std::optional<Vector2> DragPoint(Vector2 way = {}) const;

    std::shared_ptr<const void> Source;  // with the name, it tells the thing from frame to frame
    std::string Name, Text;
    std::vector<std::string> Classes;
    bool IsTouchable = false;  // it listens to touches
    bool IsText = false;       // it is read as one text

    Rect Area;
    Rect Window;  // the part of the screen in which it can be seen
    Depth DrawnAt;
    Carrier MovedBy = Carrier::None;

    std::function<Reach(Vector2)> ReachAt = [](Vector2) { return Reach::None; };
    std::function<bool(Vector2)> StartsDragAt = [](Vector2) { return false; };
};

// Where two rectangles overlap; without a size if they don't.
Rect Intersection(const Rect& a, const Rect& b);
