/*
 * Pins down how a FlowMotion keeps time, poses its targets and tells its listeners, by building
 * small scenes from JSON and running them for fractions of a second. The usual scene is a mover
 * whose X goes evenly from 0 to 100, so X in mid-play is also the percentage done. Where the order
 * of events matters, they are written into Notes and compared as a list. Later tests take in tags,
 * subscriptions and listeners written in files.
 */
#include "AnimSequencer/Actions/CustomAction.h"
#include "AnimSequencer/Sequencer/SequencerSubscriptionToken.h"
#include "Canvas/CanvasGroup.h"
#include "Packages/AnimSequencer/SequencerFixture.h"
#include "Support/ExpectedFailures.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using AnimSequencerTest = SequencerFixture;
using Plays = AnimSequencer::SequenceEventActions;

TEST_F(AnimSequencerTest, StepsAppendJoinOrStandAlone) {
    Make(R"({"components": [{"type": "FlowMotion", "settings": {"delay": 0.5, "loopSettings": {"enabled": true, "loopCount": -1}},
        "steps": [{}, {"flow": "Join", "delay": 0.5}, null, {"duration": 2, "loopSettings": {"enabled": true, "loopCount": 3}},
                  {"flow": "Independent", "delay": 0.2}]}]})");
    // Step 0 takes one second and step 1 joins it with a delay of 0.5, so step 3 starts at 1.5;
    // the null takes no time but keeps its index. Three loops of 2 seconds end at 7.5. One loop is
    // 0.5 + 7.5 + 0.001, and the whole counts endless loops as ten: 0.5 + 10 * 7.501 = 75.51.
    const auto& motion = The<FlowMotion>();
    EXPECT_FLOAT_EQ(motion.Steps()[3]->Time, 1.5f);
    EXPECT_FLOAT_EQ(motion.Steps()[3]->TotalDuration, 6);
    EXPECT_FLOAT_EQ(motion.Steps()[4]->Time, 0);
    EXPECT_FLOAT_EQ(motion.DurationOneLoop(), 8.001f);
    EXPECT_FLOAT_EQ(motion.Duration(), 75.51f);
    Run(7.9);
    EXPECT_EQ(motion.Sequence()->CompletedLoops(), 0) << "steps without actions take their time";
}

TEST_F(AnimSequencerTest, AnyJumpGivesThePoseOfThatTimeAndFiresNothing) {
    Make(
        R"({"position": [7, 0, 0], "components": [{"type": "CanvasGroup"}, {"type": "FlowMotion", "settings": {"activation": "Never"},
        "steps": [{"target": ".", "actions": [{"type": "Position", "from": [10, 0, 0], "to": [20, 0, 0]}]},
                  {"target": ".", "actions": [{"type": "Position", "from": [20, 0, 0], "to": [40, 0, 0]},
                                              {"type": "Alpha", "from": 0.2, "to": 0.6}]},
                  {"target": "Badge", "duration": 0, "actions": [{"type": "Active", "from": false, "to": true}]}]}],
        "children": [{"name": "Badge"}]})");
    auto& motion = The<FlowMotion>();
    Note(motion.Settings.OnSequenceStart, "start");
    Note(motion.Settings.OnSequenceComplete, "complete");
    motion.Create(true);
    // The times include the 0.001 that comes before the first step: 1.501 is half-way through the
    // second, so X is 30 and alpha 0.4. Alpha is 0.2 even at 0, since its start value holds before
    // its step begins. Jumping back must also hide the badge.
    const struct {
        float Time, X, Alpha;
        bool HasBadge;
    } jumps[] = {{0.501f, 15, 0.2f, false},
                 {2.001f, 40, 0.6f, true},
                 {0, 10, 0.2f, false},
                 {1.501f, 30, 0.4f, false},
                 {0.501f, 15, 0.2f, false}};
    for (const auto& jump : jumps) {
        SCOPED_TRACE(jump.Time);
        motion.SetPosition(jump.Time);
        EXPECT_NEAR(X(), jump.X, 1e-3);
        EXPECT_NEAR(The<CanvasGroup>().Alpha(), jump.Alpha, 1e-3);
        EXPECT_EQ(At("Badge").IsActiveSelf(), jump.HasBadge);
    }
    EXPECT_THAT(Notes, ElementsAre());

    // Clean puts back what the objects had before Create: the 7 from the file, not the 10 where
    // the first step starts.
    motion.Clean();
    EXPECT_EQ(X(), 7);
    EXPECT_EQ(The<CanvasGroup>().Alpha(), 1);
    EXPECT_FALSE(motion.IsCreated());
}

