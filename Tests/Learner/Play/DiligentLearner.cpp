/*
 * Plays quests by using up a queue of answer-key steps, deciding what to do from a fresh look.
 * Prompts, screens and talk come first; while the learner roams, it visits what the next step
 * names, collects a gem or begins another quest. Talk uses up steps only as far as the next visit.
 * Nothing here checks that a quest was finished: it simply turns up in the task list again, and
 * too many attempts end in a Finding.
 */
#include "Play/DiligentLearner.h"

#include "Look/Sight.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Attempts are counted before they are compared, so a quest may begin three times and the fourth
// beginning throws.
constexpr int MostAttempts = 3, MostMisses = 8, MostPages = 12, LongestRevealSeconds = 20;
constexpr double LongestLineSeconds = 7;
constexpr std::string_view NextPageButton = "pagination-controls__button-right";
constexpr double PatienceSeconds = 3;  // with a screen that the key has no step for
constexpr double LongestIdleSeconds = 60;

// For Take, when the next words of the key are wanted whatever they are.
bool IsAnything(const std::string&) { return true; }

}  // namespace

// With no steps left, the next Step that finds the learner roaming chooses a quest anew. _busyAt
// moves to now, or the time spent elsewhere would count towards the idle minute. Chats, tried gems
// and a wish are kept.
void DiligentLearner::LoseTrack() {
    _steps.clear();
    _attempts.clear();
    _isAtLeisure = false;
    _busyAt = _device.Now();
}

// A quest is entered in _attempts as it begins, so this holds before any of its steps is done.
// Chats have an empty Task and don't count.
bool DiligentLearner::HasWorkedOnTask() const {
    return std::ranges::any_of(_attempts, [](const auto& attempted) { return !attempted.first->Task.empty(); });
}

DiligentLearner::State DiligentLearner::Step() {
    const Look look = _learner.See();
    if (look.IsOutside()) return State::Outside;
    // The order matters: a Tap step may name a button that GoOnTalking would tap as well, and only
    // UseScreen takes the step off the queue.
    if (_learner.AnswerPrompt(look) || UseScreen(look) || Talk(look)) {
        _busyAt = _device.Now();
    } else if (look.IsRoaming()) {
        while (!_steps.empty() && _steps.front().Does != Verb::Visit) _steps.pop_front();
        // The loop has dropped what was left of a talk or screen that is over, so a step at the
        // front is a visit here.
        if (!_steps.empty())
            Visit(look);
        else if (!CollectGems(look) && !BeginNextQuest())
            return State::Done;
        _busyAt = _device.Now();
    } else if (_device.Now() - _busyAt > LongestIdleSeconds) {
        throw Finding("There was nothing to do for a minute");
    } else if (_device.Now() - _busyAt > PatienceSeconds && !look.Find("Speaking")) {
        // _busyAt isn't renewed, so this is tried again at each look, and a screen that stays
        // still leads to the Finding after 60 seconds.
        _learner.CloseScreen(look);
    }
    _device.Wait(Learner::GlanceSeconds);
    return State::Busy;
}

// With Choose A, Say B, Choose C, Visit D left, taking C removes A, B and C and leaves D. If
// nothing fits before D, the steps stay as they are. The text is copied first because erasing
// destroys its step.
std::optional<std::string> DiligentLearner::Take(Verb verb, const std::function<bool(const std::string&)>& fits) {
    for (auto step = _steps.begin(); step != _steps.end() && step->Does != Verb::Visit; ++step) {
        if (step->Does != verb || !fits(step->What)) continue;
        std::string what = step->What;
        _steps.erase(_steps.begin(), step + 1);
        return what;
    }
    return {};
}

bool DiligentLearner::Talk(const Look& look) {
    // GoOnTalking comes last because it picks any answer at random, which is right only when the
    // key has none to give.
    return (IsSilent && ChooseInSilence(look)) || Choose(look) || Speak(look) || _learner.GoOnTalking(look);
}

bool DiligentLearner::ChooseInSilence(const Look& look) {
    const auto offered = look.FindAll("dialogue-option__button");
    const auto choose = [&](const std::string& answer) {
        const auto found = std::ranges::find_if(offered, [&](const auto& option) { return MatchesPattern(option.Text, answer); });
        return found != offered.end() && _device.Play({{"tap", found->Id}, {"within", 5}});
    };
    if (choose("No puedo hablar en voz alta.") || choose("I can't speak*")) return true;
    const auto words = std::ranges::find(_steps, Verb::Say, &AnswerKey::Step::Does);
    // The * lets a card go on after the key's words: "Un café" also fits "Un café, por favor". The
    // step is used up only after the tap was played.
    return words != _steps.end() && choose(words->What + "*") && Take(Verb::Say, IsAnything);
}

