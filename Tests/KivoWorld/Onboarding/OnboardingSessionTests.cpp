/*
 * Plays the tutorial in a launched world and checks what each step opens, how an unknown step is
 * handled and how progress is saved. The fixture puts its own handler on the backend's action
 * route, which notes each save of a step and then refuses it or passes it to the former handler.
 * Tests complete steps by signal or through the session, run frames until the effects arrive and
 * then compare the noted saves. That list is shared with the backend's threads, so it is read and
 * written under a lock.
 */
#include "Composition/Settings/KivoWorldSettings.h"
#include "Dialogue/DialogueSignals.h"
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Onboarding/IOnboardingCast.h"
#include "Onboarding/IOnboardingSession.h"
#include "Quest/IQuestManager.h"
#include "Quest/QuestSignals.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"
#include "Unlocks/IUnlockPresentationQueue.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <atomic>
#include <mutex>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The step and the action id of each save that the backend has seen. Its threads may still write when the test is over.
struct StepSaves {
    // Guards Seen. The refusal flag is atomic because a test sets it without taking this lock.
    std::mutex Lock;
    std::vector<std::pair<std::string, std::string>> Seen;
    std::atomic<bool> AreRefused = false;
};

struct OnboardingTest : WorldFixture {
    OnboardingTest() : WorldFixture("new") {
        constexpr const char* path = "/v1/kivoworld/users/{0}/actions/{1}";
        // The user and action here only have to fit the route's pattern, since the call is used
        // for a lookup and is never sent.
        BackendCall probe{.Verb = "PUT", .Path = "/v1/kivoworld/users/7/actions/a"};
        bool isKnown = false;
        // Taken before the new route is added, as the same lookup could find the new handler
        // afterwards.
        const auto act = Backend.Routes().Find(probe, isKnown)->Answer;
        // The handler holds the shared list and not the fixture, so a late call still has
        // somewhere to write. Saved already exists, because members are initialised before the
        // constructor's body runs.
        Backend.Routes().Add("PUT", path, Caller::SameLearner, [saves = Saved, act](const BackendCall& call) {
            const auto step = Json::Parse(call.Body)["payload"]["onboardingStep"].Text();
            // Actions that carry no onboarding step go straight through and leave no entry.
            if (step.empty()) return act(call);
            const std::scoped_lock lock(saves->Lock);
            // Noted before the answer is chosen, so refused attempts count as well. Arguments[1]
            // is what stood at {1} in the path, the action id.
            saves->Seen.emplace_back(step, call.Arguments[1]);
            return saves->AreRefused ? BackendAnswer(404) : act(call);
        });
    }
    // Returns a copy, so the caller can compare it without holding the lock.
    std::vector<std::pair<std::string, std::string>> Saves() {
        const std::scoped_lock lock(Saved->Lock);
        return Saved->Seen;
    }
    IOnboardingSession& Session() const { return Get<IOnboardingSession>(); }
    void LaunchAt(const std::string& step) {
        ChangePlayerState([step](Json& state) { state.Set("onboardingStep", step); });
        Launch();
    }

    const std::shared_ptr<StepSaves> Saved = std::make_shared<StepSaves>();
};

TEST_F(OnboardingTest, EachStepReleasesItsPartOfTheWorld) {
    Launch();
    // In order: the quest button shows, the number of quests, the cafe is held back, Mirra has a
    // locator, Kivo has something to say.
    const auto world = [&] {
        return std::tuple(Get<IUiVisibilityCoordinator>().IsVisible(UiElement::QuestButton), Get<IQuestManager>().GetQuestCount(),
                          Get<IUnlockPresentationHold>().IsHeld("building_cafe"),
                          Get<IOnboardingLocatorDirectory>().TryGetLocatorKey(NpcKey::Mirra).has_value(),
                          Session().KivoHasSomethingToSay());
    };
    const auto after = [&](const char* step) {
        Publish(CompleteOnboardingStepDialogueSignal{step});
        WaitForQuestActions();
        return world();
    };
    EXPECT_EQ(world(), std::tuple(false, 0, true, true, true));
    EXPECT_EQ(after("intro"), std::tuple(true, 2, true, true, false));
    EXPECT_EQ(after("townsfolk_introduced"), std::tuple(true, 2, false, true, true));
    // Completing a step that is already behind changes nothing, so a repeated signal cannot throw
    // the learner back.
    EXPECT_EQ(after("intro"), std::tuple(true, 2, false, true, true));
    EXPECT_EQ(after("cafe_revealed"), std::tuple(true, 3, false, true, false));
    EXPECT_EQ(after("mirra_sent"), std::tuple(true, 3, false, false, false));
    EXPECT_FALSE(Get<IOnboardingNpcFilter>().IsAllowedToSpawn(NpcKey::Sollo));
}

