/*
 * Plays chains of animation steps built from JSON and checks their order, timing and final poses.
 * A test builds a tree with Chain, starts it with Play, lets time pass with Run, intervenes with a
 * press or a direct call, and then reads positions through X, where a motion goes from 0 to 100.
 * Event handlers write into the shared Notes list, whose order is compared. Many Run times end
 * just short of or just past a computed moment, so a changed duration means working them out
 * again.
 */
#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Chains/ParallelChainStep.h"
#include "Common/Errors.h"
#include "Packages/AnimSequencer/SequencerFixture.h"
#include "Support/ExpectedFailures.h"

using testing::ElementsAre;
using testing::EndsWith;

namespace {

struct FlowChainTest : SequencerFixture {
    // A step that moves its object for a second. The sequencer would play by itself if the step didn't forbid it.
    static std::string Motion(const std::string& name, const std::string& rules = "") {
        // The rules are raw JSON fields without a leading comma. The comma is added here when
        // there are some, so an empty string still gives valid JSON.
        return Mover(name, 1, "",
                     R"({"type": "MotionChainStep", "animSequencer": ".")" + (rules.empty() ? "" : "," + rules) + "}");
    }
    FlowChain& Chain(const std::string& steps, const std::vector<std::string>& children) {
        std::string list;
        for (const auto& child : children) list += (list.empty() ? "" : ",") + child;
        Make(R"({"components": [{"type": "FlowChain", "steps": [)" + steps + R"(]}], "children": [)" + list + "]}");
        return The<FlowChain>();
    }
    // The fields land inside one pair of braces, so a "}, {" in them closes the first component
    // and opens a second. That is how a Next object below gets both its Image and its Button.
    static std::string Step(const std::string& name, const std::string& fields) {
        return R"({"name": ")" + name + R"(", "components": [{)" + fields + "}]}";
    }
};

// No time passes between Play and the checks, so the whole chain, null entry included, has to
// finish within that call. Preparing from last to first gives the earlier step the last word on an
// object that two steps share.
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
    // Unskipped, A would be at about 60 by now. The wait text shows that the press that skipped it
    // didn't also count as its continue.
    EXPECT_EQ(X("A"), 100);
    EXPECT_EQ(The<BaseChainStep>("A").GetWaitDetails(), " [Input]");

    Tap();
    EXPECT_EQ(The<FlowMotion>("B").Sequence()->TimeScale(), 1);
    Tap();
    Tap();
    EXPECT_EQ(The<FlowMotion>("B").Sequence()->TimeScale(), 4) << "a step is skipped once";
    // One second at four times the speed takes 0.25 s, and B has no continue rule that would hold
    // the chain afterwards.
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
    // The click at 0.2 s is kept until A ends at about 1 s. B starts then and C 0.3 s after it,
    // without waiting for B's end, so B leads by about 30 units. Comparing the two makes the check
    // independent of when exactly B began.
    EXPECT_NEAR(X("B") - X("C"), 32, 2);
}

