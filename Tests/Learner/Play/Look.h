#pragma once
#include "Maths/Vector.h"
#include "Records/Json.h"

#include <optional>

// What {"look": true} tells: all that a learner knows of the world.
struct Look {
    struct Thing {
        std::string Id, Name, Text;
        std::optional<Vector2> At;  // absent outside the view

        bool IsScenery() const;  // an object of the scene, or a character
    };

    static Look Read(const Json& look);

    // These take a name or a text, in which * stands for any letters.
    const Thing* Find(std::string_view word) const;  // one in view, if there is one
    std::vector<Thing> FindAll(std::string_view word) const;
    bool Shows(std::string_view text) const;

    bool IsOutside() const { return Find("choose-world") != nullptr; }
    // In the town or one of its rooms, with no conversation or screen in front.
    bool IsRoaming() const;
    bool IsInTown() const { return Scene == "Overworld" && IsRoaming(); }

    std::string Scene;
    bool IsRecording = false;
    std::vector<std::string> Texts;
    std::vector<Thing> Touchable;
};