// A character may begin with another quest than the one that the learner came for, so the other keys count too.
bool DiligentLearner::Choose(const Look& look) {
    const auto offered = look.FindAll("dialogue-option__button");
    const auto find = [&](const std::string& answer) {
        return std::ranges::find_if(offered, [&](const auto& option) { return MatchesPattern(option.Text, answer); });
    };
    const auto isOffered = [&](const std::string& answer) { return find(answer) != offered.end(); };
    auto answer = Take(Verb::Choose, isOffered);
    // Only Take uses up steps. An answer from later in the quest, or from another key, is tapped
    // while the queue stays as it is. The first that fits wins.
    for (const auto& step : _steps)
        if (!answer && step.Does == Verb::Choose && isOffered(step.What)) answer = step.What;
    for (const AnswerKey& key : _keys)
        for (const auto& step : key.Steps)
            if (!answer && step.Does == Verb::Choose && isOffered(step.What)) answer = step.What;
    // Each answer has passed isOffered on this same list, so find has a result to point to.
    if (answer) _device.Play({{"tap", find(*answer)->Id}, {"within", 5}});
    return answer.has_value();
}

// A flashcard listens by itself.
bool DiligentLearner::Speak(const Look& look) {
    if (look.Find("skip")) {
        // Take is called only while the card records, so a card that is skipped costs the key none
        // of its words.
        if (const auto words = look.IsRecording ? Take(Verb::Say, IsAnything) : std::nullopt)
            return _device.Play({{"say", *words}, {"within", 10}});
        return _learner.Tap(look, "skip");
    }
    if (!look.Find("microphone")) return false;
    if (IsSilent) throw Finding("There was no way around the microphone");
    const auto words = Take(Verb::Say, IsAnything);
    if (!words) return _learner.CloseScreen(look);
    // The microphone button both starts and ends a recording, so it isn't tapped here when one is
    // running. The tap after the words ends it.
    if (!look.IsRecording) _learner.Tap(look, "microphone");
    if (_device.Play({{"say", *words}, {"within", 10}})) _device.Play({{"tap", "microphone"}, {"within", 2}});
    // If the next look still found the microphone, Speak would spend the words of the following
    // step on this one.
    _device.Play({{"gone", "microphone"}, {"within", 2}});
    return true;
}

// Only the very first step counts here, unlike in Take. Visit, Choose and Say fall through to
// false.
bool DiligentLearner::UseScreen(const Look& look) {
    if (_steps.empty()) return false;
    const auto [verb, what] = _steps.front();
    const bool isDone =
        verb == Verb::Find ? look.Find(NextPageButton) && TurnPagesTo(what) : verb == Verb::Tap && _learner.Tap(look, what);
    if (isDone) _steps.pop_front();
    return isDone;
}

// A page is turned when it has shown nothing new for a while, since a show brings its lines one by one.
bool DiligentLearner::TurnPagesTo(const std::string& text) {
    std::set<std::string> read;
    double lastNews = _device.Now();
    for (int pages = 0; pages < MostPages; _device.Wait(0.5)) {
        const Look look = _learner.See();
        if (look.Shows(text)) return true;
        if (!look.Find(NextPageButton)) return false;
        // Each text that is new to the page starts the wait again: lines at 0, 5 and 9 seconds
        // keep the page until about 16.
        for (const std::string& shown : look.Texts)
            if (read.insert(shown).second) lastNews = _device.Now();
        if (_device.Now() - lastNews < LongestLineSeconds) continue;
        _learner.Tap(look, NextPageButton);
        lastNews = _device.Now();
        read.clear();
        ++pages;
    }
    return true;  // the quest then stays open, which is noticed
}

// A gem may have landed where no finger reaches it.
bool DiligentLearner::CollectGems(const Look& look) {
    for (const char* name : {"Gem", "GemBox"})
        for (const auto& thing : look.FindAll(name)) {
            if (_triedGems.contains(thing.Id)) continue;
            // A box is marked at the first try, a gem only when the tap fails. A marked one is
            // passed over from then on, or it would keep the next quest from beginning.
            if (!_device.Tap(thing) || thing.Name == "GemBox") _triedGems.insert(thing.Id);
            if (thing.Name == "GemBox") _device.Wait(2);
            return true;
        }
    return false;
}