TEST_F(AnimSequencerTest, PlaysInBothDirectionsAndSkips) {
    Make(Mover("A", 1));
    auto& motion = The<FlowMotion>();
    Note(motion.Settings.OnSequenceComplete, "complete");
    Note(motion.Settings.OnSequenceRewind, "rewind");
    // At double speed the motion takes half a second, so 0.25 gets half-way back and the 0.3 below
    // reaches the start, which gives the rewind.
    motion.PlayFromEnd(2);
    Run(0.25);
    EXPECT_NEAR(X(), 50, 0.2);
    EXPECT_TRUE(motion.IsPlayingBackwards());
    Run(0.3);
    motion.PlayForward();
    Run(0.1);
    motion.PlayFromStart();  // completes the running play first
    motion.Skip();
    EXPECT_TRUE(motion.IsSkipped());
    EXPECT_EQ(X(), 100);
    EXPECT_THAT(Notes, ElementsAre("rewind", "complete", "complete"));
}

TEST_F(AnimSequencerTest, ASkipCanWaitForTheEndOfTheLoop) {
    Make(Mover("A", 0.5f, R"("loopSettings": {"enabled": true, "loopCount": 5})"));
    // 0.6 is inside the second loop, which ends at 1.0: still playing at 0.9, over at 1.05, with
    // three loops never played.
    Run(0.6);
    The<FlowMotion>().Skip(true);
    Run(0.3);
    EXPECT_TRUE(The<FlowMotion>().IsPlaying());
    Run(0.15);
    EXPECT_FALSE(The<FlowMotion>().IsPlaying());
    EXPECT_EQ(X(), 100);
}

TEST_F(AnimSequencerTest, ANewPlayTakesBackASkipThatWaits) {
    Make(Mover("A", 1));
    auto& motion = The<FlowMotion>();
    // The sequence is cleaned, made anew or left alone while the skip waits. In each case the next
    // play must be half-way after half a second.
    for (const auto& renew : std::vector<std::function<void()>>{[&] { motion.Clean(); }, [&] { motion.Create(true); }, [] {}}) {
        motion.PlayFromStart();
        Run(0.1);
        motion.Skip(true);
        renew();
        motion.PlayFromStart();
        Run(0.5);
        EXPECT_NEAR(X(), 50, 0.2);
    }
}

TEST_F(AnimSequencerTest, EachStartIsToldAndEachEnd) {
    Make(Mover("A", 0.1f, R"("activation": "Never", "delay": 0.1)"));
    auto& motion = The<FlowMotion>();
    Note(motion.Settings.OnSequenceStart, "start");
    Note(motion.Settings.OnSequenceComplete, "complete");
    Note(motion.Settings.OnSequenceRewind, "rewind");
    motion.PlayFromEnd();
    Run(0.05);
    motion.Pause();
    motion.PlayBackwards();
    Run(0.1);
    EXPECT_THAT(std::exchange(Notes, {}), ElementsAre("start", "rewind"));
    for (int play = 0; play < 2; ++play) {
        motion.PlayFromStart();
        // The delay ends at 0.1 and the motion at 0.2, so nothing is told at first and both words
        // have come by 0.25. The second pass shows that a finished play doesn't silence the next.
        Run(0.1);
        EXPECT_THAT(Notes, ElementsAre());
        Run(0.15);
        EXPECT_THAT(std::exchange(Notes, {}), ElementsAre("start", "complete"));
    }
    // Skipping a backward play goes to the end of the motion and counts as complete, not as a
    // rewind.
    motion.PlayFromEnd();
    motion.Skip();
    Run(0.2);
    EXPECT_EQ(X(), 100);
    EXPECT_THAT(Notes, ElementsAre("start", "complete"));
}

