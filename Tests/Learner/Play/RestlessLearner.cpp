/*
 * Plays like an impatient learner: each round follows the answer keys for a while, breaks off at a
 * random point, and goes on with random touches and disturbances. Whims aim at things in the look
 * taken just before them, or anywhere if nothing fits. A resting finger and a troubled microphone
 * outlast their whims, so the end of the round undoes them.
 */
#include "Play/RestlessLearner.h"

#include <array>
#include <cmath>

namespace {

// The gestures with two fingers use 0 and 1, so they can go on while this one is down.
constexpr int RestingFinger = 2;

bool IsExit(const Look::Thing& thing) {
    return thing.Name.contains("back-button") || thing.Name.contains("exit") || thing.Name == "quit-button";
}

const AnswerKey& WayToWordSort() {
    using enum AnswerKey::Step::Verb;
    // Static because DiligentLearner keeps a pointer to its wish. Each visit opens another talk in
    // which the answer may come up, and Choose finds it even behind the visits that are left.
    static const AnswerKey way{.Giver = "rusk",
                               .Steps = {{Visit, "Rusk"},
                                         {Visit, "Rusk"},
                                         {Visit, "Rusk"},
                                         {Visit, "Rusk"},
                                         {Choose, "¡Sí, vamos a jugar!"},
                                         {Tap, "dialogue-continue-button"}}};
    return way;
}

// The ways to what few quests lead to, or none.
const std::vector<AnswerKey>& Pastimes() {
    using enum AnswerKey::Step::Verb;
    static const std::vector<AnswerKey> all{
        {.Steps = {{Visit, "Kivo"}, {Choose, "Quiero practicar."}, {Choose, "Quiero repetir."}}},
        {.Steps = {{Visit, "Kivo"}, {Choose, "Quiero practicar."}, {Choose, "Quiero traducir."}}},
        {.Steps = {{Visit, "BulletinBoard"}}},
        {.Steps = {{Visit, "El mercado"}, {Visit, "Television"}}},
        {.Steps = {{Visit, "La cafetería"}, {Visit, "Menu"}}},
        {.Steps = {{Visit, "El restaurante"}, {Visit, "RestaurantShopkeeper"}, {Choose, "Sí, quiero pedir."}}}};
    return all;
}

}  // namespace

void RestlessLearner::PlayRound(double secondsLeft) {
    // Only this half is held to the time. The whims after it are limited by their number.
    Concentrate(secondsLeft / 2);
    for (int whims = _chance.Between(1, 30); whims > 0; --whims) Fidget();
    LiftRestingFinger();
    if (std::exchange(_isMicrophoneTroubled, false)) _device.Play({{"microphone", "working"}});
}

// It stops after any step, at a pastime, or in the middle of the rewards for a task.
void RestlessLearner::Concentrate(double seconds) {
    const double end = _device.Now() + seconds;
    // The whims of the last round may have led anywhere, so the old steps no longer fit.
    _diligent.LoseTrack();
    if (OneIn(4)) _diligent.ForgetChats();
    const bool hasWish = OneIn(_likesWordSort ? 1 : 3);
    // An earlier wish that hasn't begun yet goes first, so the one drawn here may be dropped.
    if (hasWish) _diligent.Wish(_likesWordSort && !OneIn(3) ? WayToWordSort() : _learner.OneOf(Pastimes()));
    bool wantsReward = !hasWish && !OneIn(3);
    // With a wish or a reward in mind there are up to 150 steps, enough to get there. Otherwise it
    // is fewer than 30, perhaps none, which breaks off anywhere.
    for (int steps = hasWish || wantsReward ? 150 : _chance.Below(30); steps > 0 && _device.Now() < end; --steps) {
        const auto state = _diligent.Step();
        // HasArrived also holds when the pastime was given up on the way.
        if (state == DiligentLearner::State::Done || _diligent.HasArrived()) return _device.Wait(_chance.Part() * 2);
        // Mostly leaves the game to the whims, which then play on its screen.
        if (_learner.LastLook().Scene == "WordSort" && !OneIn(5)) return;
        if (state == DiligentLearner::State::Outside) {
            _learner.Tap(_learner.LastLook(), "choose-world");
            // The world has ended, and what was left of the quest went with it.
            _diligent.LoseTrack();
        }
        // Two draws multiplied make short waits likelier: 0.5 and 0.5 give 3 of the 12 seconds.
        // The whims can then fall into the middle of the rewards.
        if (_learner.LastLook().Shows("TASK COMPLETED") && std::exchange(wantsReward, false))
            return _device.Wait(_chance.Part() * _chance.Part() * 12);
    }
}