// The step is done when something has opened: a character may have walked on, or the town been busy with a reward.
void DiligentLearner::Visit(const Look& look) {
    // A copy, since the step may be cleared below before its name goes into the message.
    const std::string name = _steps.front().What;
    if (!look.Find(name) && !look.IsInTown()) {
        // If the name doesn't appear, the way leads back to the town at once. If it does, the next
        // Step tries it, but that counts as a miss, so the third time leads back too.
        if (!_device.Play({{"until", name}, {"within", 1.5}}) || ++_misses > 2)
            _learner.ReturnToTown();  // it may still be loading
        return;
    }
    if (const auto doors = look.FindAll("poi-pointing-card"); !look.Find(name) && _misses > 1 && !doors.empty()) {
        // The number of misses chooses the door, so each miss leads to the next one: with three
        // doors, misses 2, 3 and 4 try doors 2, 0 and 1.
        if (_device.Tap(doors[std::size_t(_misses) % doors.size()])) _device.Wait(3);  // it may be indoors
    } else if (_device.Play({{"tap", name}, {"within", 8}}))
        for (const double end = _device.Now() + 4; _device.Now() < end; _device.Wait(Learner::GlanceSeconds)) {
            const Look now = _learner.See();
            if (now.IsRoaming() && now.Scene == look.Scene) continue;
            // The step stays in the queue. AnswerPrompt taps the button in the next Step, and the
            // visit is then made again.
            if (now.Find("Unlock")) return;
            _misses = 0;
            return _steps.pop_front();
        }
    // A pastime is given up at its first miss here, and HasArrived then holds.
    if (_isAtLeisure) _steps.clear();
    if (++_misses > MostMisses) throw Finding(fmt::format("\"{}\" couldn't be visited for {}", name, _quest->Quest));
}

// True as long as there may be something left to do.
bool DiligentLearner::BeginNextQuest() {
    _device.Wait(1.5);  // for the backend's answer, and what follows from it
    if (!_learner.See().IsRoaming()) return true;
    if (!_learner.ReturnToTown()) return true;
    BetweenQuests();
    const auto tasks = _learner.ReadTasks();
    if (!_learner.See().IsInTown()) return true;
    _quest = ChooseNextQuest(tasks);
    if (!_quest) return WaitForCelebration();
    // _quest isn't null here, so a missing wish can't equal it. A wish is spent once it begins.
    if ((_isAtLeisure = _quest == _wish)) _wish = nullptr;
    // Keys without a Quest, such as pastimes, may begin any number of times.
    if (++_attempts[_quest] > MostAttempts && !_quest->Quest.empty())
        throw Finding("Its answer key doesn't finish the quest " + _quest->Quest);
    _steps.assign(_quest->Steps.begin(), _quest->Steps.end());
    _misses = 0;
    return true;
}

// It comes after whatever the last quest has unlocked. True if anything begins.
bool DiligentLearner::WaitForCelebration() {
    for (int second = 0; second < LongestRevealSeconds; ++second) {
        _device.Wait(1);
        if (!_learner.See().IsInTown()) return true;
    }
    return false;
}

// Chats aren't listed. They come first where they can, since the last task ends the visit.
const AnswerKey* DiligentLearner::ChooseNextQuest(const std::optional<Learner::Tasks>& tasks) {
    // The keys must not be empty, and the tutorial's must come first.
    const AnswerKey& tutorial = _keys.front();
    std::vector<const AnswerKey*> open;
    std::string today = tutorial.Folder;
    for (const AnswerKey& key : _keys) {
        if (!tasks || key.Task.empty() || !tasks->contains(key.Task)) continue;
        // The last key whose task is listed, open or not, tells the day. When the list couldn't be
        // read, it remains the tutorial.
        today = key.Folder;
        if (tasks->at(key.Task)) open.push_back(&key);
    }
    // Three open rows with only two matching keys would throw.
    if (tasks && std::ranges::count_if(*tasks, [](const auto& task) { return task.second; }) > std::ssize(open))
        throw Finding("An open task has no answer key");

    // A wish waits until its giver has no open task, and those tasks are done first.
    if (_wish && today != tutorial.Folder) {
        std::erase_if(open, [&](const AnswerKey* key) { return key->Giver != _wish->Giver; });
        return open.empty() ? _wish : std::ranges::min(open, {}, &AnswerKey::Quest);
    }

    const Look town = _learner.See();
    for (const AnswerKey& key : _keys) {
        const bool isChat = key.Folder == today && key.Task.empty() && !key.Quest.empty();
        const bool isGiverFree = std::ranges::find(open, key.Giver, &AnswerKey::Giver) == open.end();
        // The insertion comes last, so a chat is marked as tried only when it is really chosen.
        if (isChat && isGiverFree && town.Find(key.Steps.front().What) && _chats.insert(&key).second) return &key;
    }
    if (open.empty()) return today == tutorial.Folder ? &tutorial : nullptr;

    // A character offers one quest at a time, in the order of their keys.
    const std::string giver = _learner.OneOf(open)->Giver;
    std::erase_if(open, [&](const AnswerKey* key) { return key->Giver != giver; });
    return std::ranges::min(open, {}, &AnswerKey::Quest);
}
