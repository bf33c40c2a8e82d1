/*
 * Checks a visit to the TV as a whole: the camera's way to the cabinet and back, the signals
 * around it, and how it ends when it is left, interrupted or fails. Each visit is to publish a
 * start and a cancel, which the fixture joins into one string, so a missing, doubled or misplaced
 * signal shows up in a comparison. Camera state and visibility must afterwards be what they were
 * before.
 */
#include "Audio/Voices/ITtsService.h"
#include "Camera/ICameraController.h"
#include "Dialogue/ConversationSignals.h"
#include "Display/Camera.h"
#include "KivoWorld/Tv/TvFixture.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "UI/Markers/IPoiManager.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Has no voices, and fails to stop when told to.
struct FaultyTts final : Living, ITtsService {
    float PlaybackTimeSeconds() const override { return -1; }
    Task<bool> SpeakAsync(DialogueLine, NpcKey, bool, CancelToken) override { co_return false; }
    Task<bool> SpeakAsync(NpcKey, std::string, CancelToken) override { co_return false; }
    bool CanSpeak(const DialogueLine&) const override { return false; }
    void Stop() override {
        // The flag is cleared before the throw, so one Stop fails and the following ones succeed.
        if (std::exchange(FailsOnce, false)) throw std::runtime_error("no audio device");
    }
    bool FailsOnce = false;
};

struct TvVisitTest : TvFixture {
    TvVisitTest() {
        // Must be set before LaunchWithTv, which wraps these registrations together with its own
        // still loader and then launches.
        Overrides = [](Scope& world) { world.Register<FaultyTts>().As<ITtsService>(); };
        LaunchWithTv();
        Get<ISubscriber<DialogueStartedSignal>>().Subscribe(World(), [this](const auto&) { Signals += "started "; });
        Get<ISubscriber<DialogueCanceledSignal>>().Subscribe(World(), [this](const auto&) { Signals += "canceled "; });
    }
    ~TvVisitTest() override { End(); }  // a visit that still runs adds to Signals
    ICameraController& Cameras() { return Get<ICameraController>(); }
    IUiVisibilityCoordinator& Visibility() { return Get<IUiVisibilityCoordinator>(); }

    std::string Signals;
};

TEST(TvStage, TheCameraStandsWhereTheCabinetFillsItsTarget) {
    const auto cube = Bounds::Around({0, 0, 0}, Vector3(0.5f));
    const float tan30 = std::tan(glm::radians(30.f));
    // With a view of 60° the front face, half a unit high on each side, fills the height from 0.5
    // / tan 30° = 0.87 away, so z is -1.37. A near plane of 2 pushes the camera back to -2.5. For
    // the right half of the view the camera moves left by tan 30° / 2 for each unit of depth, and
    // the front right edge meets the border at depth 1 + 1 / tan 30° = 2.73.
    const std::tuple<Rect, float, Vector3> cases[] = {
        {{0, 0, 1, 1}, 0.3f, {0, 0, -0.5f - 0.5f / tan30}},
        {{0, 0, 1, 1}, 2, {0, 0, -2.5f}},
        {{0.5f, 0, 0.5f, 1}, 0.3f, Vector3(-tan30 / 2, 0, -1) * (1 + 1 / tan30)},
    };
    for (const auto& [target, near, expected] : cases)
        EXPECT_LT(Distance(TvScreenStage::CalculatePosition(cube, target, {60, near, 100}, 1), expected), 1e-4f);
}

TEST_F(TvVisitTest, TheCabinetComesBehindTheSlotAndEverythingIsAsBeforeAfterwards) {
    // Hidden before the visit and so still hidden after it: the visit has to restore the earlier
    // state, not simply show everything.
    Visibility().SetVisible(UiElement::PoiMarkers, false);
    const Vector3 overview = FindObject("DefaultCamera")->GetTransform().Position();
    SwitchOn();
    EXPECT_FALSE(Visibility().IsVisible(UiElement::WorldInteraction));
    const Vector2 slot = FindElement("tv-screen")->WorldBounds().Centre();
    const Vector2 cabinet = OnScreen(FindObject("FrameAnchor")->GetTransform().Position());
    EXPECT_NEAR(cabinet.x, slot.x, 1);
    // Elements count y from the top and the camera from the bottom, hence the flip.
    EXPECT_NEAR(cabinet.y, ScreenSize.y - slot.y, 1);

    SwitchOff();
    EXPECT_EQ(Signals, "started canceled ");
    EXPECT_EQ(Cameras().CurrentState(), CameraState::Default);
    EXPECT_FALSE(Cameras().IsTransitioning());
    EXPECT_EQ(FindObject("DefaultCamera")->GetTransform().Position(), overview);
    EXPECT_TRUE(Visibility().IsVisible(UiElement::WorldInteraction));
    EXPECT_FALSE(Visibility().IsVisible(UiElement::PoiMarkers));
}

