/*
 * Checks the quest list and the toasts that announce a task's progress, and how the two give way
 * to each other, to conversations and to whatever else takes the screen. Toasts are requested by
 * signals, wait in a queue while something blocks them and play one after another. The fixture
 * replaces navigation with a notebook of trips and sound with one that can fail, so a tap's effect
 * can be read without leaving the scene. Finger and tap positions count from the bottom, element
 * bounds from the top, which is why heights are flipped between them.
 */
#include "Audio/ISfxManager.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Input/Input.h"
#include "Input/InputEvents.h"
#include "KivoWorld/UI/Hud/HudFixture.h"
#include "Quest/Navigation/IQuestDestinationResolver.h"
#include "Quest/Navigation/IQuestNavigator.h"
#include "Quest/QuestToastSignals.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Quests/QuestToastView.h"
#include "WorldLevel/IWorldLevelIncreasedPresentationQueue.h"
#include "WorldLevel/WorldLevelSignals.h"

#include <ctime>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Finds every destination, and notes the trips instead of making them.
struct TripNotes final : IQuestDestinationResolver, IQuestNavigator, Living {
    // A revisit gets a different name, so the notes would tell it from a first visit.
    std::optional<QuestDestination> TryResolve(const std::string& questKey, bool revisit) const override {
        return QuestDestination::ForPoi(SceneId::Overworld, questKey + (revisit ? " again" : ""));
    }
    std::optional<QuestDestination> TryResolveNpc(NpcKey npcKey) const override {
        return QuestDestination::ForNpc(SceneId::Overworld, npcKey);
    }
    QuestNavigationLevel Level() const override { return QuestNavigationLevel::Look; }
    void SetLevel(QuestNavigationLevel) override {}
    // Finishes without suspending, so the trip is noted as soon as the call is made. The text
    // names target and scene, as in "Mirra in Overworld".
    Task<> NavigateAsync(QuestDestination destination, QuestNavigationLevel, Asset<Template>) override {
        Trips.push_back(destination.ToString());
        co_return;
    }

    std::vector<std::string> Trips;
};

// Silent sound that throws from a single Play once FailsOnce is set. The flag is cleared before
// the throw, so the next toast plays normally.
struct FaultySound final : ISfxManager, Living {
    void Play(const Asset<SfxAsset>&, float) override {
        if (std::exchange(FailsOnce, false)) throw std::runtime_error("no sound");
    }
    Task<std::shared_ptr<AudioClip>> LoadAsync(Asset<SfxAsset>, CancelToken) override { co_return nullptr; }
    bool FailsOnce = false;
};

struct QuestInterfaceTest : HudFixture {
    // The overrides must be in place before Launch, which builds the world from them. Each test
    // therefore starts with the world already running.
    QuestInterfaceTest() {
        Overrides = [](Scope& world) {
            world.Register<TripNotes>().As<IQuestDestinationResolver, IQuestNavigator>();
            world.Register<FaultySound>().As<ISfxManager>();
        };
        Launch();
    }

    // The badges of all toasts from now on, until none is left.
    std::vector<std::string> PlayToasts() {
        std::vector<std::string> badges;
        bool wasOpen = false;
        // Stops after 60 frames in a row without a toast, so shorter pauses between queued toasts
        // don't end the count. Each open frame sets it back to 0.
        for (int quietFrames = 0; quietFrames < 60; Step()) {
            const bool isOpen = !Part("quest-toast-container").HasClass("toast--hidden");
            // Noted only when a toast goes from closed to open, so one that stays for many frames
            // counts once. A toast already open at the call counts as the first.
            if (isOpen && !wasOpen) badges.push_back(TextOf("toast-badge-text"));
            wasOpen = isOpen;
            quietFrames = isOpen ? 0 : quietFrames + 1;
        }
        return badges;
    }
    // The 0.7 seconds bring the toast to its full size, so that gestures and bounds don't meet it
    // while it is growing.
    void OpenToast(QuestToastState state = QuestToastState::Accepted) {
        Publish(QuestToastPreviewRequestedSignal{NpcKey::Sollo, state});
        Run(0.7);
    }
    // From the toast's middle.
    void Swipe(float distance, int frames) {
        const Vector2 from(200, ScreenSize.y - Part("quest-toast").WorldBounds().Centre().y);
        App.Get<Input>().FingerDown(0, from);
        for (int frame = 1; frame <= frames; ++frame) {
            Step();
            // Spreads the distance evenly over the frames, so their number sets the speed: 40
            // units in 2 frames are steps of 20, while 79 in 30 are a slow drag.
            App.Get<Input>().FingerMove(0, from + Vector2(distance * float(frame) / float(frames), 0));
        }
        // The last move gets a frame of its own before the finger is lifted.
        Step();
        App.Get<Input>().FingerUp(0, from + Vector2(distance, 0));
        Step();
    }
    // Empties the notes as well, so each check sees only the trips since the one before.
    std::vector<std::string> TakeTrips() { return std::exchange(Get<TripNotes>().Trips, {}); }

