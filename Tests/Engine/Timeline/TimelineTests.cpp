/*
 * Plays one small timeline on an engine stepped by hand and checks what it drives: a crate's
 * height, whether the dust object is active, and the signals heard on the stage. The timeline is
 * built from JSON, and its last marker at 2 seconds sets how long a run takes. Tests either pose
 * it at a chosen time or play it and watch the task that PlayAsync returns.
 */
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Timeline/TimelineComponents.h"
#include "Timeline/TimelineDirector.h"

#include <gmock/gmock.h>

namespace {

struct SignalListener final : Component {
    void OnSceneMessage(std::string_view method, const std::string&) override { Heard.emplace_back(method); }
    std::vector<std::string> Heard;
};

struct TimelineTest : testing::Test {
    // The component types have to be registered before the scene is instantiated, since the JSON
    // refers to them by name. The crate's clip starts at 0.5 and falls evenly from 4 to 0 within
    // one second.
    static SceneObject& MakeStage(Engine& engine) {
        AddTimelineComponents(engine.Get<ComponentTypes>());
        return engine.Get<Scenes>().Instantiate({"a test", Json::Parse(R"({
            "components": [
                {"type": "TimelineDirector", "markers": [{"time": 0, "signal": "Begin"}, {"time": 1, "signal": "Land"},
                                                         {"time": 2, "signal": "End"}]},
                {"type": "AnimationTrack", "binding": "Crate", "clips": [{"start": 0.5, "clip": {"length": 1, "tracks": [
                    {"property": "position.y", "values": [[0, 4, -4, -4], [1, 0, -4, -4]]}]}}]},
                {"type": "ActivationTrack", "binding": "Dust", "clips": [{"start": 1, "duration": 0.5}]}],
            "children": [{"name": "Crate"}, {"name": "Dust", "active": false}]})")});
    }
    // A quarter of a second is exact in binary, so the steps add up to 1 and 2 without rounding
    // and land right on the markers.
    void Step(int quarterSeconds) {
        for (int i = 0; i < quarterSeconds; ++i) App.Step(0.25);
    }
    float CrateHeight() const { return Stage.Child("Crate")->GetTransform().Position().y; }
    bool ShowsDust() const { return Stage.Child("Dust")->IsActive(); }

    Engine App;
    // Members are initialised in the order of their declaration: the stage needs App, and the two
    // members below need the stage.
    SceneObject& Stage = MakeStage(App);
    TimelineDirector& Director = *Stage.Find<TimelineDirector>();
    SignalListener& Listener = Stage.Add<SignalListener>();
};

TEST_F(TimelineTest, PosesAnyMomentWithoutSignals) {
    // At 1.25 the crate's clip is 0.75 seconds in, so the height is 4 - 4 * 0.75 = 1. Before the
    // clip its first value, 4, holds. The dust shows from 1 up to but not including 1.5. The times
    // jump back and forth, so no pose may depend on the one before.
    for (const auto& [time, height, dust] : {std::tuple{1.25, 1.0f, true}, {0, 4, false}, {1.5, 0, false}, {1, 2, true}}) {
        Director.SetTime(time);
        Director.Evaluate();
        EXPECT_NEAR(CrateHeight(), height, 1e-4) << time;
        EXPECT_EQ(ShowsDust(), dust) << time;
    }
    EXPECT_THAT(Listener.Heard, testing::IsEmpty());
}

TEST_F(TimelineTest, SendsEachSignalOnceAndCanPlayAgain) {
    for (int round = 0; round < 2; ++round) {
        const auto play = Director.PlayAsync(Uncancellable);
        Step(7);
        EXPECT_FALSE(play.IsDone());
        Step(2);
        EXPECT_TRUE(play.IsDone());
        EXPECT_THAT(std::exchange(Listener.Heard, {}), testing::ElementsAre("Begin", "Land", "End"));
    }
}

TEST_F(TimelineTest, ACancelledWaitLeavesItPlayingAndAStopLeavesNothingHalfway) {
    CancelSource wait;
    const auto play = Director.PlayAsync(wait);
    wait.Cancel();
    Step(4);
    EXPECT_TRUE(play.IsCancelled());
    EXPECT_TRUE(ShowsDust());

    Director.Stop();
    // Eight more steps would pass the End marker if the run still went on. The crate was at height
    // 2 when it was stopped at 1 second, so a height of 0 shows that the pose was not left there.
    Step(8);
    EXPECT_FALSE(ShowsDust());
    EXPECT_EQ(CrateHeight(), 0);
    EXPECT_THAT(Listener.Heard, testing::ElementsAre("Begin", "Land"));
}

TEST_F(TimelineTest, ANewRunSendsAllOfItsSignalsThoughAnotherIsUnderWay) {
    const auto first = Director.PlayAsync(Uncancellable);
    Step(5);
    Director.SetTime(0);
    const auto second = Director.PlayAsync(Uncancellable);
    Step(1);
    // Starting the second run ends the first wait, even though the first run had got only to 1.25
    // seconds.
    EXPECT_TRUE(first.IsDone() && !second.IsDone());
    Step(9);
    EXPECT_TRUE(second.IsDone());
    EXPECT_THAT(Listener.Heard, testing::ElementsAre("Begin", "Land", "Begin", "Land", "End"));
}

TEST_F(TimelineTest, ATrackMaySwitchOffItsOwnDirector) {
    SceneObject& show = App.Get<Scenes>().Instantiate({"a test", Json::Parse(R"({
        "components": [{"type": "TimelineDirector"},
            {"type": "ActivationTrack", "binding": "Dust", "clips": [{"duration": 2}]},
            {"type": "ActivationTrack", "binding": ".", "clips": [{"duration": 0.5}]},
            {"type": "ActivationTrack", "binding": ".", "clips": [{"duration": 0.5}]}],
        "children": [{"name": "Dust", "active": false}]})")});
    const auto play = show.Find<TimelineDirector>()->PlayAsync(Uncancellable);
    Step(1);
    EXPECT_TRUE(show.Child("Dust")->IsActive());
    // The clips bound to the director's own object end at 0.5 and switch it off, which must end
    // the wait although the dust clip would last until 2. IsActiveSelf is asked because a child of
    // an inactive object could look switched off without being so itself.
    Step(3);
    EXPECT_TRUE(play.IsDone());
    EXPECT_FALSE(show.IsActiveSelf() || show.Child("Dust")->IsActiveSelf());
}

TEST_F(TimelineTest, DestroyingItEndsTheWait) {
    const auto play = Director.PlayAsync(Uncancellable);
    Step(4);
    Stage.Destroy();
    // Only 1.5 of the 2 seconds have gone by, so it is the destruction that ends the wait.
    Step(2);
    EXPECT_TRUE(play.IsDone());
}

}  // namespace
