/*
 * Answers questions about what is on the screen at this moment. See gathers a fresh Sight from
 * canvases, documents, the world and the activity, and the other methods search it: for a full
 * description, for a word's presence or place, or for a way to touch it. Between calls only the
 * ids in _known are kept. IdOf gives them out, and Find knows a thing by its id only after that.
 */
#include "Look/Onlooker.h"

#include "Host/DesktopHost.h"
#include "Look/Seeing.h"

#include <algorithm>
#include <cmath>

namespace {

Vector2 WayToMiddle(const Thing& thing) { return thing.Window.Centre() - thing.Area.Centre(); }

// Half a window at most, so that the finger stays inside.
std::optional<Onlooker::Drag> DragCloser(const Thing& thing) {
    if (thing.MovedBy == Thing::Carrier::None) return {};
    // The way measured in windows. In a window 400 wide, a thing 600 to the right is 1.5 windows
    // off, so its way of -600 is scaled by 0.5 / 1.5 to -200.
    const Vector2 windows = glm::abs(WayToMiddle(thing)) / thing.Window.Size();
    const float longest = std::max(windows.x, windows.y);
    // Within a tenth of a window a thing is near enough to the middle. Asked in the negative, so
    // that a NaN ends here too.
    if (!(longest > 0.1f)) return {};
    const Vector2 way = WayToMiddle(thing) * std::min(1.0f, 0.5f / longest);
    const auto from = thing.DragPoint(way);
    return from ? std::optional(Onlooker::Drag{*from, *from + way}) : std::nullopt;
}

// A button shrinks when it is pressed, and would slip away from under a finger on its very edge.
bool IsSliver(const Thing& thing) {
    // Measured against the most that could be seen: a list 1000 high that fills a window of 400
    // counts as 1, not 0.4. Less than a quarter on either axis makes a sliver, if the thing can be
    // moved.
    const Vector2 seen = thing.AreaInView().Size() / glm::min(thing.Area.Size(), thing.Window.Size());
    return thing.MovedBy != Thing::Carrier::None && std::min(seen.x, seen.y) < 0.25f;
}

// Whether a drag can bring a thing into view. For the hundreds that the camera carries the answer is the same in each layer.
class Draggability {
public:
    bool Of(const Thing& thing) {
        if (thing.MovedBy != Thing::Carrier::Camera) return thing.DragPoint().has_value();
        // A thing that the camera carries must hold a Layer in DrawnAt. DragPoint is asked only
        // for the first thing of a layer.
        const auto [known, isNew] = _ofCamera.try_emplace(std::get<Thing::Layer>(thing.DrawnAt));
        if (isNew) known->second = thing.DragPoint().has_value();
        return known->second;
    }

private:
    std::map<Thing::Layer, bool> _ofCamera;
};

// Rounded as a double, since a float widened afterwards would bring stray digits into the JSON.
double ToThousandths(float fraction) { return std::round(double(fraction) * 1000) / 1000; }

}  // namespace

Sight Onlooker::See(std::string sought) {
    Engine& engine = _host.GetEngine();
    Sight sight(_host.Pixels(), std::move(sought));
    SeeCanvases(engine, sight);
    SeeDocuments(engine, sight);
    SeeWorld(engine, sight);
    if (const ActivityHost* activity = _host.App().OnScreen()) activity->See(engine, sight);
    return sight;
}

Json Onlooker::Look() {
    const Sight sight = See({});
    Json::List texts, touchable;
    Draggability draggability;
    for (const Thing& thing : sight.Things()) {
        if (thing.IsText && sight.IsVisible(thing)) texts.emplace_back(thing.Text);
        if (!thing.IsTouchable) continue;
        const auto point = thing.TouchPoint();
        // A touchable thing out of view is listed without a place if a drag can bring it in; one
        // in view that has no touch point is left out.
        if (point || (!thing.IsInView() && draggability.Of(thing))) touchable.push_back(Describe(thing, point, sight.Screen()));
    }
    const ActivityHost* activity = _host.App().OnScreen();
    return Json::Object{{"scene", _host.SceneName()},
                        {"recording", activity && activity->IsRecording()},
                        {"texts", std::move(texts)},
                        {"touchable", std::move(touchable)}};
}

