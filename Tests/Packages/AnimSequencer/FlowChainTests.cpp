#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Chains/ParallelChainStep.h"
#include "Packages/AnimSequencer/SequencerFixture.h"

using testing::ElementsAre;

namespace {

struct FlowChainTest : SequencerFixture {
    // A step that moves its object for a second. The sequencer would play by itself if the step didn't forbid it.
    static std::string Motion(const std::string& name, const std::string& rules = "") {
        return Mover(name, 1, "",
                     R"({"type": "MotionChainStep", "animSequencer": ".")" + (rules.empty() ? "" : "," + rules) + "}");
    }
    FlowChain& Chain(const std::string& steps, const std::vector<std::string>& children) {
        std::string list;
        for (const auto& child : children) list += (list.empty() ? "" : ",") + child;
        Make(R"({"components": [{"type": "FlowChain", "steps": [)" + steps + R"(]}], "children": [)" + list + "]}");
        return The<FlowChain>();
    }
    static std::string Step(const std::string& name, const std::string& fields) {
        return R"({"name": ")" + name + R"(", "components": [{)" + fields + "}]}";
    }
};

TEST_F(FlowChainTest, PreparesBackwardsThenPlaysInOrderWithoutLosingFrames) {
    const auto instant = R"("type": "WaitChainStep", "waitDuration": 0)";
    auto& chain = Chain(R"("A", null, "B", "C")", {Step("A", instant), Step("B", R"("type": "ProxyChainStep")"),
                                                   Step("C", R"("type": "AnimationChainStep", "animation": null)")});
    Note(chain.OnStart, "start");
    Note(chain.OnPrepared, "prepared");
    Note(chain.OnFinish, "finish");
    for (const std::string name : {"A", "B"}) {
        Note(The<BaseChainStep>(name).OnPrepared, "prepare " + name);
        Note(The<BaseChainStep>(name).OnStart, "start " + name);
        Note(The<BaseChainStep>(name).OnFinish, "finish " + name);
    }
    chain.Play();
    EXPECT_THAT(Notes, ElementsAre("start", "prepare B", "prepare A", "prepared", "start A", "finish A", "start B", "finish B",
                                   "finish"));
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, OnePressSkipsAndOnlyTheNextContinues) {
    auto& chain =
        Chain(R"("A", "B")", {Motion("A", R"("continueMode": "ContinueOnAnyInput", "skipMode": "SkipOnAnyInput")"),
                              Motion("B", R"("skipMode": "SkipOnAnyInput", "skipType": "FastForward", "skipSpeed": 4)")});
    Run(0.1);
    EXPECT_EQ(X("A"), 0);
    chain.Play();
    Run(0.1);
    Tap();
    Run(0.5);
    EXPECT_EQ(X("A"), 100);
    EXPECT_EQ(The<BaseChainStep>("A").GetWaitDetails(), " [Input]");

    Tap();
    EXPECT_EQ(The<FlowMotion>("B").Sequence()->TimeScale(), 1);
    Tap();
    Tap();
    EXPECT_EQ(The<FlowMotion>("B").Sequence()->TimeScale(), 4) << "a step is skipped once";
    Run(0.25);
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, AClickDuringThePlayIsRememberedAndATimedStepOverlapsTheNext) {
    auto& chain = Chain(R"("A", "B", "C")", {Motion("A", R"("continueMode": "ContinueOnButton", "continueButton": "../Next")"),
                                             Motion("B", R"("continueMode": "ContinueAfterTime", "continueDelay": 0.3)"),
                                             Motion("C"), Step("Next", R"("type": "Image"}, {"type": "Button")")});
    chain.Play();
    Run(0.2);
    Tap();
    Run(1.4);
    EXPECT_NEAR(X("B") - X("C"), 32, 2);
}

TEST_F(FlowChainTest, AForcedSkipEndsInTheSamePoseAndKeepsContinueRules) {
    auto& chain = Chain(R"("A", "Wait", "Back", "Last")", {Motion("A"), Step("Wait", R"("type": "WaitChainStep")"),
                                                           Motion("Back", R"("playDirection": "PlayFromEnd")"),
                                                           Motion("Last", R"("continueMode": "ContinueOnEvent")")});
    chain.Play();
    chain.ForceSkipImmediate();
    Run(0.15);
    EXPECT_THAT((std::vector{X("A"), X("Back"), X("Last")}), ElementsAre(100, 0, 100));
    EXPECT_TRUE(chain.IsPlaying());
    The<BaseChainStep>("Last").ContinueEvent();
    Run(0.01);
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, AStoppedRunGoesNoFurtherAndTheNextStartsClean) {
    auto& chain =
        Chain(R"("Group")", {Step("Group", R"("type": "GroupChainStep", "steps": ["../A", "../B"])"), Motion("A"), Motion("B")});
    Note(chain.OnFinish, "finish");
    chain.Play();
    Run(0.5);
    chain.SetEnabled(false);
    Run(1);
    EXPECT_THAT((std::vector{X("A"), X("B")}), ElementsAre(100, 0));

    chain.SetEnabled(true);
    chain.OnPrepared.Subscribe(Root, [&] { EXPECT_FALSE(The<BaseChainStep>("A").IsActive); });
    chain.Play();
    Run(2.1);
    EXPECT_THAT(Notes, ElementsAre("finish"));
}

TEST_F(FlowChainTest, AGroupPausesAfterEachStepUnlessItIsSkipped) {
    const auto group =
        R"("type": "GroupChainStep", "steps": ["../A", "../Proxy"], "delayBetween": 0.5, "skipMode": "SkipOnEvent")";
    auto& chain = Chain(R"("Group")", {Step("Group", group), Motion("A"), Motion("B"),
                                       Step("Proxy", R"("type": "ProxyChainStep", "proxyStep": "../B")")});
    chain.Play();
    Run(2.9);
    EXPECT_TRUE(chain.IsPlaying());
    Run(0.2);
    EXPECT_FALSE(chain.IsPlaying());

    chain.Play();
    Run(0.1);
    EXPECT_EQ(X("B"), 0);
    The<BaseChainStep>("Group").SkipEvent();
    Run(0.01);
    EXPECT_FALSE(chain.IsPlaying());
    EXPECT_THAT((std::vector{X("A"), X("B")}), ElementsAre(100, 100));
}

TEST_F(FlowChainTest, AParallelStepLaunchesEverSoonerAndFaster) {
    const auto parallel =
        R"("type": "ParallelChainStep", "steps": ["../A", "../B", "../C"], "staggerDelay": 0.3, "hasteMultiplier": 2)";
    auto& chain = Chain(R"("All")", {Step("All", parallel), Motion("A"), Motion("B"), Motion("C")});
    EXPECT_FLOAT_EQ(The<ParallelChainStep>("All").GetTotalStaggerDelay(), 0.525f);
    chain.Play();
    Run(0.4);
    EXPECT_NEAR(X("A"), 40, 1);
    EXPECT_NEAR(X("B"), (40 - 15) * 2, 3);
    EXPECT_NEAR(X("C"), (40 - 23) * 4, 5);
    Run(0.55);
    EXPECT_TRUE(chain.IsPlaying());
    Run(0.1);
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, NeitherAWaitForAnEventNorASpeedOfZeroHoldsAChainForever) {
    auto& chain = Chain(R"("All")", {Step("All", R"("type": "ParallelChainStep", "steps": ["../A", "../B"],
                                                    "interStepWait": {"continueMode": "ContinueOnEvent"})"),
                                     Motion("A"), Motion("B")});
    chain.Play();
    Run(0.5);
    EXPECT_EQ(X("B"), 0);
    The<BaseChainStep>("All").ContinueEvent();
    Run(0.5);
    EXPECT_NEAR(X("B"), 50, 3);

    auto& plain = Chain(R"("A")", {Motion("A")});
    plain.Play();
    plain.ForceSkipFastForward(0);
    Run(1.1);
    EXPECT_FALSE(plain.IsPlaying());
}

}  // namespace