    // An accepted task whose learner still has to gather something. With a retry count above 0 the
    // list treats it as a retry.
    static QuestEntry Gathering(QuestType type = QuestType::Topical, int retries = 0) {
        QuestEntry quest = Entry(Bread.QuestKey, QuestState::Accepted, type);
        quest.Substate = QuestSubstate::Gather;
        quest.RetryCount = retries;
        return quest;
    }
    // Its key is shared by the list entries and the signals, which is how a toast finds its quest.
    static inline const QuestDefinition Bread{.QuestKey = "bread_for_mirra", .NpcKey = "mirra", .QuestType = QuestType::Topical};
};

}  // namespace

// The failed task is handed in first but listed last, after the open one, and the choice quest
// gets no row. Each row is known by its borrowed line, "Continue" or "Unlock".
TEST_F(QuestInterfaceTest, TheListHasARowForEachTaskAndAnOpenOneLeadsToItsGiver) {
    QuestEntry failed = Entry("failed", QuestState::Completed);
    failed.Result = QuestResult::Failed;
    failed.DescriptionLineId = "unlock_button";
    SetQuests({failed, Entry("chat", QuestState::Acquired, QuestType::Choice), Gathering(QuestType::Topical, 1)});
    Tap("quest-button");
    Run(1);
    EXPECT_TRUE(Shows("quest-badge"));
    EXPECT_THAT(Column("quest-list", "quest-text"), ElementsAre("Continue", "Unlock"));
    EXPECT_TRUE(Part("quest-item--retry").HasClass("quest-item--active"));

    // A finished row leads nowhere. The open one notes a trip to its giver, closes the panel and
    // brings a toast.
    Tap("quest-item--failed");
    EXPECT_THAT(TakeTrips(), IsEmpty());
    Tap("quest-item--retry");
    EXPECT_THAT(TakeTrips(), ElementsAre("Mirra in Overworld"));
    EXPECT_THAT(PlayToasts(), ElementsAre("TRY AGAIN"));
    EXPECT_FALSE(Shows("quest-panel"));

    // Only the choice quest is still open, and that alone doesn't light the badge.
    SetQuests({failed, Entry("chat", QuestState::Acquired, QuestType::Choice)});
    Step();
    EXPECT_FALSE(Shows("quest-badge"));
}

TEST_F(QuestInterfaceTest, AToastMakesWayForTheList) {
    OpenToast();
    Tap("quest-button");
    Step();
    EXPECT_FALSE(Shows("quest-toast"));
}

// The second tap on the same button closes the list, which releases the toast that was held.
TEST_F(QuestInterfaceTest, AToastWaitsWhileAListIsOpen) {
    for (const char* button : {"quest-button", "friendship-button"}) {
        Tap(button);
        OpenToast();
        EXPECT_FALSE(Shows("quest-toast")) << button;
        Tap(button);
        EXPECT_THAT(PlayToasts(), ElementsAre("TASK ACCEPTED")) << button;
    }
}

// Three takers against two lists give six rounds. Each must close a list that was fully open.
TEST_F(QuestInterfaceTest, AnOpenListMakesWayForWhateverTakesTheScreen) {
    const auto setHudVisible = [this](bool isVisible) {  // as the celebration does
        for (const UiElement element : {UiElement::Hud, UiElement::QuestButton})
            Get<IUiVisibilityCoordinator>().SetVisible(element, isVisible);
    };
    const std::function<void()> takers[] = {
        [&] { Publish(UnlockPresentationStateSignal{true}); },
        [&] { setHudVisible(false); },
        [&] { Get<IWorldLevelIncreasedPresentationQueue>().Enqueue({.PrevLevel = 1, .Level = 2}); },
    };
    for (const auto& take : takers)
        for (const auto& [button, list] : {std::pair{"quest-button", "quest-panel"}, {"friendship-button", "friendship-list"}}) {
            SCOPED_TRACE(testing::Message() << list << ", " << &take - takers);
            // Clears the reward and the hidden HUD that an earlier round may have left, since
            // either would keep the next list from opening.
            Get<IWorldLevelIncreasedPresentationQueue>().ResetForCourse();
            setHudVisible(true);
            Run(0.5);
            Tap(button);
            Run(0.5);
            EXPECT_TRUE(Shows(list));
            take();
            Run(1);
            EXPECT_FALSE(Shows(list));
        }
}