TEST_F(AnimSequencerTest, APlayFromTheEndBeginsThere) {
    const std::string looping = R"("loopSettings": {"enabled": true, "loopCount": )";
    // A backward play doesn't wait for the delay first: X is 50 after half a second in spite of a
    // delay of 0.5. A motion with endless loops still needs an end to begin from.
    for (const std::string& settings : {std::string(R"("delay": 0.5)"), looping + "3}", looping + R"(-1}, "delay": 0.5)"}) {
        Make(Mover("A", 1, R"("activation": "Never", )" + settings));
        The<FlowMotion>().PlayFromEnd();
        EXPECT_NEAR(X(), 100, 0.1) << settings;
        Run(0.5);
        EXPECT_NEAR(X(), 50, 0.2) << settings;
    }
    Make(R"({"components": [{"type": "FlowMotion", "steps": [{"target": ".", "flow": "Independent",
        "loopSettings": {"enabled": true, "loopCount": 3}, "actions": [{"type": "Position", "to": [100, 0, 0]}]}]}]})");
    The<FlowMotion>().PlayFromEnd();
    // Three loops of one second, played from the end, have 0.5 left after 2.5, the middle of the
    // first loop.
    Run(2.5);
    EXPECT_NEAR(X(), 50, 0.2);
}

TEST_F(AnimSequencerTest, ProgressCountsNoDelayAndEndsAtZero) {
    Make(Mover("A", 1, R"("delay": 1, "loopSettings": {"enabled": true, "loopCount": 2})"));
    // One second of delay leaves 1.5 of play out of 2: 0.75 of the whole and half of the second
    // loop. Once done, progress reads 0 and not 1, so it can't show that a motion has finished.
    Run(2.5);
    EXPECT_NEAR(The<FlowMotion>().Progress(), 0.75f, 0.01f);
    EXPECT_NEAR(The<FlowMotion>().ProgressOneLoop(), 0.5f, 0.01f);
    Run(1);
    EXPECT_EQ(The<FlowMotion>().Progress(), 0);
}

TEST_F(AnimSequencerTest, StepsCanBeChangedAtAnyTimeAndGivenToOthers) {
    Make(R"({"children": [)" + Mover("A", 1, R"("layoutGroupFrameDelay": 1, "activation": "Never")") +
         R"(, {"name": "B", "components": [{"type": "FlowMotion"}]}]})");
    auto &a = The<FlowMotion>("A"), &b = The<FlowMotion>("B");
    a.PlayFromStart();
    Run(0.5);
    b.EditSteps() = a.Steps();
    b.EditSteps()[0]->Target = At("B");
    b.EditSteps()[0]->Duration = 0.5f;
    b.PlayFromStart();
    // A is already in play, so emptying its steps mustn't stop it: 0.5 + 0.25 gives 75. B's step
    // was cut to half a second, so the same 0.25 gives 50.
    a.EditSteps().clear();
    Run(0.25);
    EXPECT_NEAR(X("A"), 75, 0.2) << "what plays is a copy";
    EXPECT_NEAR(X("B"), 50, 0.3);

    a.EditSteps() = b.Steps();
    a.EditSteps()[0]->Target = At("A");
    a.PlayFromStart();
    Run(0.25);
    EXPECT_NEAR(X("A"), 50, 0.3);
    // Asking for the steps and caching again in mid-play are moments when X, around 50, could be
    // stored as the place to go back to; Clean must still give 0.
    a.EditSteps();
    a.Cache(false);
    Run(0.05);
    a.Clean();
    EXPECT_EQ(X("A"), 0) << "no pose of the animation is taken for the original one";
}

TEST_F(AnimSequencerTest, OneThatHasFailedPlaysAgain) {
    struct Brittle final : UIAnimCustomActionComponent {
        void CacheValues() override {}
        void ResetToCache() override {}
        void PrepareState() override {}
        void PerformAction(float progress) override {
            if (Breaks && progress > 0.5f) throw std::runtime_error("it broke");
        }
        bool Breaks = true;
    };
    ExpectedFailures failures;
    Make(Mover("A", 1));
    auto& brittle = Top->Add<Brittle>();
    auto& motion = The<FlowMotion>();
    motion.EditSteps().emplace_back(*motion.Steps()[0]);
    motion.EditSteps()[1]->Flow = AnimSequencerStep::FlowTypes::Join;
    motion.EditSteps()[1]->Actions() = {std::make_shared<CustomAction>()};
    motion.PlayFromStart();
    Run(2);
    // Told once, though progress would stay past a half for many frames: the first throw ends the
    // play and takes the sequence down, so the next PlayFromStart has to create it again.
    EXPECT_THAT(failures.Take(), ElementsAre("it broke"));
    EXPECT_FALSE(motion.IsPlaying() || motion.IsCreated());

    brittle.Breaks = false;
    motion.PlayFromStart();
    Run(1.1);
    EXPECT_EQ(X(), 100);
}

