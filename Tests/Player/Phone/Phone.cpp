/*
 * Drives a module the way a phone's app would, being both its surface and its host. The calling
 * thread steps the frames, while touches, pauses and replies come from other threads that are
 * joined before the method returns. Tap and Choose let WaitFor repeat a look by See, with a few
 * frames in between, until the place found stands still and Touch can use it. What the module
 * sends piles up in _sent until UntilSent takes it out. OnInitialize must have run before the
 * first look, as it sets the engine that See reads.
 */
#include "Player/Phone/Phone.h"

#include "Look/Seeing.h"
#include "Runtime/CurrentEngine.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <thread>
#include <utility>

namespace {

using namespace std::chrono_literals;

constexpr auto Patience = 100s;  // the sanitizers are slow, and tests share the cores
constexpr double FrameLengths[] = {1.0 / 60, 1.0 / 120, 0, 0.1, -0.005, 1.0 / 60, NAN, 1.0 / 30};
// With the negative length and NAN counted as zero, the eight lengths add up to 0.175, or about
// 0.022 each. Run adds up this mean instead of the true lengths, because a single NAN in the sum
// would end its loop.
constexpr double MeanFrameLength = 0.022;

std::optional<Vector2> PlaceOf(const Sight& sight) {
    for (const auto& group : sight.Matches())
        for (const Thing* thing : group)
            if (const auto place = thing->TouchPoint()) return place;
    return {};
}

// Unlike PlaceOf, it stops at the first answer button whose text matches, even if that one has no
// place to touch.
std::optional<Vector2> PlaceOfAnswer(const Sight& sight, const std::string& text) {
    for (const Thing& thing : sight.Things())
        if (std::ranges::count(thing.Classes, AnswerButtonClass) > 0 && MatchesPattern(thing.Text, text))
            return thing.TouchPoint();
    return {};
}

bool IsStill(std::optional<Vector2> before, std::optional<Vector2> now) { return before && now && Distance(*before, *now) < 2; }

}  // namespace

// _module is declared last, so the view and the folder already exist when it is built, and they
// outlive it.
Phone::Phone(const std::string& backendOrigin)
    : _module(*this, *this,
              {.AssetFolder = "Assets",
               .DataFolder = _files.Path + "/data",
               .CacheFolder = _files.Path + "/cache",
               .BackendOrigin = backendOrigin,
               .IsSilent = true}) {}

void Phone::OnInitialize() { _engine = CurrentEngine(); }

std::string Phone::SendMessageSync(const std::string& message) {
    _sent.push_back(message);
    return {};
}

void Phone::SendMessageAsync(const std::string& message, const Reply& reply) {
    _sent.push_back(message);
    // The join holds up the caller until the reply has run, so the module is answered on another
    // thread while it is still inside its own call.
    std::jthread([reply] { reply(R"({"accepted": true})"); }).join();
}

void Phone::LoseContext() {
    _view.LoseContext();
    Frame();
    _view.MakeContext();
}

void Phone::Sleep(double hours) {
    std::jthread([this] { _module.SetPaused(true); }).join();
    Frame();
    LoseContext();
    std::jthread([this] { _module.SetPaused(false); }).join();
    _module.Step(hours * 3600);
}

void Phone::Start(const std::string& members) {
    Send(Json::Parse(R"({"action": "StartActivity", )" + members + '}'));
    WaitFor("the activity", [this] { return _isEntered; });
}

void Phone::Send(const Json& message) {
    message["action"].IsText() ? _module.SendLifecycle(message.Print()) : _module.SendToActivity(message.Print());
}

void Phone::Frame() {
    _module.Step(FrameLengths[_frames++ % std::size(FrameLengths)]);
    std::this_thread::sleep_for(1ms);  // requests are answered in real time
}

void Phone::Run(double seconds) {
    for (double passed = 0; passed < seconds; passed += MeanFrameLength) Frame();
}

void Phone::WaitFor(const std::string& what, const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + Patience;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error(what + " didn't come");
        // Three frames, as 0, 0.022 and 0.044 are below 0.05. A condition that already holds costs
        // none.
        Run(0.05);
    }
}

void Phone::Touch(float x, float y) {
    std::atomic<bool> isHeld = true;
    std::jthread interface([&] {
        _module.TouchDown(0, x, y);
        while (isHeld) {
            std::this_thread::sleep_for(1ms);
            _module.TouchMove(0, x, y);
        }
        _module.TouchUp(0, x, y);
    });
    // The finger stays down for these three frames, and the three after the join let the module
    // handle the release.
    Run(0.05);
    isHeld = false;
    interface.join();
    Run(0.05);
}

// What moves would be missed.
void Phone::Tap(const std::string& name) {
    std::optional<Vector2> place;
    WaitFor(name, [&] {
        const auto before = std::exchange(place, PlaceOf(See(name)));
        return IsStill(before, place);
    });
    // IsStill has made sure that there is a place. It counts up from the lower edge but Touch
    // counts down from the upper one, so 500 of 540 becomes 40.
    Touch(place->x, float(_layout.Height) - place->y);
}

void Phone::Choose(const std::string& answer) {
    std::optional<Vector2> place;
    WaitFor(answer, [&] {
        const auto before = std::exchange(place, PlaceOfAnswer(See({}), answer));
        if (!place && PlaceOf(See("dialogue-continue-button"))) Tap("dialogue-continue-button");
        return IsStill(before, place);
    });
    Touch(place->x, float(_layout.Height) - place->y);
}

void Phone::Until(const std::string& name) {
    WaitFor(name, [&] {
        const Sight sight = See(name);
        return std::ranges::any_of(sight.Matches(), [&](const auto& group) {
            return std::ranges::any_of(group, [&](const Thing* thing) { return sight.IsVisible(*thing); });
        });
    });
}

Json Phone::UntilSent(const std::string& type) {
    Json message;
    WaitFor(type, [&] {
        // Commands of other types in front of the match are dropped and later ones stay: waiting
        // for b in a, b, c leaves c.
        while (!_sent.empty() && message["type"].Text() != type) {
            message = Json::Parse(_sent.front());
            _sent.erase(_sent.begin());
        }
        return message["type"].Text() == type;
    });
    return message;
}

Sight Phone::See(const std::string& sought) {
    Sight sight(Vector2(_layout.Width, _layout.Height), sought);
    SeeCanvases(*_engine, sight);
    SeeDocuments(*_engine, sight);
    SeeWorld(*_engine, sight);
    return sight;
}

Picture Phone::Look() {
    Frame();
    const auto pixels = _view.Pixels();  // from the lower left corner, red in the lowest byte
    Picture picture(_layout.Width, _layout.Height);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            // The view's rows are ViewEdge long even when the layout is narrower. For a picture
            // 540 high, the top row is row 539 here. A pixel 0xff3366cc turns into 0xffcc6633.
            const std::uint32_t pixel = pixels[std::size_t((picture.Height - 1 - y) * ViewEdge + x)];
            picture.At(x, y) = 0xff000000 | (pixel & 0xff) << 16 | (pixel & 0xff00) | (pixel >> 16 & 0xff);
        }
    return picture;
}