TEST_F(FlowChainTest, AForcedSkipEndsInTheSamePoseAndKeepsContinueRules) {
    auto& chain = Chain(R"("A", "Wait", "Back", "Last")", {Motion("A"), Step("Wait", R"("type": "WaitChainStep")"),
                                                           Motion("Back", R"("playDirection": "PlayFromEnd")"),
                                                           Motion("Last", R"("continueMode": "ContinueOnEvent")")});
    chain.Play();
    // The skip isn't used up by the current step: it carries through all four within 0.15 s, where
    // the motions alone would take 3 s. Back plays from its end, so it finishes at 0. Last still
    // waits for its event, because a skip shortens the playing and not the continue rule.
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
    // Disabling the chain doesn't halt the motion under way, so A still reaches 100. What it
    // prevents is the handover to B.
    chain.SetEnabled(false);
    Run(1);
    EXPECT_THAT((std::vector{X("A"), X("B")}), ElementsAre(100, 0));

    chain.SetEnabled(true);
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
    // A takes 1 s, a pause 0.5, B through the proxy 1 and a second pause 0.5, so 3 s in all. The
    // pause follows the last step too, which is why the chain still plays at 2.9 s.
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
    // Each further step halves the delay: 0.3 + 0.15 + 0.075 = 0.525. The sum has a term for A
    // too, though A starts at once.
    EXPECT_FLOAT_EQ(The<ParallelChainStep>("All").GetTotalStaggerDelay(), 0.525f);
    chain.Play();
    Run(0.4);
    EXPECT_NEAR(X("A"), 40, 1);
    // B starts at 0.15 s with double speed, so it has done (0.4 - 0.15) * 2 = 0.5 of its way. C
    // starts 0.075 s later with four times the speed and is at about 0.7.
    EXPECT_NEAR(X("B"), (40 - 15) * 2, 3);
    EXPECT_NEAR(X("C"), (40 - 23) * 4, 5);
    Run(0.55);
    EXPECT_TRUE(chain.IsPlaying());
    Run(0.1);
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, AnAbandonedRunDisturbsNothing) {
    for (const std::string holder : {"GroupChainStep", "ParallelChainStep"}) {
        SCOPED_TRACE(holder);
        auto& chain = Chain(R"("Holder")", {Step("Holder", R"("type": ")" + holder + R"(", "steps": ["../Inner", "../Wait"])"),
                                            Step("Inner", R"("type": "GroupChainStep", "steps": ["../A", "../B"])"), Motion("A"),
                                            Motion("B"), Step("Wait", R"("type": "WaitChainStep", "waitDuration": 0.5)")});
        // In a group Inner's 2 s and the wait's 0.5 s add up; side by side the longer one decides.
        const double seconds = holder == "GroupChainStep" ? 2.5 : 2;
        chain.Play();
        Run(0.6);
        chain.Reset();
        Run(1.5);
        EXPECT_THAT((std::vector{X("A"), X("B")}), ElementsAre(0, 0));

        chain.Play();
        // A is done here and B has about 0.4 s of its motion left. Playing again puts B back to 0,
        // and the 0.5 s that follow are long enough for the old motion to show itself if it still
        // wrote positions.
        Run(1.6);
        chain.Stop();
        chain.Play();
        Run(0.5);
        EXPECT_EQ(X("B"), 0) << "a motion of the last run must not take the starting pose away";
        Run(seconds - 0.6);
        EXPECT_TRUE(chain.IsPlaying());
        Run(0.15);
        EXPECT_FALSE(chain.IsPlaying());
    }
}

TEST_F(FlowChainTest, AnImmediateSkipAlwaysWins) {
    // The loop has no end, so a fast forward speeds it up but can't finish it. The immediate skip
    // has to override the one already in progress, whether that was given to the motion or to the
    // group around it.
    const std::string endless = R"("loopSettings": {"enabled": true, "loopCount": -1})",
                      rules = R"("skipMode": "SkipOnEvent", "skipType": "FastForward")",
                      group = R"("type": "GroupChainStep", "steps": ["../A"], )" + rules;
    for (const std::string name : {"A", "Group"}) {
        SCOPED_TRACE(name);
        auto& chain = Chain('"' + name + '"',
                            {Mover("A", 0.3f, endless, R"({"type": "MotionChainStep", "animSequencer": ".", )" + rules + "}"),
                             Step("Group", group)});
        chain.Play();
        Run(0.1);
        The<BaseChainStep>(name).SkipEvent();
        Run(1);
        EXPECT_TRUE(chain.IsPlaying());
        chain.ForceSkipImmediate();
        Run(0.01);
        EXPECT_FALSE(chain.IsPlaying());
        EXPECT_EQ(X("A"), 100);
    }
}