Json Onlooker::Describe(const Thing& thing, std::optional<Vector2> point, const Rect& screen) {
    Json described = Json::Object{{"id", IdOf(thing)}, {"name", thing.Name}, {"text", thing.Text}};
    // Fractions of the screen, with y turned over: on 540 by 1080 the point (270, 810) becomes 0.5
    // and 0.25.
    if (point)
        described.Set("at", Json::List{ToThousandths(point->x / screen.Width), ToThousandths(1 - point->y / screen.Height)});
    return described;
}

const std::string& Onlooker::IdOf(const Thing& thing) {
    Known& known = _known[{thing.Source.get(), thing.Name}];
    // A new entry has an empty Source, which counts as expired. So does that of a thing that is
    // gone and whose address was used again; both get a fresh id.
    if (known.Source.expired()) known = {thing.Source, std::to_string(++_lastId)};
    return known.Id;
}

// An id counts before a text of the same digits.
std::vector<std::vector<const Thing*>> Onlooker::Find(const Sight& sight, const std::string& word) const {
    for (const Thing& thing : sight.Things()) {
        const auto known = _known.find({thing.Source.get(), thing.Name});
        if (known != _known.end() && known->second.Id == word && !known->second.Source.expired()) return {{&thing}};
    }
    // These are the matches for the word that the sight was made with, so callers must pass the
    // same word to See and to Find.
    return sight.Matches();
}

bool Onlooker::IsThere(const std::string& word) {
    // A scene's name is enough, without looking at the screen.
    if (MatchesPattern(_host.SceneName(), word)) return true;
    const Sight sight = See(word);
    // Out of view still counts as there, if something can carry the thing.
    for (const auto& group : Find(sight, word))
        for (const Thing* thing : group)
            if (sight.IsVisible(*thing) || (!thing->IsInView() && thing->MovedBy != Thing::Carrier::None)) return true;
    return false;
}

// The middle of the part in view, whether or not it can be touched there.
std::optional<Vector2> Onlooker::PlaceOf(const std::string& word) {
    const Sight sight = See(word);
    for (const auto& group : Find(sight, word))
        for (const Thing* thing : group)
            if (thing->IsInView()) return thing->AreaInView().Centre();
    return {};
}

std::optional<std::string> Onlooker::FindAnswer(const std::string& text) {
    const Sight sight = See({});
    // Gives the id rather than the text, so that a later call means this very button even if
    // another has the same words.
    for (const Thing& thing : sight.Things())
        if (std::ranges::count(thing.Classes, AnswerButtonClass) > 0 && MatchesPattern(thing.Text, text)) return IdOf(thing);
    return {};
}

// While a touchable thing is meant, a mere label of the same words is not: the tap waits for the real one.
Onlooker::Approach Onlooker::ApproachTo(const std::string& word) {
    const Sight sight = See(word);
    const auto groups = Find(sight, word);
    Approach approach;
    for (const auto& group : groups) {
        // The first group settles whether touchable things are meant, and the search ends at the
        // first group that differs.
        if (group.front()->IsTouchable != groups.front().front()->IsTouchable) break;
        for (const Thing* thing : group)
            if (const auto point = thing->TouchPoint(); point && !IsSliver(*thing)) return {.Touch = point, .IsInView = true};
        // None can be touched well, so the one nearest to the middle of its window is dragged. A
        // group must not be empty, here as for front().
        const Thing& nearest = *std::ranges::min(group, {}, [](const Thing* thing) { return glm::length(WayToMiddle(*thing)); });
        approach = {.Closer = DragCloser(nearest), .IsInView = nearest.IsInView()};
        // The first group with a possible drag wins. Without any, the last group looked at still
        // tells whether its nearest thing is in view.
        if (approach.Closer) break;
    }
    return approach;
}
