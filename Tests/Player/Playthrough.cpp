/*
 * Plays script lines against a desktop host and reads back what came of them. Tap, Choose and the
 * other gestures end up in Play, which hands one line at a time to the script player. Results come
 * from two places: Look, with Texts and Touchable built on it, tells what the screen shows now,
 * while Calls, Tracked and Messages search the calls that the host's app has kept.
 */
#include "Player/Playthrough.h"

#include "Environment/CommandLine.h"
#include "Server/LocalBackend.h"

#include <sstream>

#include <gmock/gmock.h>

static HostOptions PlaythroughOptions(const std::string& words, const Json& payload) {
    auto options = HostOptions::Parse(CommandLineArgument::Split("--headless --seed 1 --size 270x540 " + words));
    if (!words.contains("--from")) options.From = "tutorial_skipped";
    if (!payload.IsAbsent()) options.Payload = payload;
    return options;
}

Playthrough::Playthrough(const std::string& options, const Json& payload)
    : Host(PlaythroughOptions(options, payload), [](const Json&) {}) {}

// This runs before the members are destroyed, so the log can still be read, but what the host logs
// during its own destruction isn't counted.
Playthrough::~Playthrough() { EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << "were logged"; }

void Playthrough::Play(const std::string& lines) {
    std::istringstream stream(lines);
    // std::ws eats indentation and blank lines, so a raw string can be laid out freely, and
    // whitespace at its end doesn't make an empty last line.
    for (std::string line; std::getline(stream >> std::ws, line);) {
        try {
            _player.Play(InputLine::Parse(line));
        } catch (const LineFailed& failure) { throw LineFailed(line + ": " + failure.what() + "\n" + _player.Look().Print()); }
    }
}

void Playthrough::LeaveConversation() {
    Until("dialogue-panel");
    Tap("menu-top-bar__back-button--exit");
    UntilGone("dialogue-panel");
}

void Playthrough::BeginDayWith(const std::vector<std::string>& questKeys) {
    // The quests have to be set first, because the lines played next may be the ones that start
    // the activity.
    Host.Backend().Local()->ServeOnlyQuests(questKeys);
    LeaveConversation();
}

void Playthrough::SayInTalk(const std::string& words) {
    Tap("microphone");
    PlayLine("say", words);
    Tap("microphone");
}

Json Playthrough::Look() {
    // Lets a test look before it has played any line.
    _player.Launch();
    return _player.Look();
}

std::vector<std::string> Playthrough::Texts() {
    const Json look = Look();
    std::vector<std::string> texts;
    for (const Json& text : look["texts"].Items()) texts.push_back(text.Text());
    return texts;
}

std::vector<std::string> Playthrough::Touchable() {
    const Json look = Look();
    std::vector<std::string> names;
    for (const Json& thing : look["touchable"].Items())
        if (thing["at"].HasValue()) names.push_back(thing["name"].Text());
    return names;
}

std::vector<Json> Playthrough::Calls(std::string_view name) const {
    std::vector<Json> arguments;
    for (const Json& call : Host.App().Calls())
        if (call["call"].Text() == name) arguments.push_back(call["arguments"]);
    return arguments;
}

std::vector<Json> Playthrough::Tracked(std::string_view event) const {
    std::vector<Json> properties;
    for (const Json& arguments : Calls("onTrackEvent"))
        if (arguments.At(0).Text() == event) properties.push_back(arguments.At(1));
    return properties;
}

std::vector<Json> Playthrough::Messages(std::string_view type) const {
    std::vector<Json> payloads;
    // The first argument of each call is tried, whatever the call's name; only the type in it
    // decides.
    for (const Json& call : Host.App().Calls())
        if (const Json& message = call["arguments"].At(0); message["type"].Text() == type) payloads.push_back(message["payload"]);
    return payloads;
}