TEST_F(FlowChainTest, APressDoesOneThing) {
    const std::string button = R"({"name": "Next", "components": [{"type": "Image"}, {"type": "Button"}]})",
                      onButton = R"("continueMode": "ContinueOnButton", "continueButton": "../Next")",
                      onInput = R"("skipMode": "SkipOnAnyInput", "continueMode": "ContinueOnAnyInput")";
    const auto wait = [](const std::string& name, const std::string& rules) {
        return Step(name, R"("type": "WaitChainStep", "waitDuration": 0.2, )" + rules);
    };
    const std::string group = Step("Group", R"("type": "GroupChainStep", "steps": ["../A", "../B"])");
    const struct {
        const char* What;
        std::string Steps;
        std::vector<std::string> Children;
    } chains[] = {
        {"a click passes one step, though both listen to the button",
         R"("A", "B")",
         {wait("A", onButton), wait("B", onButton), button}},
        {"a press that continues doesn't also click",
         R"("A", "B")",
         {wait("A", R"("continueMode": "ContinueOnAnyInput")"), wait("B", onButton), button}},
        {"one that skips doesn't also continue", R"("Group")", {wait("A", onInput), wait("B", onButton), button, group}},
    };
    for (const auto& one : chains) {
        SCOPED_TRACE(one.What);
        auto& chain = Chain(one.Steps, one.Children);
        Note(The<BaseChainStep>("A").OnFinish, "A");
        Note(The<BaseChainStep>("B").OnFinish, "B");
        chain.Play();
        // Of these chains just the grouped one has a fourth child. Its press comes at 0.1 s,
        // inside A's wait of 0.2 s, so there is something to skip. The others are pressed at 0.3
        // s, when A waits for its continue.
        const bool skips = one.Children.size() == 4;
        Run(skips ? 0.1 : 0.3);
        Tap();
        Run(0.5);
        if (skips) {
            EXPECT_THAT(Notes, ElementsAre());
            EXPECT_EQ(The<BaseChainStep>("A").GetWaitDetails(), " [Input]");
            Tap();
            Run(0.5);
        }
        EXPECT_THAT(Notes, ElementsAre("A"));
        Tap();
        Run(0.1);
        EXPECT_THAT(std::exchange(Notes, {}), ElementsAre("A", "B"));
        Top->Destroy();
    }

    auto& chain = Chain(R"("A")", {Motion("A", R"("skipMode": "SkipOnAnyInput")"), button});
    // The press that clicks this button also starts the chain. If A took it as a skip too, A would
    // stand at 100 instead of a little above 10.
    The<Button>("Next").Clicked.Subscribe(Root, [&] { chain.Play(); });
    Run(0.01);
    Tap();
    Run(0.1);
    EXPECT_NEAR(X("A"), 12, 3) << "the press that starts the chain doesn't skip in it";
}

TEST_F(FlowChainTest, ASkipGoesToWhomItIsMeantFor) {
    const auto group = R"("type": "GroupChainStep", "steps": ["../A", "../B"], "skipMode": "SkipOnEvent")";
    auto& chain = Chain(R"("Group")", {Step("Group", group), Motion("A", R"("skipMode": "SkipOnAnyInput")"), Motion("B")});
    chain.Play();
    Run(0.1);
    // The press goes to A, which listens to input, and not to the group, which listens to its
    // event. So A jumps to its end and B merely starts.
    Tap();
    Run(0.1);
    EXPECT_EQ(X("A"), 100);
    EXPECT_LT(X("B"), 20);
    chain.Reset();
    chain.Play();
    Run(0.1);
    The<BaseChainStep>("Group").SkipEvent();
    Run(0.01);
    EXPECT_FALSE(chain.IsPlaying());
}

