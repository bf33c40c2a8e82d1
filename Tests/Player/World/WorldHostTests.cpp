/*
 * Checks how the world starts when the host or the backend refuses, when a second start comes
 * early, and whether a script can tap what is out of view. Most steps are JSON commands, one per
 * line, that Playthrough carries out in order.
 */
#include "Player/Playthrough.h"

#include <set>

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::HasSubstr;

constexpr auto Aborted = "EngioActivityMessage.Aborted";

TEST(WorldHostTests, ALaunchThatFailsIsReportedOnceAndTheNextOneWorks) {
    Playthrough game;
    // Each of the three launches fails for another cause. The last one gets past the host and is
    // refused by the backend, which is reported as "serviceError" and not as "maintenance".
    game.Play(R"({"host": "offline"}
                 {"until": "*needs a connection*"}
                 {"host": "maintenance"}
                 {"tap": "Town"}
                 {"until": "*closed for maintenance*"}
                 {"host": "online"}
                 {"backend": {"is": "Maintenance"}}
                 {"tap": "Town"}
                 {"until": "Something went wrong*"}
                 {"backend": {}}
                 {"tap": "Town"}
                 {"until": "Overworld"})");
    std::vector<std::string> reasons;
    // A set drops duplicates, so three entries prove that each report carries the id of its own
    // launch.
    std::set<std::string> launches;
    for (const Json& report : game.Messages(Aborted)) {
        reasons.push_back(report["reason"].Text());
        launches.insert(report["startupId"].Text());
    }
    EXPECT_THAT(reasons, testing::ElementsAre("offline", "maintenance", "serviceError"));
    EXPECT_EQ(launches.size(), 3u);
    game.TakeErrors();
}

TEST(WorldHostTests, AStartWhileTheTownLoadsBeginsItAgain) {
    Playthrough game("chess");
    game.Play(R"({"host": "world"}
                 {"host": "start"}
                 {"until": "Overworld"})");
    EXPECT_THAT(game.Calls("onEngioDidRejectActivityStart"), testing::IsEmpty());
    EXPECT_THAT(game.Messages(Aborted), testing::IsEmpty());
}

TEST(WorldHostTests, AScriptReachesWhatLiesFarOutsideTheView) {
    Playthrough game("world --from veteran");
    game.LeaveConversation();
    for (const std::string prop : {"Lighthouse", "Windmill"}) {
        // Without this check the tap below would prove nothing about distance.
        ASSERT_THAT(game.Touchable(), testing::Not(Contains(prop)));
        // Empties the log, so that the message found below can only come from this tap.
        game.Log.TakeAll();
        game.Tap(prop);
        EXPECT_THAT(game.Log.TakeAll(), Contains(HasSubstr("Interact: '" + prop + "'")));
    }
    game.Tap("El restaurante");
    game.Until("Restaurant");
}

}  // namespace