void RestlessLearner::Fidget() {
    using Self = RestlessLearner;
    // The shares must add up to 100. With less, some draws would do nothing; with more, the last
    // whims would lose their turn.
    static constexpr std::pair<int, void (Self::*)(const Look&)> Whims[] = {{26, &Self::TapControl},
                                                                            {16, &Self::TapScenery},
                                                                            {5, &Self::TapAnywhere},
                                                                            {8, &Self::TapAgainAndAgain},
                                                                            {12, &Self::TapWithTwoFingers},
                                                                            {6, &Self::Swipe},
                                                                            {3, &Self::Pinch},
                                                                            {3, &Self::RestFinger},
                                                                            {5, &Self::GoBack},
                                                                            {4, &Self::Babble},
                                                                            {5, &Self::Linger},
                                                                            {2, &Self::SwitchTheme},
                                                                            {1, &Self::TroubleMicrophone},
                                                                            {3, &Self::Pause},
                                                                            {1, &Self::Restart}};  // in per cent

    const Look look = _learner.See();
    // Outside there is nothing else to play with, so this whim goes into coming back.
    if (_learner.Tap(look, "choose-world")) return;
    int drawn = _chance.Below(100);
    // A draw of 45 becomes 19, then 3, then -2, and so picks the third whim, TapAnywhere.
    for (const auto& [share, whim] : Whims)
        if ((drawn -= share) < 0) {
            (this->*whim)(look);
            break;
        }
    if (!OneIn(3)) _device.Wait(std::round(_chance.Part() * _chance.Part() * 120) / 100);
}

Vector2 RestlessLearner::PlaceOf(const Look& look, const std::function<bool(const Look::Thing&)>& isMeant) {
    std::vector<Vector2> places;
    for (const auto& thing : look.Touchable)
        if (thing.At && isMeant(thing)) places.push_back(*thing.At);
    // OneOf needs at least one item, so an empty choice becomes a random place.
    return places.empty() ? Anywhere() : _learner.OneOf(places);
}

// A line has many more words than buttons, and no screen would stay open for long if its exit counted like the others.
Vector2 RestlessLearner::PlaceOfControl(const Look& look) {
    // Drawn once for the whole look. Inside the lambda, each thing would get a draw of its own.
    const bool takesWords = OneIn(4), takesExits = OneIn(5), isRoaming = look.IsRoaming();
    return PlaceOf(look, [&](const auto& thing) {
        // While roaming, scenery isn't a control, but on a screen it may be.
        return !(isRoaming && thing.IsScenery()) && (takesWords || thing.Name != "hintable-text") &&
               (takesExits || !IsExit(thing));
    });
}

// The town has many more trees than neighbours, gems and things to read, which come last in a look.
Vector2 RestlessLearner::PlaceOfAnything(const Look& look) {
    constexpr std::ptrdiff_t Newest = 20;
    if (OneIn(2)) return PlaceOfControl(look);
    const bool takesAll = OneIn(3);
    return PlaceOf(look, [&](const auto& thing) {
        // The distance to the last thing is taken from addresses, so PlaceOf must pass the
        // elements of this very look and no copies. The last has distance 0, which makes 20 in
        // all.
        return !IsExit(thing) && (takesAll || thing.Name.starts_with("Gem") || &look.Touchable.back() - &thing < Newest);
    });
}

void RestlessLearner::Touch(const char* phase, Vector2 place, int finger) {
    // Three decimals keep the lines short: 0.33333 becomes 0.333.
    const auto rounded = [](float fraction) { return std::round(double(fraction) * 1000) / 1000; };
    _device.Play({{phase, Json::List{rounded(place.x), rounded(place.y)}}, {"finger", finger}});
}

void RestlessLearner::TapControl(const Look& look) { Tap(PlaceOfControl(look)); }
void RestlessLearner::TapScenery(const Look& look) { Tap(PlaceOfAnything(look)); }
void RestlessLearner::TapAnywhere(const Look&) { Tap(Anywhere()); }

// Where things were, whatever the first tap has done to them.
void RestlessLearner::TapAgainAndAgain(const Look& look) {
    const Vector2 first = PlaceOfAnything(look);
    const bool staysThere = OneIn(2);
    for (int taps = _chance.Between(2, 5); taps > 0; --taps) Tap(staysThere ? first : PlaceOfAnything(look));
}

// Half of the time both lift in the same frame: a line with a time that has passed is played before the next frame.
void RestlessLearner::TapWithTwoFingers(const Look& look) {
    const std::array places{PlaceOfAnything(look), PlaceOfAnything(look)};
    Touch("down", places[0], 0);
    Touch("down", places[1], 1);
    // Either finger may lift first, and 1 - first is the other one. Each lifts where it went down.
    const int first = _chance.Below(2);
    const Vector2 place = places[std::size_t(first)];
    if (OneIn(2))
        _device.Play({{"up", Json::List{place.x, place.y}}, {"finger", first}, {"at", 0}});
    else
        Touch("up", place, first);
    Touch("up", places[std::size_t(1 - first)], 1 - first);
}

