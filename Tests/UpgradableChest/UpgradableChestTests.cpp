/*
 * Plays the reward chest through the messages of a host and the taps of a learner, and checks what
 * is shown, heard, felt and reported. Three taps lead up to the opening and a fourth opens the
 * chest, after which the session is completed once. Further tests send odd payloads, interrupt the
 * opening, or measure how much is redrawn while the chest rests. The last one needs no engine and
 * only reads colors from a configuration.
 */
#include "Activity/UpgradableChestScreenConfig.h"
#include "Canvas/Canvases.h"
#include "Display/Display.h"
#include "Records/Record.h"
#include "Support/KeptLog.h"
#include "UpgradableChest/ChestFixture.h"
#include "Widgets/VectaPanel.h"

#include <climits>

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct UpgradableChestTests : ChestFixture {
    // Reads the number that drives each marker's state machine, from the first to the third. In
    // the test below, each tap raises the markers reached so far by one and brings in the next: 1
    // 0 0, then 2 1 0, then 3 2 1.
    std::vector<float> MarkerStates() {
        std::vector<float> states;
        for (const std::string marker : {"First", "Second", "Third"})
            states.push_back(Find<VectaWidget>("Stage/Stages/" + marker).StateMachine()->GetNumber("state_num")->Get());
        return states;
    }
};

TEST_F(UpgradableChestTests, FourTapsLeadToTheEndOfTheSession) {
    // From tier 1 to 3 there are two upgrades for three taps. The third tap brings the last, and
    // either of the first two the other, so the tier is not checked after the first tap.
    Start(1, 3);
    EXPECT_EQ(TierText().Text(), "Common");
    EXPECT_EQ(CallToAction().Text(), "zero");
    EXPECT_THAT(MarkerStates(), ElementsAre(1, 0, 0));
    Tap();
    Run(1);
    EXPECT_EQ(CallToAction().Text(), "one");
    EXPECT_THAT(MarkerStates(), ElementsAre(2, 1, 0));
    Tap();
    Run(1);
    EXPECT_EQ(TierText().Text(), "Rare") << "one of the first two taps raises it, the third does as well";
    EXPECT_THAT(MarkerStates(), ElementsAre(3, 2, 1));
    Tap();
    EXPECT_EQ(TierText().Text(), "Epic");
    Run(1);
    Tap();
    const auto& chest = Find<ChestAnimationController>("Stage/Chest").Object();
    // These are 105 frames without a completion. The next 0.1 seconds add 6, so the session must
    // be completed within those.
    Run(1.75);
    EXPECT_TRUE(Host->CompletedSessions.empty());
    Run(0.1);
    ASSERT_EQ(Host->CompletedSessions.size(), 1u);
    EXPECT_TRUE(Host->CompletedSessions[0].first.IsNull() && Host->CompletedSessions[0].second.IsNull());
    EXPECT_FALSE(chest.IsActive());
    // A tap on the finished chest must not complete the session again.
    Tap();
    Run(2);
    EXPECT_EQ(Host->CompletedSessions.size(), 1u);
}

TEST_F(UpgradableChestTests, TheLastUpgradeComesWithTheThirdTap) {
    // With a single upgrade, from 1 to 2, the first two taps change nothing. From 1 to 4 each tap
    // brings one. A final tier below the starting one, 3 to 1, counts as no upgrade and never
    // lowers the chest.
    const struct {
        int StartingTier, FinalTier;
        std::vector<std::string> Shown;  // at the start, then after each tap
    } cases[] = {
        {2, 2, {"Rare", "Rare", "Rare", "Rare"}},
        {3, 1, {"Epic", "Epic", "Epic", "Epic"}},
        {1, 2, {"Common", "Common", "Common", "Rare"}},
        {1, 4, {"Common", "Rare", "Epic", "Mega"}},
    };
    for (const auto& [startingTier, finalTier, expected] : cases) {
        Start(startingTier, finalTier);
        std::vector<std::string> shown{TierText().Text()};
        for (int tap = 0; tap < 3; ++tap) {
            Tap();
            shown.push_back(TierText().Text());
        }
        EXPECT_EQ(shown, expected);
        // The engine is shared by all cases, so the chest must be closed before the next one
        // starts.
        End();
    }
}

