/*
 * Plays the world's signals into a running HUD and reads the outcome back from its elements: level
 * bar, level-up modals, gem counter, pointer, exit and friends list. Scores come in as signals,
 * level gains go through the reward queue, and gems are handed straight to the view. A
 * conversation holds back or hides several of these, so tests open one with a signal and close it
 * again to see what was kept. Effects take time, and the seconds a test runs are part of what it
 * checks.
 */
#include "Dialogue/DialogueSignals.h"
#include "Elements/ProgressBarElement.h"
#include "Friendship/FriendshipSignals.h"
#include "KivoWorld/UI/Hud/HudFixture.h"
#include "PlayerState/XpSignals.h"
#include "Scenes/ISceneCompositionManager.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Hud/KivoWorldHudView.h"
#include "UI/LevelUp/WorldLevelUnlockModalWorldVectaView.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/WorldLevelSignals.h"

using testing::ElementsAre;

namespace {

struct HudTest : HudFixture {
    IWorldLevelIncreasedPresentationQueue& Rewards() { return Get<IWorldLevelIncreasedPresentationQueue>(); }
    KivoWorldHudView& View() { return *FindObject("Hud")->Find<KivoWorldHudView>(); }
    float BarValue() { return dynamic_cast<ProgressBarElement&>(Part("world-level-progress-bar")).Value(); }
    // The badge is an object in the scene and not an element, so Shows can't answer for it.
    bool IsBadgeShown() { return FindObject("LevelBadge")->Find<VectaWidget>()->IsActive(); }
    // Each level asks for 20 here, so a progress of 5 fills a quarter of the bar.
    void SetScore(int level, float progress, bool isBaseline) {
        Publish(WorldScoreChangedSignal{level, level, 0, progress, 20, isBaseline});
    }
    // The second after the modal appears gives a late effect of the one before, such as its exit,
    // time to show up in the checks that follow.
    void AwaitModal() {
        RunUntil([&] { return Shows("unlock-modal"); });
        Run(1);
    }
};

}  // namespace

// A baseline is shown without waiting, while a gain that arrives during a conversation is held
// until it ends. The bar's anchor gives no position while the conversation hides the bar, and
// gives one again once a script asks for the bar.
TEST_F(HudTest, TheBarTakesABaselineAtOnceAndAGainOnlyInItsTurn) {
    Launch();
    SetScore(3, 5, true);
    EXPECT_EQ(TextOf("world-level"), "LEVEL 3");

    Publish(DialogueStartedSignal{});
    SetScore(3, 15, false);
    Run(1);
    EXPECT_EQ(BarValue(), 5);
    EXPECT_FALSE(Get<IWorldLevelProgressAnchor>().TryGetEndScreenPosition());
    Publish(UiVisibilityDialogueSignal{"world_level_bar", true});
    Run(0.5);
    // Screen positions count upwards from the bottom edge, so this is 36 units below the top.
    EXPECT_NEAR(Get<IWorldLevelProgressAnchor>().TryGetEndScreenPosition().value().y, ScreenSize.y - 36, 1);

    Publish(DialogueCompletedSignal{});
    Run(1);
    EXPECT_EQ(BarValue(), 15);
    // The value is already 15 while the drawn fill still moves. The space to its right shrinks
    // from 75 percent, for 5 of 20, to 25 percent, for 15 of 20, so anything strictly between
    // proves that it is animated.
    const auto fill = Part("world-level-progress-bar").ChildAt(0);
    EXPECT_THAT(fill->Resolved().Right.Percent, testing::AllOf(testing::Gt(25), testing::Lt(75))) << "on its way";
}

// The update comes one second into the animation. Awaiting the task shows that it ends without an
// error, and the three seconds after that would reveal a leftover step that overwrites level 7. A
// requirement of 0 counts as a full bar, with nothing divided by it.
TEST_F(HudTest, ANewerSnapshotEndsABarAnimationQuietly) {
    Launch();
    const auto animation = View().AnimateProgressBarLevelUpAsync(0, 2, {});
    Run(1);
    View().UpdateWorldScoreBar(7, 0, 0);
    Await(animation);
    Run(3);
    EXPECT_EQ(TextOf("world-level"), "LEVEL 7");
    EXPECT_EQ(Part("world-level-progress-bar").ChildAt(0)->Resolved().Right.Percent, 0) << "the top level's bar is full";
}

