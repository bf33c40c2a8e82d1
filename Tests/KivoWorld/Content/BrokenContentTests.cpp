// Whatever the backend sends, the world opens or gives up, says what was wrong, and can be left.
#include "Dialogue/IPostDialogueGate.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Elements/Element.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Logging/ConsoleLogOutput.h"
#include "Npc/INpcDialogueRequestQueue.h"

#include <mutex>

#include <boost/algorithm/string.hpp>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

using Damage = std::function<Json(const Json&)>;

// An empty Json counts as absent, which is different from null: the member disappears from the
// answer altogether.
Json Missing(const Json&) { return {}; }
Json Null(const Json&) { return nullptr; }
Json OfAnotherKind(const Json& value) { return value.IsObject() ? Json("text") : Json(Json::Object{{"an", "object"}}); }
// Dividing by 8 first keeps the length a multiple of 4, so the text is still whole base64 groups:
// 100 characters become 48. It is the decoded content that breaks off, not the encoding.
Json CutInHalf(const Json& base64) { return base64.Text().substr(0, base64.Text().size() / 8 * 4); }

// The path names members from the top down. Of a list it takes the first item.
Json Damaged(Json json, std::span<const std::string> path, const Damage& damage) {
    // The path is used up, so this is the value to spoil.
    if (path.empty()) return damage(json);
    if (json.IsList()) {
        // A list uses up no name of the path, so "selectedQuests.npc" reaches the npc of the first
        // quest. The list must have an item.
        Json::List items = json.Items();
        items.front() = Damaged(items.front(), path, damage);
        return items;
    }
    Json member = Damaged(json[path.front()], path.subspan(1), damage);
    // The old member goes first, so that one which comes back absent stays out.
    json.Remove(path.front());
    if (!member.IsAbsent()) json.Set(path.front(), std::move(member));
    return json;
}

struct BrokenContentTest : WorldFixture {
    struct Case {
        std::string Path;
        Damage Spoil;
        std::string Error;
    };

    BrokenContentTest() : WorldFixture("regular") {
        UseInterface();
        ConsoleLogOutput::LeastLevel = LogLevel::Exception;
        // With a single quest, the first item of the quest list is always the one that the paths
        // and messages below name.
        Backend.ServeOnlyQuests({"bread_for_mirra"});
        const auto spoil = [this](Json answer, const BackendCall&) {
            const std::scoped_lock lock(_mutex);
            // Both routes share this function. An answer without the path's first member passes
            // unchanged, so a case damages only the answer it belongs to, and nothing is damaged
            // before a path is set.
            return _path.empty() || answer[_path.front()].IsAbsent() ? answer : Damaged(answer, _path, _damage);
        };
        Backend.Routes().Amend("POST", "/v1/kivoworld/content", spoil);
        Backend.Routes().Amend("GET", "/v1/kivoworld/users/{0}/state", spoil);
    }

    // Runs one whole visit with the given damage, from launch to end, and expects its error in the
    // log. The damage must be in place before the start, because the content is requested during
    // the launch.
    void LaunchAndEnd(const Case& broken) {
        {
            const std::scoped_lock lock(_mutex);
            boost::split(_path, broken.Path, boost::is_any_of("."));
            _damage = broken.Spoil;
        }
        // Abort reasons from the case before would otherwise end the wait below and be counted
        // again by the caller.
        Host->Messages.clear();
        Start();
        RunUntil([this] { return Host->HasEntered || !Host->AbortReasons().empty(); });
        // A few more frames, so that a second abort would show up in the caller's count.
        Step(5);
        End();
        EXPECT_THAT(Log.TakeErrors(), Contains(HasSubstr(broken.Error))) << broken.Path;
    }

private:
    // Guards the path and the damage, which the test writes and the backend reads while it
    // answers.
    std::mutex _mutex;
    std::vector<std::string> _path;
    Damage _damage;
};

