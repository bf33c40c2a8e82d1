/*
 * Checks what is laid over the world for quests and rewards: indicators above characters or at the
 * screen's edge, xp, hearts, emotes and the flare. Signals and manager calls set things going,
 * Step or Run lets frames or seconds pass, and the tests then read element classes or ask whether
 * a widget is active. The times matter, because several checks look at the middle of an animation.
 * EdgePlaces is tried by itself, with clocks that the test moves.
 */
#include "Camera/ICameraController.h"
#include "Cameras/VirtualCamera.h"
#include "Canvas/Canvas.h"
#include "Elements/Element.h"
#include "KivoWorld/Quest/QuestFixture.h"
#include "Reactions/ReactionManager.h"
#include "Reactions/Widgets/WorldLevelIncreasedProgressBarFlareVectaView.h"
#include "UI/QuestIndicator/EdgePlaces.h"
#include "UI/QuestIndicator/QuestIndicatorUIController.h"

namespace {

using testing::ElementsAre;

struct ReactionTest : QuestFixture {
    void SetUp() override {
        LaunchWithCast();
        // Takes away the quests that came with the launch, so an indicator can come only from what
        // a test defines. Just Bramwell and Mirra are announced as posted.
        Quests().Initialize({});
        for (const auto npcKey : {NpcKey::Bramwell, NpcKey::Mirra}) Publish(NpcPostedSignal{npcKey, true});
    }
    // The state class of the one indicator.
    std::string Indicator() {
        // Gives the indicator two frames to follow the change. The state class is read as the last
        // in the class list.
        Step(2);
        const auto indicator = FindElement("indicator");
        return indicator ? indicator->Classes().back() : "none";
    }
    // A widget that was never created counts as not playing, just like one that is inactive.
    bool IsPlaying(std::string_view widget) {
        const auto* object = FindObject(widget);
        return object && object->Find<VectaWidget>()->IsActive();
    }
    int DotTurnsIn(double seconds) {
        int turns = 0;
        auto subscription = FindElement("dot-3")->On<TransitionEndEvent>(World(), [&](TransitionEndEvent&) { ++turns; });
        Run(seconds);
        // The handler writes to the local count, so it must be gone before this method returns.
        subscription.Dispose();
        return turns;
    }
};

TEST_F(ReactionTest, AnIndicatorFollowsItsQuestAndIsTappedLikeTheCharacter) {
    Get<INpcManager>().SuppressQuestIndicator(NpcKey::Mirra);
    // Yarro was not announced as posted, so c shows no indicator. That is why "none" is expected
    // while Mirra's is suppressed, and again after a and b are done.
    Quests().Initialize({Quest("a"), Quest("b", "mirra", QuestType::Choice), Quest("c", "yarro")});
    EXPECT_EQ(Indicator(), "none");
    Get<INpcManager>().ReleaseQuestIndicator(NpcKey::Mirra);
    EXPECT_EQ(Indicator(), "indicator--new");
    Report("a", "accepted");
    EXPECT_EQ(Indicator(), "indicator--active");
    Report("a", "completed");
    EXPECT_EQ(Indicator(), "indicator--chat");
    Report("b", "completed");
    EXPECT_EQ(Indicator(), "none");

    // The talk indicator needs no quest: it stays after the list is emptied and looks like that of
    // a new quest. Tapping it must ask for the character's own interactable object, the same as
    // tapping Mirra.
    Get<IReactionManager>().SetTalkIndicator(NpcKey::Mirra, true);
    Quests().Initialize({});
    EXPECT_EQ(Indicator(), "indicator--new");
    const auto& taps = Collect<ExternalInteractionRequestedSignal>();
    Tap(*FindElement("question-indicator"));
    EXPECT_EQ(taps.at(0).InteractableObject.Lock().get(), Find(NpcKey::Mirra)->GetInteractableObject());
    Get<IReactionManager>().SetTalkIndicator(NpcKey::Mirra, false);
    EXPECT_EQ(Indicator(), "none");
}

TEST_F(ReactionTest, OnlyAnAcceptedQuestIsPinnedToTheEdge) {
    Quests().Initialize({Quest("a")});
    // Moves the view 20 to the side, so that Mirra falls out of it on the left. An indicator for a
    // quest that is merely offered stays with her and isn't pinned.
    Get<ICameraController>().UpdateDefaultCameraPosition({20, 20, -20});
    EXPECT_EQ(Indicator(), "indicator--new");
    Report("a", "accepted");
    EXPECT_EQ(Indicator(), "indicator--offscreen");
    const auto card = FindElement("indicator-pointing-card");
    EXPECT_TRUE(card->HasClass("pointing-card--west"));
    EXPECT_NEAR(card->WorldBounds().Centre().x, 48, 1);

    // With Mirra in view again the same card must lose its direction class, and the dots must
    // still be blinking after the change.
    Get<ICameraController>().UpdateDefaultCameraPosition({0, 20, -20});
    EXPECT_EQ(Indicator(), "indicator--active");
    EXPECT_FALSE(card->HasClass("pointing-card--west"));
    EXPECT_GE(DotTurnsIn(2), 2);
}

TEST(EdgePlacesTest, PortraitsThatPointTheSameWayStandApart) {
    constexpr int x = 0, y = 1;
    // Reaches from 48 to 352 across and from 128 to 672 down, so the wanted corner lies exactly on
    // its edge. Places can then move along the sides but not outwards.
    const Rect area{48, 128, 304, 544};
    const Vector2 corner{48, 672};
    Clocks clocks;
    EdgePlaces edge(clocks);
    std::vector<Vector2> places;
    // All five are taken at the same instant and nearly at the same spot, along either axis. Each
    // pair must end up at least 59 apart and still inside the area.
    for (const auto& [wanted, axis] : {std::pair(corner, y), {corner, y}, {corner, x}, {corner + Vector2(20, 0), x}, {corner, y}})
        places.push_back(edge.Take(wanted, axis, area));
    for (std::size_t i = 0; i < places.size(); ++i) {
        EXPECT_EQ(glm::clamp(places[i], area.Min(), area.Max()), places[i]);
        for (std::size_t other = 0; other < i; ++other) EXPECT_GE(glm::distance(places[i], places[other]), 59);
    }
    // Places count against each other only for a moment. After 0.02 the corner is free again and
    // is given out unchanged.
    clocks.Advance(0.02);
    EXPECT_EQ(edge.Take(corner, x, area), corner);
}

TEST_F(ReactionTest, TheDotsBlinkAgainAfterACloseUp) {
    Quests().Initialize({Quest("a")});
    Report("a", "accepted");
    // Lets the blinking begin before the close-up hides the indicator. No turn may end while it is
    // hidden, and after the reset the dots have to start again without a new quest signal.
    Run(0.3);
    Get<ICameraController>().FocusOnObject(*Spawn(R"({"components": [{"type": "VirtualCamera"}]})").Find<VirtualCamera>());
    Step(2);
    EXPECT_EQ(DotTurnsIn(1), 0);
    EXPECT_FALSE(FindElement("indicator")->IsShown());
    Get<ICameraController>().ResetToDefault();
    EXPECT_GE(DotTurnsIn(5), 2);
}

TEST_F(ReactionTest, XpAndHeartsWaitForTheConversationAndTakeTurns) {
    // The conversation starts before the rewards are asked for, so both have to wait for its end.
    Publish(DialogueStartedSignal{NpcKey::Mirra});
    Publish(PostDialogueQuestCompletedSignal{Quest("a"), QuestResult::Full, 20});
    const auto flurry = Get<ReactionManager>().PlayFlurryAsync({.Score = {.DialogueNpcKey = NpcKey::Mirra}}, Uncancellable);
    Run(1);
    EXPECT_FALSE(IsPlaying("Xp"));

    Publish(DialogueCompletedSignal{NpcKey::Mirra});
    // Counted from the end of the conversation, xp plays at 1 second and hearts at 2. At 2.8 the
    // flurry's task is done while the hearts are still on screen, and by 3.8 they are gone. A
    // caller that awaits the task therefore goes on before the animation has ended.
    Run(1);
    EXPECT_TRUE(IsPlaying("Xp") && !IsPlaying("Hearts"));
    Run(1);
    EXPECT_TRUE(!IsPlaying("Xp") && IsPlaying("Hearts") && !flurry.IsDone());
    Run(0.8);
    EXPECT_TRUE(IsPlaying("Hearts") && flurry.IsDone()) << "the stage ends when the first heart lands";
    Run(1);
    EXPECT_FALSE(IsPlaying("Hearts"));
}

TEST_F(ReactionTest, AConversationEndsRewardsButNotEmotes) {
    Publish(PostDialogueQuestCompletedSignal{Quest("a"), QuestResult::Full, 20});
    const auto flurry = Get<ReactionManager>().PlayFlurryAsync({.Score = {.DialogueNpcKey = NpcKey::Mirra}}, Uncancellable);
    // No conversation is running, so the rewards get going before the emotes and the dialogue
    // come.
    Step(2);
    for (const auto emote : {CharacterEmote::Sad, CharacterEmote::Happy, CharacterEmote::Nod})
        Publish(NpcEmoteSignal{NpcKey::Mirra, emote});
    Publish(DialogueStartedSignal{NpcKey::Mirra});
    Step(2);
    // The task must finish when its reward is cut off, or whoever awaits it would hang.
    EXPECT_TRUE(flurry.IsDone());
    EXPECT_THAT((std::array{IsPlaying("Xp"), IsPlaying("Hearts"), IsPlaying("SecondEmote"), IsPlaying("ThirdEmote")}),
                ElementsAre(false, false, false, true));
    // A dialogue without a character ends the emote as well, unlike the one with Mirra just
    // before.
    Publish(DialogueStartedSignal{});
    Step(2);
    EXPECT_FALSE(IsPlaying("ThirdEmote")) << "it would lie over what is read";
}

TEST_F(ReactionTest, TheFlareGoesBehindTheHudUntilItsExitHasPlayed) {
    auto* flare = Get<IScreenVectaPanelProvider>().TryAcquireWidget<WorldLevelIncreasedProgressBarFlareVectaView>();
    // Read before Play, which changes the order, so that there is a value to compare with at the
    // end.
    const int order = flare->GetCanvas()->SortingOrder();
    flare->Play();
    flare->AnimateExit();
    // Playing again at once has to call off the exit begun on the line above. Otherwise that exit
    // would put the old order back within the second and the check for -1 would fail.
    flare->Play();
    Run(1);
    EXPECT_EQ(flare->GetCanvas()->SortingOrder(), -1);
    flare->AnimateExit();
    Run(1);
    EXPECT_EQ(flare->GetCanvas()->SortingOrder(), order);
    EXPECT_FALSE(IsPlaying("LevelBarFlare"));
}

}  // namespace