TEST_F(OnboardingTest, AnUnknownSavedStepRestartsTheTutorial) {
    LaunchAt("gone");
    EXPECT_EQ(Session().StepKey(), "intro");
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre("$onboarding_step holds 'gone', which names no step in the flow; restarting the tutorial at intro"));
    EXPECT_THAT(Host->TrackedAs("kivoworld_checkpoint"), IsEmpty());
}

TEST_F(OnboardingTest, OnlyTheLatestStepFollowsASaveInFlight) {
    LaunchAt("intro");
    // All three complete before a frame runs. Finishing intro sends townsfolk_introduced, and
    // while that is in flight cafe_revealed is overtaken by mirra_sent, so two saves arrive and
    // not three.
    for (const char* step : {"intro", "townsfolk_introduced", "cafe_revealed"}) Session().CompleteStep(step);
    RunUntil([&] { return Saves().size() == 2; });
    EXPECT_THAT(Saves(), ElementsAre(testing::Key("townsfolk_introduced"), testing::Key("mirra_sent")));
}

TEST_F(OnboardingTest, ASaveIsTriedFourTimesAsOneAction) {
    Saved->AreRefused = true;
    LaunchAt("intro");
    Session().CompleteStep("intro");
    const std::string failed = "Could not save $onboarding_step 'townsfolk_introduced'";
    std::vector<std::string> logged;
    // Each pass waits for the next failure and then stops 0.2 seconds short of the next retry. The
    // last and longest wait shows that no fifth attempt follows.
    for (const double delay : {2, 4, 8, 20}) {
        const auto before = logged.size();
        RunUntil([&] {
            std::ranges::copy_if(Log.TakeErrors(), std::back_inserter(logged),
                                 [&](const auto& line) { return line.starts_with(failed); });
            return logged.size() > before;
        });
        Run(delay - 0.2);
        // Equal counts mean that each attempt so far has failed and that no retry has started
        // ahead of its delay.
        EXPECT_EQ(Saves().size(), logged.size());
    }
    EXPECT_THAT(logged, ElementsAre(failed + "; retry 1 of 3", failed + "; retry 2 of 3", failed + "; retry 3 of 3", failed));
    // The pairs include the action id, so every retry has to repeat the first id. With a new one
    // the backend would see a separate action.
    EXPECT_THAT(Saves(), testing::Each(Saves().front()));
}

TEST_F(OnboardingTest, AForcedTutorialSimulatesItsScoreAndSavesNothing) {
    if (!OnboardingDebugSettings::IsDebugBuild) GTEST_SKIP();
    Settings().OnboardingDebug = OnboardingDebugSettings(true, "townsfolk_introduced");
    Launch();
    QuestDefinition quest;
    quest.QuestKey = "onboarding_topical_horvik_coffee";
    quest.NpcKey = "horvik";
    quest.QuestType = QuestType::Topical;
    Get<IQuestManager>().AddDefinitions({quest});
    Get<IQuestManager>().SetAvailabilityHeld(false);  // there is no local content whose loading would do so
    Publish(CompleteQuestDialogueSignal{quest.QuestKey, "full"});
    // The score rises although no step has been saved. Completing the later step then lifts it
    // from 10 to 30.
    EXPECT_EQ(Get<IWorldScoreManager>().GetScore(), 10);
    Session().CompleteStep("mirra_sent");
    EXPECT_EQ(Get<IWorldScoreManager>().GetScore(), 30);
    // Leaves time for a save to reach the handler, without which an empty list would prove little.
    Run(0.5);
    EXPECT_THAT(Saves(), IsEmpty());
}

}  // namespace