TEST_F(BrokenContentTest, ADayThatLacksSomethingOpensWithoutIt) {
    const Case cases[] = {
        {"contentConfig", Missing, "Rejected server content config (payload is missing)"},
        {"contentConfig.shopCatalog.shops.key", Null, "shop 0 has an empty key"},
        {"narrelProject", Null, "Content server returned no usable Narrel projects"},
        {"narrelProject.localization.strings", Missing, "Failed to locate base localization"},
        {"narrelProject.platformProjectBase64", CutInHalf, "platform"},
        {"narrelProject.questProjectsBase64.bread_for_mirra", CutInHalf, "bread_for_mirra"},
        {"selectedQuests.npc", Null, "Encountered quest with no NPC (bread_for_mirra)"},
        {"shops.shop", Missing, "names no shop to serve"},
    };
    for (const Case& broken : cases) {
        LaunchAndEnd(broken);
        // The error is logged, but the host must not be told to give up.
        EXPECT_THAT(Host->AbortReasons(), testing::IsEmpty()) << broken.Path;
    }
}

TEST_F(BrokenContentTest, AnAnswerThatCannotBeReadAbortsTheLaunchOnce) {
    // The levels themselves stay valid and only their order is wrong, so it is the check for
    // rising scores that has to notice.
    const auto reversed = [](const Json& list) { return Json(Json::List(list.Items().rbegin(), list.Items().rend())); };
    const Case cases[] = {
        {"selectedQuests", OfAnotherKind, "selectedQuests: expected a list, found an object"},
        {"narrelProject.questProjectsBase64.bread_for_mirra", OfAnotherKind, "bread_for_mirra: expected a text"},
        {"contentProgress.activeDayCount", Null, "activeDayCount: expected a whole number, found null"},
        {"worldLevels", [](const Json&) { return Json(Json::List()); }, "must include nonempty worldLevels"},
        {"worldLevels", reversed, "levels must start at 0 with a score of 0 and rise strictly"},
    };
    for (const Case& broken : cases) {
        LaunchAndEnd(broken);
        EXPECT_EQ(Host->AbortReasons().size(), 1u) << broken.Path;
    }
}

// Also between an option and the choice, or between a value and the step that would take it.
TEST_F(BrokenContentTest, AConversationWhoseScriptEndsAnywhereGivesTheTownBack) {
    Launch();
    auto& registry = Get<INarrelProjectRegistry>();
    const NarrelProjectRef whole = *std::ranges::find(registry.Projects(), "bread_for_mirra", &NarrelProject::Name);
    const NarrelNode& node = *whole->Program->FindNode("bramwell_asks");

    // Tries every beginning of the script, from no steps at all to all but the last.
    for (std::size_t length = 0; length < node.Steps.size(); ++length) {
        const auto cut = std::make_shared<NarrelNode>(NarrelNode{.Name = "cut", .Headers = {}, .Steps = node.Steps});
        // The counter lives in the lambda and goes up with each step visited, so a length of 2
        // keeps steps 0 and 1 and deletes the rest.
        DeleteSteps(*cut, [length, seen = std::size_t(0)](const auto&) mutable { return seen++ >= length; });
        ASSERT_EQ(cut->Steps.size(), length);
        // A copy, so the registered project keeps its full script for the next round.
        const auto project = std::make_shared<NarrelProject>(*whole);
        project->Name = "cut";
        project->Program = std::make_shared<NarrelProgram>(NarrelProgram{.Name = "cut", .Nodes = {cut}});
        registry.Add(project);

        Get<INpcDialogueRequestQueue>().Request(NpcDialogueRequest::ForNodes(NpcKey::Bramwell, {"cut"}));
        // The comma runs 0.6 seconds before each look at the gate, the first one included, so the
        // conversation has time to open before the loop can take it for finished.
        for (int taps = 0; Run(0.6), Get<IPostDialogueGate>().IsDialogueGateActive(); ++taps) {
            // A conversation that never lets go fails here instead of looping for ever.
            ASSERT_LT(taps, 6) << "after " << length << " steps";
            const auto next = FindElement("dialogue-continue-button");
            // Without a continue button the script is waiting for a choice, and the first option
            // will do.
            Tap(next->IsShown() ? *next : *FindElement("dialogue-options")->FindByClass("dialogue-option__button"));
        }
        // Each round adds a project with the same name and node, so the old one has to go before
        // the next request looks for "cut".
        registry.Remove(project);
        WaitForQuestActions();  // the script accepts its quest each time, and frames take no real time
    }
    EXPECT_THAT(Log.TakeErrors(), ElementsAre());
}

}  // namespace
