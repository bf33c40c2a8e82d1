/*
 * Finds the way through prompts, screens and talk without knowing any quest, and reads lists by
 * scrolling through them. Entering, returning and leaving all rest on GoBackUntil, which does one
 * helpful thing per look until its condition holds or the time is up. Both list readers rest on
 * ReadList and are absent when it comes back empty.
 */
#include "Play/Learner.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

constexpr std::string_view BackButton = "menu-top-bar__back-button";
// Counts the views of both directions together, so a list that never stops changing still ends.
constexpr std::size_t MostViews = 40;
constexpr double CalmSeconds = 1;  // the town also shows for a moment between a conversation and its rewards

bool IsNumber(const std::string& text) { return text.find_first_not_of("0123456789") == text.npos; }

}  // namespace

Look Learner::See() {
    const Look& look = _lastLook = _device.See();
    // The flag stays set until the learner is outside, so a message seen in many looks counts once
    // per stay in the world.
    if (look.Shows("Nice work!") && !std::exchange(_isCelebrating, true)) ++_celebrations;
    if (look.IsOutside()) _isCelebrating = false;
    return look;
}

// True when the thing was in the look, even if the device couldn't play the tap.
bool Learner::Tap(const Look& look, std::string_view word) {
    const auto* thing = look.Find(word);
    if (thing) _device.Tap(*thing);
    return thing != nullptr;
}

bool Learner::AnswerPrompt(const Look& look) {
    // A stray tap on the host's menu has begun another activity.
    if (look.Scene == "Chess" || look.Scene == "UpgradableChest") return _device.Play({{"host", "world"}});
    if (Tap(look, "Unlock") || Tap(look, "quit-keep-learning") || Tap(look, "difficulty-tracker-continue-button")) return true;
    const auto opinions = look.FindAll("difficulty-tracker-option*");
    if (!opinions.empty()) _device.Tap(OneOf(opinions));
    return !opinions.empty();
}

// Beside the level bar, the back button belongs to the place, not to a screen.
bool Learner::CloseScreen(const Look& look) {
    return Tap(look, "*exit*") || Tap(look, "*close*") || Tap(look, "*dismiss*") || Tap(look, "quit-button") ||
           (!look.Shows("LEVEL *") && !look.IsRoaming() && Tap(look, "*back-button"));
}

bool Learner::GoOnTalking(const Look& look) {
    if (look.Find("give-item-sprite")) {
        _device.Play({{"drag", "give-item-sprite"}, {"to", Json::List{0.5, 0.4}}, {"within", 2}});
        return true;
    }
    const auto answers = look.FindAll("dialogue-option__button");
    if (!answers.empty()) _device.Tap(OneOf(answers));
    return !answers.empty() || Tap(look, "dialogue-continue-button");
}

// The condition is checked before the deadline, so a goal that is reached late still counts. It
// may also act by itself, as the one in LeaveWorld does.
void Learner::GoBackUntil(const std::string& goal, double seconds, const std::function<bool(const Look&)>& isThere) {
    const double deadline = _device.Now() + seconds;
    for (Look look = See(); !isThere(look); look = See()) {
        if (_device.Now() > deadline) throw Finding(fmt::format("There was no way {} within {:.0f} s", goal, seconds));
        const bool isInRoom = look.IsRoaming() && !look.IsInTown();
        // The chain stops at the first thing that could be done. The back button is kept for
        // rooms, since in the town it leads out of the world.
        AnswerPrompt(look) || CloseScreen(look) || GoOnTalking(look) || (isInRoom && Tap(look, BackButton));
        _device.Wait(GlanceSeconds);
    }
}

bool Learner::EnterWorld() {
    // Without the wait, ReturnToTown might still see the outside and take it for the end of the
    // world.
    if (Tap(See(), "choose-world")) _device.Wait(GlanceSeconds);
    return ReturnToTown();
}

bool Learner::ReturnToTown(double seconds) {
    double calmSince = _device.Now();
    bool isOutside = false;
    GoBackUntil("back to the town", seconds, [&](const Look& look) {
        // Any look that isn't of the town starts the calm again. With looks 0.3 seconds apart, 0.9
        // seconds of town aren't enough and 1.2 are.
        if (!look.IsInTown()) calmSince = _device.Now();
        return (isOutside = look.IsOutside()) || _device.Now() - calmSince > CalmSeconds;
    });
    return !isOutside;
}

void Learner::LeaveWorld(double seconds) {
    GoBackUntil("out of the world", seconds, [&](const Look& look) {
        if (look.IsInTown() && Tap(look, BackButton)) _device.Play({{"until", "quit-leave"}, {"within", 1}});
        // This must happen inside the condition: AnswerPrompt, which runs after it, would tap
        // "quit-keep-learning" and stay. It takes a new look because the question may have come up
        // since the old one.
        if (!look.IsOutside() && Tap(See(), "quit-leave")) _device.Play({{"gone", "quit-leave"}, {"within", 3}});
        return look.IsOutside();
    });
}

// What is seen of a list while it is scrolled to its end, and back to its beginning.
std::vector<Look> Learner::ReadList(const std::string& button, const std::string& exit) {
    if (!Tap(See(), button)) return {};
    _device.Wait(2.5);  // the rows slide in one by one
    std::vector<Look> views{See()};
    // Points into the first view, which moves when the vector grows, so it is read only before the
    // first scroll.
    const auto* exitButton = views.front().Find(exit);
    if (!exitButton) return {};
    const auto scroll = [&](double from, double to) {
        _device.Play({{"drag", Json::List{0.7, from}}, {"to", Json::List{0.7, to}}, {"seconds", 0.1}});
        _device.Wait(0.3);
        views.push_back(See());
        // Goes on while the list is open and the last drag has changed its texts. An unchanged
        // view means that the end is reached.
        return views.back().Find(exit) && views.back().Texts != views[views.size() - 2].Texts && views.size() < MostViews;
    };
    // It grows from the foot of the screen, and scrolls only when it has reached the top.
    if (exitButton->At->y < 0.3) {
        while (scroll(0.7, 0.45)) {}
        while (scroll(0.45, 0.7)) {}
    }
    // If the list has closed by itself, its views are thrown away.
    if (!Tap(views.back(), exit)) return {};
    _device.Wait(0.5);
    return views;
}

std::optional<Learner::Tasks> Learner::ReadTasks() {
    const auto views = ReadList("quest-button", "quest-exit-button");
    if (views.empty()) return {};
    Tasks tasks;
    for (const Look& view : views) {
        // Every text goes in as not open, headings too, and the rows then turn true. try_emplace
        // leaves alone what an earlier view has found open.
        for (const std::string& text : view.Texts) tasks.try_emplace(text, false);
        for (const auto& row : view.FindAll("quest-item")) tasks[row.Text] = true;
    }
    return tasks;
}

// A row is a name and then a number.
std::optional<Learner::Friends> Learner::ReadFriends() {
    const auto views = ReadList("friendship-button", "friendship-exit-button");
    if (views.empty()) return {};
    Friends friends;
    for (const Look& view : views)
        for (std::size_t i = 1; i < view.Texts.size(); ++i) {
            // "Rusk" followed by "3" gives three hearts. Other pairs, such as two names or two
            // numbers, are passed over.
            const std::string &name = view.Texts[i - 1], &hearts = view.Texts[i];
            if (!name.contains(' ') && !IsNumber(name) && IsNumber(hearts)) friends[name] = std::stoi(hearts);
        }
    return friends;
}