TEST_F(UpgradableChestTests, LabelsKeepTheirTextWhereTheHostSendsNone) {
    // The only tier text is for tier 1, but the chest starts at 4, and there are no calls to
    // action at all. The text set by hand must therefore survive every tap.
    Start(Json::Object{{"startingTier", 4}, {"finalTier", 9}, {"tierText", Json::List{"Common"}}});
    TierText().SetText("A chest");
    for (int tap = 0; tap < 4; ++tap) Tap();
    Run(2);
    EXPECT_EQ(TierText().Text(), "A chest");
    EXPECT_EQ(Host->CompletedSessions.size(), 1u);
}

TEST_F(UpgradableChestTests, OpensWhateverTheHostSends) {
    KeptLog log;
    // A null tier is logged as one error, yet the chest still opens. The extreme tiers must pass
    // without any: the distance from INT_MIN to 4 does not fit into an int, and nothing comes
    // after INT_MAX.
    const std::pair<Json::Object, std::size_t> payloadsAndErrors[] = {
        {{{"startingTier", nullptr}}, 1},
        {{{"startingTier", INT_MIN}, {"finalTier", 4}}, 0},
        {{{"startingTier", INT_MAX - 1}, {"finalTier", INT_MAX}}, 0}};
    for (const auto& [payload, errors] : payloadsAndErrors) {
        Start(payload);
        for (int tap = 0; tap < 4; ++tap) Tap();
        End();
        Run(2);
        // Empties the list for the next payload. The two seconds before it would also reveal a
        // session completed twice.
        EXPECT_EQ(std::exchange(Host->CompletedSessions, {}).size(), 1u);
        EXPECT_EQ(log.TakeErrors().size(), errors);
    }
}

TEST_F(UpgradableChestTests, TheLastCallToActionComesAfterTheOneBefore) {
    Start(1, 1);
    // Remembered before the first tap, because the label must return to exactly this place after
    // its animations.
    const Vector2 place = CallToAction().GetRectTransform().AnchoredPosition();
    Tap();
    Tap();
    Tap();
    // Looks at each frame on its own, since a label that shows up for a single frame would escape
    // a check at the end.
    for (int frame = 0; frame < 16; ++frame) {
        EXPECT_EQ(CallToAction().Alpha(), 0) << "it flashes in frame " << frame;
        App.Step();
    }
    Run(1);
    EXPECT_EQ(CallToAction().Alpha(), 1);
    EXPECT_EQ(CallToAction().GetRectTransform().AnchoredPosition(), place);
}

TEST_F(UpgradableChestTests, AQuickFourthTapLeavesNoCallToActionBehind) {
    Start(1, 1);
    // The taps come 24 frames apart. Counting the last of these pauses, both labels have a full
    // second after the fourth tap to vanish.
    for (int tap = 0; tap < 4; ++tap) {
        Tap();
        Run(0.4);
    }
    Run(0.6);
    EXPECT_EQ(CallToAction().Alpha(), 0);
    EXPECT_EQ(TierText().Alpha(), 0);
}

// The host may end the chest while that still opens. What the learner has earned is told before anything else is on screen.
TEST_F(UpgradableChestTests, AnEndThatComesEarlyCompletesTheSessionAtOnce) {
    for (const bool isOpen : {true, false}) {
        Start(1, 1);
        // Four taps open the chest and three do not, so isOpen, converted to a number, is also the
        // count of sessions expected: 1 or 0.
        for (int tap = 0; tap < (isOpen ? 4 : 3); ++tap) Tap();
        End();
        EXPECT_FALSE(App.Get<Scenes>().Find("UpgradableChest"));
        EXPECT_EQ(Host->CompletedSessions.size(), std::size_t(isOpen));
        // Nothing may be reported later either, after the scene is gone.
        Run(2);
        EXPECT_EQ(std::exchange(Host->CompletedSessions, {}).size(), std::size_t(isOpen));
    }
}

TEST_F(UpgradableChestTests, AThumbOnTheGlassStopsNobody) {
    Start(1, 1);
    // Finger 1 stays down to the end, while Tap() uses finger 0.
    App.Get<Input>().FingerDown(1, {0, 100});
    Run(0.5);
    const std::string before = CallToAction().Text();
    Tap();
    EXPECT_NE(CallToAction().Text(), before);
}