void RestlessLearner::Swipe(const Look& look) {
    const Vector2 from = PlaceOfAnything(look), to = OneIn(2) ? PlaceOfAnything(look) : Anywhere();
    const int moves = _chance.Between(1, 8);
    Touch("down", from);
    // Four moves go to 1/4, 2/4, 3/4 and the whole way, so the finger is already at its goal when
    // it lifts.
    for (int move = 1; move <= moves; ++move) Touch("move", glm::mix(from, to, float(move) / float(moves)));
    Touch("up", to);
}

void RestlessLearner::Pinch(const Look&) {
    // Four independent places, so the fingers may close, spread, turn or cross.
    const std::array from{Anywhere(), Anywhere()}, to{Anywhere(), Anywhere()};
    const auto both = [&](const char* phase, float share) {
        for (const std::size_t finger : {0u, 1u}) Touch(phase, glm::mix(from[finger], to[finger], share), int(finger));
    };
    both("down", 0);
    for (const float share : {0.3f, 0.6f, 1.0f}) both("move", share);
    both("up", 1);
}

// It stays down through the next whims.
void RestlessLearner::RestFinger(const Look& look) {
    // A second call lifts the finger instead, so there is never more than one resting.
    if (_restingFinger) return LiftRestingFinger();
    _restingFinger = PlaceOfAnything(look);
    Touch("down", *_restingFinger, RestingFinger);
}

void RestlessLearner::LiftRestingFinger() {
    // Does nothing without a resting finger, so it can be called at any time. The place is
    // forgotten as the finger lifts, so it can't lift twice.
    if (const auto place = std::exchange(_restingFinger, std::nullopt)) Touch("up", *place, RestingFinger);
}

void RestlessLearner::GoBack(const Look& look) {
    if (OneIn(3)) return void(_device.Play({{"key", "escape"}}));
    // With no exit in view, this taps anywhere.
    Tap(PlaceOf(look, IsExit));
}

void RestlessLearner::Babble(const Look& look) {
    static constexpr std::array Phrases{"Sí, claro",
                                        "No",
                                        "Un café grande, por favor",
                                        "el pan",
                                        "Quiero dos manzanas rojas",
                                        "Estoy muy bien",
                                        "blah <b>blah</b> {0} 🐑",
                                        " "};
    // Without a recording or a microphone to start one, the whim becomes a tap on a control.
    if (!look.IsRecording && !_learner.Tap(look, "microphone")) return TapControl(look);
    _device.Play({{"say", _learner.OneOf(Phrases)}, {"within", _chance.Between(0.2f, 2.0f)}});
    // Now and then the recording is left running, and the next whims happen during it.
    if (!OneIn(4)) _device.Play({{"tap", "microphone"}, {"within", 0.2}});
}

void RestlessLearner::Linger(const Look&) { _device.Wait(_chance.Between(1, 4)); }

void RestlessLearner::SwitchTheme(const Look&) { _device.Play({{"host", "theme"}}); }

void RestlessLearner::TroubleMicrophone(const Look&) {
    // The trouble lasts through the other whims of this round, until PlayRound sees the flag and
    // sets the microphone right.
    _isMicrophoneTroubled = true;
    _device.Play({{"microphone", _learner.OneOf(std::array{"refused", "silence", "no-reply"})}});
}

void RestlessLearner::Pause(const Look& look) {
    _device.Play({{"host", "pause"}});
    // What follows reaches the world while it is paused: a tap, a finger that lifts, even its end.
    // The resume is sent in any case.
    if (OneIn(2)) Tap(PlaceOfAnything(look));
    if (OneIn(3)) LiftRestingFinger();
    if (OneIn(10)) _device.Play({{"host", "end"}});
    _device.Wait(OneIn(4) ? 2 : 0.2);
    _device.Play({{"host", "resume"}});
}

// Also without an end before it, before the end is through, and while the start before it is loading.
void RestlessLearner::Restart(const Look&) {
    // Runs at least once, and each further round has odds of one in three, so several starts may
    // follow closely on each other.
    do {
        if (!OneIn(4)) _device.Play({{"host", "end"}});
        if (OneIn(2)) _device.Wait(_chance.Part());
        _device.Play({{"host", "world"}});
        _device.Wait(_chance.Part() * _chance.Part());
    } while (OneIn(3));
}
