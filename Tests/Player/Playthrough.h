// The whole module under the desktop host, headless, played with the lines of docs/playing.md:
//
//     Playthrough game("world --from regular");
//     game.Play(R"({"tap": "Bramwell"}
//                  {"until": "Hola*"})");
//     EXPECT_THAT(game.Texts(), Contains("Hola, soy Bramwell."));
//     EXPECT_EQ(game.Tracked("quest_started").size(), 1u);
//
// A line that can't be played throws, which ends the test with that line and a look. A logged warning or error that the test
// hasn't taken fails it too.
#pragma once
#include "Host/DesktopHost.h"
#include "Look/SceneSearch.h"
#include "Script/ScriptPlayer.h"
#include "Support/KeptLog.h"

class Playthrough {
public:
    // As on the command line. Unless they say otherwise the seed is 1, the screen 270x540, and the learner has
    // earned nothing but is spared the tutorial.
    explicit Playthrough(const std::string& options = "world", const Json& payload = {});
    ~Playthrough();

    // One or more lines. The first starts the activity.
    void Play(const std::string& lines);
    void Tap(const std::string& word) { PlayLine("tap", word); }
    void Choose(const std::string& answer) { PlayLine("choose", answer); }
    void Until(const std::string& word) { PlayLine("until", word); }
    void UntilGone(const std::string& word) { PlayLine("gone", word); }
    void Wait(double seconds) { PlayLine("wait", seconds); }

    // Closes the conversation that is open or about to open, such as the one with which a visit to the town begins.
    void LeaveConversation();
    // In place of the first line: the day offers only these quests, and the welcome is left.
    void BeginDayWith(const std::vector<std::string>& questKeys);
    void Continue() { Tap("dialogue-continue-button"); }
    // One turn of a spoken talk.
    void SayInTalk(const std::string& words);
    // Hands over the item that a character asks for.
    void GiveItem() { Play(R"({"drag": "give-item-sprite", "to": [0.5, 0.4]})"); }

    Json Look();
    std::vector<std::string> Texts();
    std::vector<std::string> Touchable();  // the names of those in view

    // The arguments of each call of this name that the module has made to the host.
    std::vector<Json> Calls(std::string_view name) const;
    // The properties of each tracking event of this name, and the payload of each message of this type.
    std::vector<Json> Tracked(std::string_view event) const;
    std::vector<Json> Messages(std::string_view type) const;
    // Warnings and errors since the last call.
    std::vector<std::string> TakeErrors() { return Log.TakeErrors(); }

    // For what a learner can't see: components, and the services of the innermost scope that has them.
    template <class T>
    std::vector<T*> All() {
        std::vector<T*> found;
        for (const SceneObject* root : AllRoots(Host.GetEngine()))
            std::ranges::copy(root->FindAllBelow<T>(), std::back_inserter(found));
        return found;
    }
    template <class T>
    T& Service() {
        T* service = FindService<T>(Host.GetEngine());
        return service ? *service : Host.GetEngine().Get<T>();  // which says what is missing
    }

    KeptLog Log;
    DesktopHost Host;

private:
    void PlayLine(const char* action, Json value) { Play(Json(Json::Object{{action, std::move(value)}}).Print()); }

    ScriptPlayer _player{Host};
};
