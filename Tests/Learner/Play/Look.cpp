/*
 * Turns the JSON of a look into texts and touchable things, and answers questions about them by
 * pattern. Names and texts of things are searched alike. Whether the learner roams is judged by
 * how much scenery can be touched.
 */
#include "Play/Look.h"

#include "Look/Sight.h"

#include <algorithm>

// The names of interface elements are in lower case.
bool Look::Thing::IsScenery() const { return !Name.empty() && Name[0] >= 'A' && Name[0] <= 'Z'; }

Look Look::Read(const Json& json) {
    Look look{.Scene = json["scene"].Text(), .IsRecording = json["recording"].Bool()};
    for (const Json& text : json["texts"].Items()) look.Texts.push_back(text.Text());
    for (const Json& thing : json["touchable"].Items()) {
        look.Touchable.push_back({thing["id"].Text(), thing["name"].Text(), thing["text"].Text(), {}});
        // At stays empty when the JSON has no place, which marks a thing as out of view.
        if (const Json& at = thing["at"]; at.HasValue()) look.Touchable.back().At.emplace(at.At(0).Number(), at.At(1).Number());
    }
    return look;
}

static bool IsCalled(const Look::Thing& thing, std::string_view word) {
    return MatchesPattern(thing.Name, word) || MatchesPattern(thing.Text, word);
}

const Look::Thing* Look::Find(std::string_view word) const {
    // The first match is replaced only by the first one in view. The pointer lasts no longer than
    // this Look and its list.
    const Thing* found = nullptr;
    for (const Thing& thing : Touchable)
        if (IsCalled(thing, word) && (!found || (thing.At && !found->At))) found = &thing;
    return found;
}

std::vector<Look::Thing> Look::FindAll(std::string_view word) const {
    std::vector<Thing> found;
    std::ranges::copy_if(Touchable, std::back_inserter(found), [&](const Thing& thing) { return IsCalled(thing, word); });
    return found;
}

bool Look::Shows(std::string_view text) const {
    return std::ranges::any_of(Texts, [&](const std::string& shown) { return MatchesPattern(shown, text); });
}

// A few objects can also be touched on a screen, such as a widget.
bool Look::IsRoaming() const {
    constexpr int LeastScenery = 20;
    return Scene != "WordSort" && std::ranges::count_if(Touchable, &Thing::IsScenery) >= LeastScenery;
}