TEST_F(UpgradableChestTests, IsAsDarkAsTheHostSays) {
    for (const bool isDark : {false, true}) {
        Start(Json::Object{{"isDarkMode", isDark}});
        for (const std::string widget : {"Chest", "Stages/First"})
            EXPECT_EQ(Find<VectaWidget>("Stage/" + widget).StateMachine()->GetBool("darkmode_bool")->Get(), isDark) << widget;
        End();
    }
}

TEST_F(UpgradableChestTests, TapsAreHeardAndFelt) {
    int started = 0, ended = 0;
    Haptics.OnHapticStarted = [&](const HapticInfo&) { ++started; };
    Haptics.OnHapticEnded = [&](const HapticInfo&) { ++ended; };
    Start(1, 4);
    Tap();
    const auto& source = Find<AudioSource>("Stage/Chest");
    // Kept for comparison, as the same source plays another clip later.
    const auto tapped = source.Clip();
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(started, 1);
    Run(0.3);
    EXPECT_NE(source.Clip(), tapped) << "the burst has a sound of its own";
    // The second haptic has started and the first has ended. End() must then stop the second, so
    // that both counts are 2.
    EXPECT_EQ(started, 2);
    EXPECT_EQ(ended, 1) << "one at a time";
    End();
    EXPECT_EQ(ended, 2);
}

TEST_F(UpgradableChestTests, AStillScreenCostsNothing) {
    Start(1, 1);
    // Lets the opening animations settle, so that only the breathing is left to measure.
    Run(1);
    const auto& panel = Find<VectaPanel>("Stage/Chest");
    const long drawn = panel.ChangedWidgets();
    const int built = App.Get<Canvases>().BuiltGraphics();
    const Vector3 size = panel.GetTransform().LocalScale();
    Run(0.5);
    // The breathing has to be seen in the transform, or the equal counts below would hold for a
    // chest that does not move at all.
    EXPECT_NE(panel.GetTransform().LocalScale(), size) << "it breathes";
    EXPECT_EQ(panel.ChangedWidgets(), drawn);
    EXPECT_EQ(App.Get<Canvases>().BuiltGraphics(), built);
}

TEST_F(UpgradableChestTests, ARestingChestNeedsFewFrames) {
    Start(1, 1);
    Run(1);
    const auto before = App.Get<Display>().DrawnFrames();
    Run(7);
    // At most 83 drawn frames in the 420 steps, which is fewer than 12 a second.
    EXPECT_LT(App.Get<Display>().DrawnFrames() - before, 7 * 12);
}

TEST_F(UpgradableChestTests, ABreathPaintsLittleMoreThanTheChest) {
    Start(1, 1);
    Run(1);
    auto& display = App.Get<Display>();
    static const QualityLevels singleSampled({{.Picture = {.Samples = 0}}});
    display.Follow(singleSampled);
    display.Draw();
    Run(0.5);
    display.Draw();
    const auto damage = display.LastFrame().Damage;
    // The damage may be absent, and it must be there before its size can be read.
    ASSERT_TRUE(damage);
    // The repainted rectangle must cover less than 30 percent of the display.
    EXPECT_LT(damage->Width * damage->Height, 0.3f * display.Size().x * display.Size().y);
}

TEST(UpgradableChestScreenConfigTests, EveryTierHasAColor) {
    // The background gets two light colors, the tier text an entry without any, and nothing is
    // given for dark mode.
    const auto config = ReadRecord<UpgradableChestScreenConfig>(
        R"({"lightColors": [{"element": "Background", "colors": [[1, 0, 0], [0, 1, 0]]}, {"element": "TierText"}]})");
    const auto background = [&](int tier) {
        return config.GetElementColor(UpgradableChestScreenElement::Background, false, tier);
    };
    // Tiers count from 1, and those outside the list take the nearest color: 0 the first, 4 the
    // second and last. Three numbers make an opaque color.
    EXPECT_EQ(background(0), (Color{1, 0, 0, 1}));
    EXPECT_EQ(background(2), (Color{0, 1, 0, 1}));
    EXPECT_EQ(background(4), (Color{0, 1, 0, 1}));
    // White is the answer when there are no colors to choose from, be it for the mode or for the
    // element.
    EXPECT_EQ(config.GetElementColor(UpgradableChestScreenElement::Background, true, 1), Color::White);
    EXPECT_EQ(config.GetElementColor(UpgradableChestScreenElement::TierText, false, 1), Color::White);
}

}  // namespace