// A gain from 2 to 4 is one reward but two levels: the bar fills twice, then the modals for 3 and
// 4 follow one another, each waiting for its button. Only after the last does the bar drop from
// 100 to the 3 points of progress in the new level.
TEST_F(HudTest, EachLevelGainedHasItsModalAndThenTheBarRunsBack) {
    Launch();
    Rewards().Enqueue({.PrevLevel = 2, .Level = 4, .LevelProgress = 3, .LevelRequirement = 20});
    Run(4.3);
    EXPECT_EQ(TextOf("world-level"), "LEVEL 4");
    EXPECT_EQ(BarValue(), 100) << "two fills of two seconds";

    for (int level : {3, 4}) {
        AwaitModal();
        EXPECT_TRUE(IsBadgeShown()) << "the exit of the one before must not hide it";
        EXPECT_EQ(FindObject("LevelBadge")->Find<VectaWidget>()->Artboard()->Parts().at(0).Text, std::to_string(level));
        EXPECT_EQ(Part("unlock-list").ChildCount(), 2u);
        EXPECT_EQ(Part("unlock-text-list").ChildCount(), 2u);
        Tap("unlock-button");
    }
    RunUntil([&] { return BarValue() == 3; });
    Run(0.5);
    EXPECT_FALSE(Part("world-level-progress-bar").HasClass("world-level-progress-bar--level-up"));
    EXPECT_FALSE(Shows("unlock-modal-vignette"));
    EXPECT_FALSE(IsBadgeShown());
}

// The modal's button is never tapped, so the reward stays unfinished. It has to return after the
// conversation that hid it, and again after a change of scene.
TEST_F(HudTest, AModalComesBackAfterAConversationAndInTheNextPlace) {
    Launch();
    Rewards().Enqueue({.PrevLevel = 98, .Level = 99});
    AwaitModal();
    EXPECT_EQ(Part("unlock-button").Find<TextElement>()->Text(), "Continue") << "nothing to unlock";

    Publish(DialogueStartedSignal{});
    Run(0.5);
    EXPECT_FALSE(Shows("unlock-modal") || IsBadgeShown());
    Publish(DialogueCompletedSignal{});
    AwaitModal();

    GoTo(SceneId::Cafe);
    AwaitModal();
    EXPECT_TRUE(IsBadgeShown());
}

// With the HUD hidden, a gem still counts, 10 and 1 making 11, but its counter must not slide in.
// The modal doesn't depend on the HUD and appears all the same.
TEST_F(HudTest, AHiddenHudHoldsUpNeitherTheRewardNorTheGemCounter) {
    Launch();
    View().UpdateGems(10);
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::Hud, false);
    Step();
    View().DisplayGemsAcquired(1);
    Rewards().Enqueue({.PrevLevel = 0, .Level = 1});
    AwaitModal();
    EXPECT_EQ(TextOf("gem-tracker-text"), "11");
    EXPECT_FALSE(Part("gem-tracker-container").HasClass("gem-tracker-container--onscreen"));
}

TEST_F(HudTest, EveryGemCountsHoweverQuicklyItFollows) {
    Launch();
    // Text that is no number shows that the total is kept apart from the label: three gems still
    // make 3.
    dynamic_cast<TextElement&>(Part("gem-tracker-text")).SetText("many");
    for (int i = 0; i < 3; ++i) View().DisplayGemsAcquired(1);
    Run(0.5);
    EXPECT_EQ(TextOf("gem-tracker-text"), "3");
    // The counter is on screen when its right edge is inside, and gone when its left edge has
    // passed the screen's width.
    EXPECT_LT(Part("gem-tracker-container").WorldBounds().Max().x, ScreenSize.x);
    Run(2.5);
    EXPECT_GT(Part("gem-tracker-container").WorldBounds().X, ScreenSize.x);

    View().DisplayGemsAcquired(1);
    View().UpdateGems(50);
    Run(0.5);
    EXPECT_EQ(TextOf("gem-tracker-text"), "50") << "the backend's count replaces one that wasn't shown yet";
}

// Element bounds grow downwards. The quest button has its room above, so the pointer ends 32 units
// over it; the level bar has it below, so the pointer starts 32 units under it and its image is
// turned round.
TEST_F(HudTest, ThePointerStandsOnTheRoomySideOfItsTarget) {
    Launch();
    Get<IUiPointer>().PointAt(UiElement::QuestButton);
    Step(2);
    EXPECT_NEAR(Part("ui-pointer").WorldBounds().Max().y, Part("quest-button").WorldBounds().Y - 32, 0.1);
    EXPECT_NEAR(Part("ui-pointer").WorldBounds().Centre().x, Part("quest-button").WorldBounds().Centre().x, 0.1);
    EXPECT_EQ(Part("ui-pointer-image").Resolved().Rotate, 0);

    Get<IUiPointer>().PointAt(UiElement::WorldLevelBar);
    Step(2);
    EXPECT_NEAR(Part("ui-pointer").WorldBounds().Y, Part("progress-bar-container").WorldBounds().Max().y + 32, 0.1);
    EXPECT_EQ(Part("ui-pointer-image").Resolved().Rotate, 180);

    // The pointer's target is the level bar by now, yet a tap on the quest button still dismisses
    // it.
    Tap("quest-button");
    EXPECT_FALSE(Shows("ui-pointer"));
}