TEST_F(AnimSequencerTest, WaitsForLayoutButCanBeCompiledEarlier) {
    for (const std::string moment : {"OnCreate", "OnStart", "OnEnabled"}) {
        Make(Mover("A", 1, R"("layoutGroupFrameDelay": 2, "activation": ")" + moment + "\""));
        // Frames here are 0.01 long. With a delay of two frames, OnStart begins to play after 0.04
        // and the other two after 0.03.
        Run(moment == "OnStart" ? 0.03 : 0.02);
        EXPECT_FALSE(The<FlowMotion>().IsPlaying()) << moment;
        Run(0.01);
        EXPECT_TRUE(The<FlowMotion>().IsPlaying()) << moment;
    }

    Make(Mover("B", 1, R"("layoutGroupFrameDelay": 5, "activation": "Never")"));
    // Playing by hand doesn't wait for the five frames. They run out at 0.05 with the motion under
    // way, when X is about 5.
    The<FlowMotion>().PlayFromStart();
    Run(0.2);
    The<FlowMotion>().RestoreToOriginalState();
    EXPECT_EQ(X(), 0) << "the delayed caching must not record a pose of the animation";
}

TEST_F(AnimSequencerTest, RestartingOneThatDisablesItselfShowsItAgain) {
    Make(Mover("A", 1, R"("disableOnComplete": true)"));
    auto& motion = The<FlowMotion>();
    Note(motion.Settings.OnSequenceComplete, "complete");
    Run(0.5);
    // Starting over first completes the running play, which disables the object, so it must be
    // enabled again for the new one. That gives the first complete; the second comes when the fast
    // play ends.
    motion.PlayFromStart(2);
    Run(0.25);
    EXPECT_TRUE(Top->IsActive());
    EXPECT_NEAR(X(), 50, 0.2);
    Run(0.3);
    EXPECT_FALSE(Top->IsActive());

    // A second play from the enable hook would complete the one just begun and add a third word.
    motion.PlayFromStart();
    EXPECT_THAT(Notes, ElementsAre("complete", "complete")) << "the enable hook must not play as well";
}

TEST_F(AnimSequencerTest, DisablingPausesRewindsOrSkips) {
    for (const auto& [behaviour, x] : {std::pair{"None", 50}, {"Rewind", 0}, {"Skip", 100}}) {
        Make(Mover("A", 1, R"("disableBehaviour": ")" + std::string(behaviour) + "\""));
        Run(0.5);
        Top->SetActive(false);
        Run(0.2);
        EXPECT_NEAR(X(), x, 0.2) << behaviour;
    }
}

TEST_F(AnimSequencerTest, TagsPlayThoseThatAreEnabledOneAfterTheOther) {
    const std::string tagged = R"("activation": "Never", "eventTag": "wave")";
    Make(R"({"children": [)" + Mover("A", 1, tagged) + "," + Mover("Off", 1, tagged) + "," + Mover("B", 1, tagged) + "," +
         Mover("Gone", 1, tagged) + "]}");
    The<FlowMotion>("Off").Settings.EventTag = "calm";  // too late to matter
    At("Off").SetActive(false);
    // Three are enabled when the tag is raised, so they start 0.9 / 3 = 0.3 apart: after 0.7, A is
    // at 70 and B at 40. Off isn't counted, and Gone keeps its share of the time though it is
    // destroyed before its turn.
    SequencerEvents::TriggerEventOverDuration("wave", 0.9f, Plays::PlayFromStart);
    At("Gone").Destroy();
    Run(0.7);
    EXPECT_NEAR(X("A") - X("B"), 30, 1.1);
    EXPECT_EQ(X("Off"), 0);
}