TEST_F(TvVisitTest, OnlyTheLastOfTheRequestsDuringAVisitIsServed) {
    SwitchOn();
    // The requests end the running visit and leave a single one waiting, so three of them give one
    // more start, not three.
    for (int request = 0; request < 3; ++request) Ask();
    Run(5);
    EXPECT_EQ(Signals, "started canceled started ");
}

TEST_F(TvVisitTest, AVisitCanBeEndedAtAnyMoment) {
    AddShow("show", "tv_channel: news\ntv_image: one");
    const std::function<void()> endings[] = {
        [&] { Document().Find<MenuTopBar>("tv-top-bar")->BackClicked.Raise(); },
        [&] { Publish(DialogueCancelRequestedSignal{}); },
        [&] { Publish(NarrelProjectRegistryChangedSignal{}); },
        [&] { Tv->Find<TvScreenStage>()->SetEnabled(false); },
    };
    for (const auto& end : endings)
        for (const int frames : {1, 10, 120}) {
            Ask();
            Step(frames);
            end();
            // Waits for the cancel signal rather than a fixed time, as an ending may take some
            // frames to come through.
            RunUntil([&] { return Signals.ends_with("canceled "); });
            EXPECT_EQ(std::exchange(Signals, ""), "started canceled ");
            EXPECT_EQ(Still(), "a");
            EXPECT_EQ(Cameras().CurrentState(), CameraState::Default);
            // Undoes the last of the endings, which disables the stage; without it the next visit
            // could not run.
            Tv->Find<TvScreenStage>()->SetEnabled(true);
        }
    SwitchOn();
    GoTo(SceneId::Cafe);
    // No further frames are run here: the visit must be over by the time the scene has changed.
    EXPECT_EQ(Signals, "started canceled ");
    EXPECT_TRUE(Visibility().IsVisible(UiElement::WorldInteraction));
}

TEST_F(TvVisitTest, AFailedVisitIsReportedAndTheNextOneWorks) {
    Get<FaultyTts>().FailsOnce = true;
    const auto slot = Document().Find<Element>("tv-screen");
    // Without a visible slot the visit can't find its place and times out. Stop then throws during
    // the clean-up, so a single visit logs two errors and must still publish its cancel.
    slot->SetDisplayed(false);
    Ask();
    RunUntil([&] { return Signals == "started canceled "; });
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre(HasSubstr("TV screen run failed: timed out"), HasSubstr("TV screen run failed: no audio device")));

    slot->SetDisplayed(true);
    SwitchOn();
}

TEST_F(TvVisitTest, AMarkerPointsAtTheTvWhileARelayQuestIsAccepted) {
    // Each call publishes a list with this one quest and then asks for the marker, so earlier
    // cases don't linger.
    const auto isMarked = [&](QuestType type, QuestState state) {
        QuestEntry quest;
        quest.QuestType = type;
        quest.State = state;
        Publish(PostDialogueQuestListChangedSignal{{quest}});
        return Get<IPoiManager>().TryGetPoiMarkerPosition("kivomart").has_value();
    };
    EXPECT_FALSE(isMarked(QuestType::Relay, QuestState::Acquired));
    EXPECT_FALSE(isMarked(QuestType::Bulletin, QuestState::Accepted));
    EXPECT_TRUE(isMarked(QuestType::Relay, QuestState::Accepted));
    // Place names are case-sensitive, so this tap starts no visit, while the one below does.
    Publish(PoiTappedSignal{"KivoMart"});
    Step();
    EXPECT_EQ(Signals, "");
    Publish(PoiTappedSignal{"kivomart"});
    Step();
    EXPECT_EQ(Signals, "started ");
    EXPECT_FALSE(isMarked(QuestType::Relay, QuestState::Completed));
}

}  // namespace