// The first round stays and the second leaves. Each opens the quest panel first, since the exit
// has to close it before the drawer asks.
TEST_F(HudTest, WithTasksOpenTheExitAsksFirst) {
    Launch();
    SetQuests({Entry("open", QuestState::Acquired)});
    for (const auto* answer : {"quit-keep-learning", "quit-leave"}) {
        ASSERT_EQ(Host->CompletedSessions, 0);
        EXPECT_FALSE(Shows("quit-drawer"));
        Tap("quest-button");
        EXPECT_TRUE(Shows("quest-panel"));
        TapExit();
        Run(0.6);
        EXPECT_FALSE(Shows("quest-panel"));
        // Sad Kivo is an object on the canvas that must line up with its place in the drawer.
        // Corner 1 is at the top, and its height is flipped because elements count from the top.
        const auto corners = RectTransform::Of(*FindObject("SadKivo")).WorldCorners();
        EXPECT_NEAR(ScreenSize.y - corners[1].y, Part("quit-sad-kivo").WorldBounds().Y, 0.5);
        EXPECT_EQ(TextOf("quit-title"), "Wait, don't go yet!");
        Tap(answer);
        // In the first round this tap must not turn staying into leaving, and in the second it
        // must not end the session twice.
        Tap("quit-leave");  // too late
        Run(0.6);
    }
    EXPECT_EQ(Host->CompletedSessions, 1);
}

// A finished task raises no question, so the exit starts the leave at once. The reset cancels it,
// and 2.5 seconds in all without a completed session is longer than the 1.5 the second exit needs.
TEST_F(HudTest, TheExitWorksAgainAfterALeaveWasCancelled) {
    Launch();
    SetQuests({Entry("done", QuestState::Completed)});
    Publish(XpEarnedSignal{5, 5});
    TapExit();
    Run(0.5);
    Rewards().ResetForCourse();  // while the sound fades
    Run(2);
    EXPECT_EQ(Host->CompletedSessions, 0);

    TapExit();
    Run(1.5);
    EXPECT_EQ(Host->CompletedSessions, 1);
}

TEST_F(HudTest, InAnInteriorTheButtonLeadsBack) {
    Launch();
    GoTo(SceneId::Cafe);
    Run(0.5);
    TapExit();
    RunUntil([&] { return Get<ISceneCompositionManager>().CurrentSceneId() == SceneId::Overworld; });
    // The session count is read only after the return has run its course, so a late completion
    // would be noticed.
    RunUntil([&] { return !Rewards().IsAttentionBlocked(); });
    EXPECT_EQ(Host->CompletedSessions, 0);
}

TEST_F(HudTest, TheFriendsButtonStandsInTheCornerWhileThereIsNoQuestButton) {
    Launch();
    // Two frames let the change of visibility reach the layout before the edge is read.
    const auto rightEdge = [this] {
        Step(2);
        return FindElement("friendship-button")->WorldBounds().Max().x;
    };
    const float besideQuests = rightEdge();
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::QuestButton, false);
    EXPECT_EQ(rightEdge(), ScreenSize.x - 16);
    Get<IUiVisibilityCoordinator>().SetVisible(UiElement::QuestButton, true);
    EXPECT_EQ(rightEdge(), besideQuests);
}

TEST_F(HudTest, FriendsAreListedBestFirstUntilAConversationBegins) {
    Launch();
    // The entry without an NPC has the second highest score, so it would show up as 9 between 12
    // and 7 if it weren't dropped.
    Publish(FriendshipListChangedSignal{
        {{NpcKey::Mirra, "Mirra", 5}, {NpcKey::Sollo, "Sollo", 12}, {NpcKey::None, "", 9}, {NpcKey::Rusk, "Rusk", 7}}});
    Tap("friendship-button");
    EXPECT_THAT(Column("friendship-list", "friendship-score"), ElementsAre("12", "7", "5"));
    Tap("friendship-npc-name");
    EXPECT_TRUE(Shows("friendship-list"));
    // A tap inside the list leaves it open, and one outside closes it.
    Tap(Vector2(200, 600));
    EXPECT_FALSE(Shows("friendship-list"));

    Tap("friendship-button");
    Publish(DialogueStartedSignal{});
    Step();
    EXPECT_FALSE(Shows("friendship-button"));
    Publish(DialogueCanceledSignal{});
    Step();
    EXPECT_TRUE(Shows("friendship-button"));
    // The button comes back after the conversation, but the list that was open before it does not.
    EXPECT_FALSE(Shows("friendship-list"));
}