TEST_F(AnimSequencerTest, DataCallbacksEndWithTheObjectThatHoldsTheirTokens) {
    struct Listener : Living {
        void Hear(const SequencerEvents::EventData& data) { Times.push_back(data.Time); }
        std::vector<float> Times;
    } listener;
    struct Failing : Living {
        void Hear(const SequencerEvents::EventData&) { throw std::runtime_error("it can't hear"); }
    } failing;
    ExpectedFailures failures;
    Make(R"({"components": [{"type": "UnregisterSequencerSubscriptionTokenOnDestroy"}]})");
    // The failing listener is subscribed first, so the other hears the beat only if one failure
    // doesn't keep it from the rest.
    SequencerEvents::Subscribe("beat", SequencerEvents::DataCallback::Of<&Failing::Hear>(failing)).Register(*Top);
    SequencerEvents::Subscribe("beat", SequencerEvents::DataCallback::Of<&Listener::Hear>(listener)).Register(*Top);
    SequencerEvents::TriggerEvent("beat", {.Time = 1});
    // Both listeners go on living; what ends the subscriptions is Top, with which the tokens were
    // registered. The beat at 2 therefore reaches neither.
    Top->Destroy();
    Run(0.01);
    SequencerEvents::TriggerEvent("beat", {.Time = 2});
    EXPECT_THAT(listener.Times, ElementsAre(1));
    EXPECT_THAT(failures.Take(), ElementsAre("A listener to the tag beat failed: it can't hear"));
}

TEST_F(AnimSequencerTest, ListenersInFilesRunTheirOperations) {
    Make(R"({"children": [{"name": "Hint"}, )" + Mover("Next", 1) + "," + Mover("First", 0.1f, R"("onSequenceComplete": [
        {"target": "../Next", "operation": "AnimSequencer.PlayForward"},
        {"target": "../Hint", "operation": "SceneObject.SetActive", "with": false}])") +
         "]}");
    Run(0.2);
    EXPECT_TRUE(The<FlowMotion>("Next").IsPlaying());
    EXPECT_FALSE(At("Hint").IsActive());

    At("Hint").SetActive(true);
    AuthoredEvent& completed = The<FlowMotion>("First").Settings.OnSequenceComplete;
    // This takes away the listeners that came from the file too, so raising the event no longer
    // hides the hint.
    completed.RemoveAllListeners();
    completed.Raise();
    EXPECT_TRUE(At("Hint").IsActive());
}

TEST_F(AnimSequencerTest, MistakesInFilesAreNamedWhenTheyAreRead) {
    // Wraps a listener in a FlowChain, so that a message can be checked for the path of the field
    // at fault, such as onStart[0].with.
    const auto listener = [](const std::string& json) { return R"({"type": "FlowChain", "onStart": [)" + json + "]}"; };
    const std::pair<std::string, std::string> mistakes[] = {
        {listener(R"({"target": ".", "operation": "FlowChain.Dance"})"), "onStart[0].operation"},
        {listener(R"({"target": ".", "operation": "Toggle.SetIsOn"})"), "an object with a Toggle"},
        {listener(R"({"target": ".", "operation": "FlowChain.Play", "with": [1]})"), "onStart[0].with"},
        {listener(R"({"target": ".", "operation": "FlowChain.Stop", "with": 1})"), "no constant"},
        {listener(R"({"operation": "FlowChain.Stop"})"), "onStart[0].target"},
        {R"({"type": "FlowMotion", "steps": [{"actions": [{"type": "Wobble"}]}]})", "steps[0].actions[0]"},
        {R"({"type": "WaitChainStep", "continueMode": "ContinueOnButton"})", "Thing: ContinueOnButton needs"},
        {R"({"type": "UIAnimChainStep", "skipMode": "SkipOnButton"})", "Thing: SkipOnButton needs"},
    };
    for (const auto& [component, message] : mistakes)
        EXPECT_THAT([&] { Make(R"({"name": "Thing", "components": [)" + component + "]}"); },
                    testing::ThrowsMessage<AssetError>(HasSubstr(message)));
}

}  // namespace