TEST_F(FlowChainTest, EachPressSkipsOneMoreOfThoseSideBySide) {
    const auto rules = R"("skipMode": "SkipOnAnyInput", "skipType": "FastForward", "skipSpeed": 2)";
    auto& chain = Chain(R"("All")", {Step("All", R"("type": "ParallelChainStep", "steps": ["../A", "../B", "../C"])"),
                                     Motion("A", rules), Motion("B", rules), Motion("C")});
    chain.Play();
    // Both listen to input at the same time. A, once skipped, doesn't take the second press, so
    // that one reaches B.
    for (const std::string name : {"A", "B"}) {
        Run(0.1);
        Tap();
        EXPECT_EQ(The<FlowMotion>(name).Sequence()->TimeScale(), 2);
    }
}

TEST_F(FlowChainTest, AStepWhoseObjectIsHiddenHoldsNobodyUp) {
    // B hides All, the object that carries the parallel step, as it starts to play. The 2.1 s have
    // room for A and B side by side and then C, but for no further waiting.
    auto& chain = Chain(R"("All", "C")", {Step("All", R"("type": "ParallelChainStep", "steps": ["../A", "../B"])"), Motion("A"),
                                          Motion("B", R"("deactivateOnPlay": ["../All"])"), Motion("C")});
    for (int play = 0; play < 2; ++play) {  // the second time it is hidden from the start
        chain.Play();
        Run(2.1);
        EXPECT_FALSE(chain.IsPlaying());
        EXPECT_EQ(X("C"), 100);
    }
}

TEST_F(FlowChainTest, AChainGoesOnAfterAFailure) {
    struct Brittle final : BaseChainStep {
        void Prepare() override { throw std::runtime_error("not prepared"); }
        Task<> Play(SkipOverride, float, ChainRun&) override {
            throw std::runtime_error("not played");
            // This keyword makes Play a coroutine, so the exception goes to the coroutine's
            // promise when the body runs. Without it the call itself would throw.
            co_return;
        }
        void Skip(SkipOverride) override {}
    };
    ExpectedFailures failures;
    auto& chain = Chain(R"("A")", {Motion("A")});
    chain.Steps.insert(chain.Steps.begin(), Top->Add<Brittle>());
    // Subscribed before the noting handler, so a noted finish proves that a failing subscriber
    // doesn't cut off those after it.
    chain.OnFinish.Subscribe(Root, [] { throw std::runtime_error("not heard"); });
    Note(chain.OnFinish, "finish");
    for (int play = 0; play < 2; ++play) {
        chain.Play();
        Run(1.1);
        EXPECT_THAT(std::exchange(Notes, {}), ElementsAre("finish"));
        EXPECT_THAT(failures.Take(), ElementsAre(EndsWith("not prepared"), EndsWith("not played"), EndsWith("not heard")));
        EXPECT_FALSE(chain.IsPlaying());
    }
    EXPECT_THROW(The<BaseChainStep>("A").SetContinueMode(BaseChainStep::ContinueMode::ContinueOnButton), InvalidOperation);
}

TEST_F(FlowChainTest, NeitherAWaitForAnEventNorASpeedOfZeroHoldsAChainForever) {
    auto& chain = Chain(R"("All")", {Step("All", R"("type": "ParallelChainStep", "steps": ["../A", "../B"],
                                                    "interStepWait": {"continueMode": "ContinueOnEvent"})"),
                                     Motion("A"), Motion("B")});
    chain.Play();
    Run(0.5);
    // A is already moving, but B is held by the wait between the steps until the event is given to
    // the parallel step itself.
    EXPECT_EQ(X("B"), 0);
    The<BaseChainStep>("All").ContinueEvent();
    Run(0.5);
    EXPECT_NEAR(X("B"), 50, 3);

    auto& plain = Chain(R"("A")", {Motion("A")});
    plain.Play();
    // Taken literally, a speed of 0 would freeze the motion. The chain has to end within the time
    // its one-second motion needs anyway.
    plain.ForceSkipFastForward(0);
    Run(1.1);
    EXPECT_FALSE(plain.IsPlaying());
}

}  // namespace