// The list is opened again 0.1 seconds into its closing. Bounds or opacity left over from the
// interrupted animation would show as a difference from the first opening.
TEST_F(QuestInterfaceTest, TheListOpensWholeRightAfterItWasClosed) {
    SetQuests({Gathering()});
    Tap("quest-button");
    Run(1);
    const Rect open = Part("quest-panel").Bounds();
    Tap(Vector2(200, 600));
    Run(0.1);
    Tap("quest-button");
    Run(1);
    EXPECT_EQ(Part("quest-panel").Bounds(), open);
    EXPECT_EQ(Part("quest-list-item").Resolved().Opacity, 1);
}

// Hours are rounded up: at 23:30 half an hour is left and reads "1 HOUR", and at 13:10 the
// remaining 10 hours and 50 minutes read "11 HOURS". Midnight itself starts a full 24. The
// singular is a case of its own.
TEST_F(QuestInterfaceTest, TheListCountsTheHoursToLocalMidnight) {
    for (const auto& [hour, minute, text] : {std::tuple(23, 30, "1 HOUR"), {0, 0, "24 HOURS"}, {13, 10, "11 HOURS"}}) {
        // With -1 for daylight saving, mktime works it out for the local zone, so the hour holds
        // wherever the test runs.
        std::tm local{.tm_min = minute, .tm_hour = hour, .tm_mday = 15, .tm_year = 125, .tm_isdst = -1};
        App.Get<Loop>().Time().SetNow(std::chrono::system_clock::from_time_t(std::mktime(&local)));
        Tap("quest-button");
        EXPECT_EQ(TextOf("quest-timer"), text);
        Tap("quest-button");
    }
}

// Three toasts are queued during the conversation. By its end the quest is completed, so the
// accepted toast and the reminder no longer apply and only the failure is shown.
TEST_F(QuestInterfaceTest, ToastsWaitForTheConversationAndGoStaleMeanwhile) {
    const auto& showing = Collect<QuestToastShowingSignal>();
    SetQuests({Gathering()});
    Publish(DialogueStartedSignal{});
    Publish(PostDialogueQuestAcceptedSignal{Bread});
    Publish(QuestReminderToastRequestedSignal{Bread.QuestKey});
    Publish(PostDialogueQuestCompletedSignal{Bread, QuestResult::Failed});
    SetQuests({Entry(Bread.QuestKey, QuestState::Completed)});
    EXPECT_THAT(PlayToasts(), IsEmpty());
    // One signal covers the whole queue. It is sent while the toasts are still waiting, and its
    // counterpart follows after the last of them.
    ASSERT_EQ(showing.size(), 1u);

    Publish(DialogueCompletedSignal{});
    EXPECT_THAT(PlayToasts(), ElementsAre("TASK FAILED"));
    ASSERT_EQ(showing.size(), 2u);
    EXPECT_FALSE(showing.back().IsShowing);
}

// Ending a talk with the giver brings a reminder by itself, and the extra request for the same
// quest must not add a second. A talk with someone else brings none.
TEST_F(QuestInterfaceTest, AGiverWhoStillWaitsRemindsOnceAfterTheTalk) {
    SetQuests({Gathering()});
    for (const NpcKey partner : {NpcKey::Mirra, NpcKey::Sollo}) {
        Publish(DialogueStartedSignal{partner});
        Publish(DialogueCanceledSignal{partner});
        if (partner == NpcKey::Mirra) Publish(QuestReminderToastRequestedSignal{Bread.QuestKey});
        EXPECT_EQ(PlayToasts().size(), partner == NpcKey::Mirra ? 1u : 0u);
    }
}

TEST_F(QuestInterfaceTest, ARelayQuestRemindsInTheMartOnly) {
    SetQuests({Gathering(QuestType::Relay)});
    GoTo(SceneId::Cafe);
    EXPECT_THAT(PlayToasts(), IsEmpty());
    GoTo(SceneId::KivoMart);
    EXPECT_THAT(PlayToasts(), ElementsAre("TASK REMINDER"));
}

