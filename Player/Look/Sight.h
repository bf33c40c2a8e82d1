#pragma once
#include "Look/Thing.h"

#include <string_view>

// Whether a text is what a pattern says, in which * stands for any letters.
bool MatchesPattern(std::string_view text, std::string_view pattern);

// All things of one frame. They point into the scene, so a sight must be dropped before the next step.
class Sight {
public:
    // A scene has thousands of objects that are neither read nor touched. They are only seen when they are sought by name.
    Sight(Vector2 pixels, std::string sought) : _screen{0, 0, pixels.x, pixels.y}, _sought(std::move(sought)) {}

    const Rect& Screen() const { return _screen; }
    bool IsSought(std::string_view name) const { return !_sought.empty() && MatchesPattern(name, _sought); }

    void Add(Thing thing) { _things.push_back(std::move(thing)); }
    // A thing is drawn until the last of its children is, so none of them hides it.
    void SetDrawnAt(std::size_t thing, Thing::Depth depth) { _things.at(thing).DrawnAt = depth; }
    // Hides what is drawn behind it.
    void AddCover(const Rect& area, Thing::Depth depth) { _covers.push_back({area, depth}); }

    const std::vector<Thing>& Things() const { return _things; }
    bool IsVisible(const Thing& thing) const;
    // The things that the sought word may mean, in groups of equal rank: touchable ones before others, and among them those that
    // have it as their name, as their text, and as a class.
    std::vector<std::vector<const Thing*>> Matches() const;

private:
    struct Cover {
        Rect Area;
        Thing::Depth DrawnAt;
    };

    Rect _screen;
    std::string _sought;
    std::vector<Thing> _things;
    std::vector<Cover> _covers;
};
