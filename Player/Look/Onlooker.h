#pragma once
#include "Look/Sight.h"
#include "Records/Json.h"

#include <map>

class DesktopHost;

// Sees the screen as a learner does, and gives the things on it ids that they keep.
class Onlooker {
public:
    explicit Onlooker(DesktopHost& host) : _host(host) {}

    // {"scene": "Overworld", "recording": false, "texts": ["…"], "touchable": [{"id", "name", "text", "at"}]}
    Json Look();

    // These take a name, a text, a class or an id. In the first three, * stands for any letters.
    // Whether it is on the screen, in a list there, or anywhere in the scene, or is the scene itself.
    bool IsThere(const std::string& word);
    // The middle of what is seen of it.
    std::optional<Vector2> PlaceOf(const std::string& word);
    // The id of the button that chooses the answer with this text.
    std::optional<std::string> FindAnswer(const std::string& text);

    struct Drag {
        Vector2 From, To;
    };
    // How to touch a thing. Both are absent while there is no way.
    struct Approach {
        std::optional<Vector2> Touch;
        std::optional<Drag> Closer;  // brings it nearer to the middle of its window
        bool IsInView = false;
    };
    Approach ApproachTo(const std::string& word);

private:
    struct Known {
        std::weak_ptr<const void> Source;
        std::string Id;
    };

    Sight See(std::string sought);
    std::vector<std::vector<const Thing*>> Find(const Sight& sight, const std::string& word) const;
    const std::string& IdOf(const Thing& thing);
    Json Describe(const Thing& thing, std::optional<Vector2> point, const Rect& screen);

    DesktopHost& _host;
    std::map<std::pair<const void*, std::string>, Known> _known;  // by source and name
    int _lastId = 0;
};