// The rows stand on either side of each limit. Up to 15 units is a tap and makes the trip, while
// 16 is a drag. A slow drag dismisses from 80 units on, and 40 are enough if quick. A swipe to the
// left never dismisses. Dragged 30 units over 240 frames, the toast is gone too, without a trip.
TEST_F(QuestInterfaceTest, AToastIsTappedSwipedAwayOrLeftInPlace) {
    struct Gesture {
        float Distance;
        int Frames;
        bool Stays, Travels;
    };
    for (const auto& gesture : {Gesture{15, 9, false, true},
                                {16, 9, true, false},
                                {79, 30, true, false},
                                {80, 30, false, false},
                                {40, 2, false, false},
                                {-100, 2, true, false},
                                {30, 240, false, false}}) {
        SCOPED_TRACE(gesture.Distance);
        OpenToast();
        Swipe(gesture.Distance, gesture.Frames);
        Run(0.6);
        EXPECT_EQ(Shows("quest-toast"), gesture.Stays);
        EXPECT_EQ(TakeTrips().size(), gesture.Travels ? 1u : 0u);
        // A toast that stays must slide back exactly to the middle.
        if (gesture.Stays) EXPECT_EQ(Part("quest-toast").WorldBounds().Centre().x, 200);
        // Lets a toast that stayed run out, so that the next gesture starts with a fresh one.
        PlayToasts();
    }

    // A completed task has nowhere left to lead, so its toast ignores the tap.
    OpenToast(QuestToastState::Completed);
    Tap("quest-toast");
    EXPECT_THAT(TakeTrips(), IsEmpty());
}

// The first tap makes the trip and hides the toast. The second lands on the same spot 0.15 seconds
// later and must neither travel again nor reach the world as a tap. Half a second on, the spot is
// free again.
TEST_F(QuestInterfaceTest, ADoubleTapOnAToastHitsNothingBehindIt) {
    const auto& taps = Collect<InputTapEvent>();
    OpenToast();
    const Vector2 corner = Part("quest-toast").WorldBounds().Min() + Vector2(20, 20);
    for (int tap = 0; tap < 2; ++tap) {
        Tap(Vector2(corner.x, ScreenSize.y - corner.y));
        Run(0.15);
        EXPECT_FALSE(Shows("quest-toast"));
    }
    EXPECT_EQ(TakeTrips().size(), 1u);
    EXPECT_THAT(taps, IsEmpty());

    Run(0.5);
    Tap(Vector2(corner.x, ScreenSize.y - corner.y));
    EXPECT_EQ(taps.size(), 1u);
}

// A toast may be asked for at different points of a frame. Whichever it is, the width may only
// grow from the first visible frame on: a flash at the full 360 before the growth starts would be
// followed by a smaller width and fail.
TEST_F(QuestInterfaceTest, AToastGrowsToItsSizeWheneverItIsAskedFor) {
    auto& view = *FindObject("QuestToast")->Find<QuestToastView>();
    for (const Phase phase : {Phase::Events, Phase::Routines, Phase::Interface, Phase::EndOfFrame}) {
        SCOPED_TRACE(int(phase));
        // Taking the closure by value puts its captures into the coroutine itself, so they outlast
        // each suspension.
        const auto show = [phase, toast = Ref(view)](this auto) -> Task<> {
            co_await AtPhase(phase, Uncancellable);
            co_await toast->ShowToastAsync("Pan para Mirra", nullptr, QuestToastState::Accepted, Uncancellable);
        };
        const auto shown = show();
        float width = 0;
        for (int frame = 0; frame < 60; ++frame) {
            Step();
            if (Part("quest-toast").Resolved().Opacity == 0) continue;
            EXPECT_GE(Part("quest-toast").Bounds().Width, width) << "frame " << frame;
            width = Part("quest-toast").Bounds().Width;
        }
        EXPECT_EQ(width, 360);
        view.HideToastImmediately();
        Step(2);
    }
}

// The first toast is cut off by a conversation while its size is changing. The next must reach the
// same bounds and full opacity, with nothing inherited from the broken animation.
TEST_F(QuestInterfaceTest, AToastThatIsCutShortLeavesNothingBehindForTheNext) {
    OpenToast();
    const Rect open = Part("quest-toast").Bounds();
    Run(1.95);  // it is shrinking
    Publish(DialogueStartedSignal{});
    Publish(DialogueCompletedSignal{});
    OpenToast();
    EXPECT_EQ(Part("quest-toast").Bounds(), open);
    EXPECT_EQ(Part("quest-toast").Resolved().Opacity, 1);
}

TEST_F(QuestInterfaceTest, AToastThatFailsDoesNotHoldUpTheOthers) {
    const auto& showing = Collect<QuestToastShowingSignal>();
    Publish(DialogueStartedSignal{});
    Publish(QuestToastPreviewRequestedSignal{NpcKey::Sollo, QuestToastState::Completed});
    Publish(QuestToastPreviewRequestedSignal{NpcKey::Sollo, QuestToastState::Retry});
    // Set while the conversation still holds both toasts back, so the first of them to play meets
    // the failure.
    Get<FaultySound>().FailsOnce = true;
    Publish(DialogueCompletedSignal{});

    EXPECT_THAT(PlayToasts(), ElementsAre("TRY AGAIN"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("no sound"));
    // The queue must report its end even though one toast threw, or whoever waits for that signal
    // would stay blocked.
    EXPECT_FALSE(showing.back().IsShowing);
}
