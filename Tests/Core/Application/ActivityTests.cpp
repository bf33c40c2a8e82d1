/*
 * Drives a booted module from the host's side and checks which activity steps and host messages
 * follow, and in which order. Host requests and activity steps land in one shared list, Story.
 * After runs some frames and empties that list, so each expectation sees just what has happened
 * since the previous one. Other tests look at the scenes, services, signals and debug panel that
 * surround an activity.
 */
#include "Application/ApplicationSignals.h"
#include "Core/Application/SampleActivity.h"
#include "DebugPanel/DebugPanel.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "Input/Input.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Lifecycle/ActivityMessageTypes.h"
#include "Lifecycle/PrefabLifecycleHandle.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

struct ActivityTests : testing::Test {
    // Comes before the module so that it is there during the boot; some tests therefore empty it
    // before they look for their own errors.
    KeptLog log;
    SampleApplication module;
    SampleHost& host = *module.Host;
};

// The host notes tracked events by name, so these two show up in the story, between the exit of an
// activity and its deconstruction.
constexpr const char* Summary = "host: engio_activity_fps_summary";
constexpr const char* Memory = "host: engio_activity_memory_summary";

TEST_F(ActivityTests, ComeReplaceEachOtherAndGoOnTheHostsWord) {
    // The name is matched without regard to case and without its ending "Activity". The host is
    // told the full identifier, GardenActivity, while the steps carry the name of the scene,
    // Garden.
    host.Start("garden");
    EXPECT_THAT(module.After(), ElementsAre("host: will enter", "Garden create", "host: did load GardenActivity", "Garden enter",
                                            "host: did enter"));

    // The old activity is deconstructed before the new one is created, so the two never share a
    // frame of life. The host hears "did exit" after an End, not after a replacement.
    host.Start("Kitchen");
    EXPECT_THAT(module.After(),
                ElementsAre("host: will enter", "host: will exit", "Garden exit", Summary, Memory, "Garden deconstruct",
                            "Kitchen create", "host: did load Kitchen", "Kitchen enter", "host: did enter"));
    EXPECT_THAT(module.SceneNames(), ElementsAre("EmbeddedApplicationController", "Kitchen"));

    host.End();
    EXPECT_THAT(module.After(),
                ElementsAre("host: will exit", "Kitchen exit", Summary, Memory, "Kitchen deconstruct", "host: did exit"));
    EXPECT_THAT(module.SceneNames(), ElementsAre("EmbeddedApplicationController"));
    // With nothing left to end, the host still gets its answer.
    host.End();
    EXPECT_THAT(module.After(), ElementsAre("host: did exit"));
}

TEST_F(ActivityTests, HaveGoneWhenTheHostHearsItHoweverOftenItAsks) {
    host.Start("Garden");
    module.After();
    // Keeps the exit open while the second End is waiting. The teardown must happen once, yet each
    // End gets its own "did exit", and neither comes before the deconstruction.
    SampleActivity::ExitSeconds = 0.1;
    host.End();
    host.End();
    EXPECT_THAT(module.After(), ElementsAre("host: will exit", "Garden exit", Summary, Memory, "Garden deconstruct",
                                            "host: did exit", "host: did exit"));
}

TEST_F(ActivityTests, DecideThemselvesAboutBeingStartedAgain) {
    host.Start("GardenActivity");
    module.After();
    // Without a "reentry" in the payload the sample falls back to the base class, which rejects
    // the start.
    host.Start("GARDEN");
    EXPECT_THAT(module.After(), ElementsAre("host: rejected"));
    // An activity that handles the start itself leaves no trace with the host: neither a rejection
    // nor another enter.
    host.Start("Garden", Json::Object{{"reentry", "HandleManually"}});
    EXPECT_THAT(module.After(), IsEmpty());
    host.Start("Garden", Json::Object{{"reentry", "FullReload"}});
    EXPECT_THAT(module.After(), testing::IsSupersetOf({"Garden exit", "Garden create", "host: did enter"}));
    // Drops what the starts above have logged, so that the record about Cellar is the only one
    // compared below.
    log.TakeErrors();
    host.Start("Cellar");
    EXPECT_THAT(module.After(), IsEmpty());
    EXPECT_THAT(log.TakeErrors(), ElementsAre(HasSubstr("couldn't find Activity with Id / Name Cellar")));
}

TEST_F(ActivityTests, AMessageThatNoneOfThemTakesIsNamedInTheLog) {
    log.TakeErrors();  // of a start without arguments
    // Registers Water as a known type. Of the four messages sent, the misspelt Watre and the one
    // for Cellar, which isn't an activity, are logged; Water and KitchenMessage.Cook pass without
    // a record.
    ActivityMessageTypes::Add({"GardenActivityMessage.Water"});
    for (const auto* type :
         {"GardenActivityMessage.Water", "GardenActivityMessage.Watre", "CellarMessage.Open", "KitchenMessage.Cook"})
        host.Receiver->ReceiveMessage(BridgeMessage::Generic{type, {}}).Forget();
    module.After();
    EXPECT_THAT(log.TakeErrors(), ElementsAre(HasSubstr("GardenActivityMessage.Watre"), HasSubstr("CellarMessage.Open")));
}

// The learner taps through faster than anything loads.
TEST_F(ActivityTests, ReplacedWhileTheyLoadNeverAppearAndAlwaysGo) {
    // Ten frames are too few for this creation, so the first Garden is still loading when Kitchen
    // and the second Garden are asked for.
    SampleActivity::CreateSeconds = 1;
    host.Start("Garden");
    module.Run(10);
    host.Start("Kitchen");
    host.Start("Garden");
    module.Run(200);
    const auto events = Story::Take();
    // Kitchen was overtaken before its turn came, so it isn't even created. The first Garden was,
    // and therefore has to exit, with its token already cancelled. One enter remains, that of the
    // last request.
    EXPECT_THAT(events, Not(Contains("Kitchen create")));
    EXPECT_THAT(events, Contains("Garden exit early"));
    EXPECT_EQ(std::ranges::count(events, "Garden enter"), 1);
    EXPECT_EQ(events.back(), "host: did enter");
    EXPECT_THAT(module.SceneNames(), ElementsAre("EmbeddedApplicationController", "Garden"));

    host.Start("Kitchen");
    // Three frames leave Kitchen unfinished, so this End has to clear away an activity that is
    // still loading.
    module.Run(3);
    host.End();
    EXPECT_EQ(module.After(100).back(), "host: did exit");
    EXPECT_THAT(module.SceneNames(), ElementsAre("EmbeddedApplicationController"));
}

TEST_F(ActivityTests, ThatFailDontBlockTheNext) {
    // Attic is listed in the index, but its scene file doesn't exist, so the start fails at
    // loading and not at the lookup of the name.
    host.Start("Attic");
    module.After();
    EXPECT_THAT(log.TakeErrors(), Contains(HasSubstr("Scenes/Attic.json: can't be read")));
    host.Start("Kitchen");
    EXPECT_EQ(module.After().back(), "host: did enter");

    // It is Kitchen that fails here, when Garden replaces it. Its scene must go all the same, or
    // it would stay next to Garden's.
    SampleActivity::FailingStep = "deconstruct";
    host.Start("Garden");
    EXPECT_EQ(module.After().back(), "host: did enter");
    EXPECT_THAT(module.SceneNames(), ElementsAre("EmbeddedApplicationController", "Garden"));
    EXPECT_THAT(log.TakeErrors(), Contains(HasSubstr("deconstruct failed")));

    // Also lets Garden's deconstruction succeed again, as one step at a time can fail.
    SampleActivity::FailingStep = "create";
    host.Start("Kitchen");
    EXPECT_EQ(module.After().back(), "host: did enter") << "a failed create is still followed by enter";
}

TEST_F(ActivityTests, GetTheirScopeBeforeTheyAreMade) {
    host.Start("Garden");
    module.After();
    const auto scene = module.App.Get<Scenes>().Find("Garden");
    // The sample scenes list the scope as their first root and the activity as their second.
    const auto& activity = *scene->Roots()[1]->Find<SampleActivity>();
    Scope& scope = *scene->Roots()[0]->Find<SampleScope>()->Container();
    EXPECT_EQ(&scope.Get<ActivityHandle>(), activity.Handle.Lock().get());
    EXPECT_EQ(scope.Get<ActivityIdentifier>().Name, "GardenActivity");
    EXPECT_EQ(scope.Get<IActivityLoadTrackingContext>().LoadContext(), "initial_activity_load");

    // Taken by value because the scope goes with the activity. The copy still has to see the
    // cancellation, which the last line checks.
    const CancelSource cancellation = scope.Get<CancelSource>();
    EXPECT_FALSE(cancellation.IsCancelled());
    host.End();
    module.After();
    EXPECT_TRUE(cancellation.IsCancelled());
}

TEST_F(ActivityTests, BringTheLearnerWithThem) {
    auto& identity = module.Services().Get<KorvalinIdentityService>();
    const auto& credentials = module.Services().Get<IUserCredentialsStore>();
    // Puts the user's name into the story, so that its place among the host's messages can be
    // checked.
    identity.OnIdentityChanged().Subscribe(identity, [](const KivoUser& user) { Story::Events.push_back(user.Username); });
    Story::Take();
    const auto start = [&](const char* activity, std::int64_t id, std::optional<KivoUser> user) {
        host.Send(LifecycleAction::StartActivity, activity, {}, KivoIdentity{id, "token", {}, std::move(user)});
        return module.After();
    };

    start("Cellar", 5, KivoUser{.Id = 5});
    EXPECT_FALSE(credentials.HasCredentials()) << "nothing was started";
    // The two ids differ on purpose: the identity says 7, its user record 9, and the record wins.
    // The name must arrive before the create step, so that the activity finds its learner in
    // place.
    const auto events = start("Garden", 7, KivoUser{.Id = 9, .Username = "ada"});
    EXPECT_THAT(std::vector(events.begin(), events.begin() + 3), ElementsAre("host: will enter", "ada", "Garden create"));
    EXPECT_EQ(credentials.UserId(), 9) << "the learner's record counts";

    // Garden is already running and rejects the start, so the identity that came with it must not
    // be taken over.
    start("Garden", 5, KivoUser{.Id = 5});
    EXPECT_EQ(credentials.UserId(), 9) << "the start was rejected";
    // Without a user record the credentials take the bare id and the name "User", while the
    // identity service goes on holding the last user it was given.
    start("Kitchen", 8, {});
    EXPECT_EQ(credentials.UserId(), 8);
    EXPECT_EQ(credentials.Username(), "User");
    EXPECT_EQ(identity.User().Username, "ada");
}

TEST_F(ActivityTests, HearOfTheHostsThemeAndPauses) {
    std::vector<std::string> heard;
    auto& owner = module.Services().Get<KorvalinIdentityService>();
    module.Services().Get<ISubscriber<KivoThemeChangedSignal>>().Subscribe(
        owner, [&](const KivoThemeChangedSignal& signal) { heard.emplace_back(EnumName(signal.Mode)); });
    module.Services().Get<ISubscriber<ApplicationPauseSignal>>().Subscribe(
        owner, [&](const ApplicationPauseSignal& signal) { heard.emplace_back(signal.IsPaused ? "paused" : "resumed"); });
    // Dark, Dark again and no layout at all: only the first one changes the theme, so a single
    // signal is expected.
    for (const std::optional<TraitsLayout> layout : {std::optional(TraitsLayout::Dark), {TraitsLayout::Dark}, {}})
        host.Receiver->ReceiveMessage(BridgeMessage::Traits{layout}).Forget();
    module.App.SetPaused(true);
    module.App.SetPaused(false);
    EXPECT_THAT(heard, ElementsAre("Dark", "paused", "resumed"));
}

TEST_F(ActivityTests, LeaveTheDebugPanelToFourFingers) {
    auto& input = module.App.Get<Input>();
    for (int finger = 0; finger < 4; ++finger) input.FingerDown(finger, {20 * finger, 10});
    // Lets the panel's swipe see the fingers where they touch down. The move from 10 to 30 is then
    // a fifth of the surface's height of 100, and it counts once another frame has run.
    module.Run(1);
    for (int finger = 0; finger < 4; ++finger) input.FingerMove(finger, {20 * finger, 30});
    EXPECT_FALSE(module.App.Get<DebugPanel>().IsVisible());
    module.Run(1);
    EXPECT_TRUE(module.App.Get<DebugPanel>().IsVisible());
}

TEST_F(ActivityTests, OfferTheirFiguresInTheDebugPanel) {
    const auto& panel = module.App.Get<DebugPanel>();
    // Two containers belong to the application. The third comes with the activity and must leave
    // with it, or the panel would keep actions of something that is gone.
    EXPECT_EQ(panel.Containers().size(), 2u);
    host.Start("Garden");
    module.After();
    EXPECT_EQ(panel.Containers().size(), 3u);
    host.End();
    module.After();
    EXPECT_EQ(panel.Containers().size(), 2u);
}

TEST_F(ActivityTests, EachDebugActionLogsOrCrashesAsItsNameSays) {
    // In this style GoogleTest starts the test program anew for each death test and runs this test
    // again up to the crashing statement. The boot and the actions before it are therefore
    // repeated in the child, whose story and log don't reach the checks below.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    host.Start("Garden");
    module.After();
    int crashes = 0;
    for (DebugOptionContainer* container : module.App.Get<DebugPanel>().Containers())
        for (const DebugAction& action : container->Actions()) {
            if (!action.Name.starts_with("Crash: ")) {
                // Runs in this process, so its records are the ones compared after the loop.
                action.Run();
                continue;
            }
            EXPECT_DEATH(action.Run(), "") << action.Name;
            ++crashes;
        }
    EXPECT_EQ(crashes, 4);
    EXPECT_THAT(log.Messages(LogLevel::Assert), ElementsAre("Engio: Simulated Native Assert Error"));
    EXPECT_THAT(log.Messages(LogLevel::Error), Contains("Engio: Simulated Native Error"));
    EXPECT_THAT(log.Messages(LogLevel::Warning), Contains("Engio: Simulated Native Warning"));
    EXPECT_THAT(log.Messages(LogLevel::Debug), Contains(HasSubstr("consistencyRatio")));
}

// Makes each registered service once, so that a dependency nobody registered shows up here and not
// when a learner first needs it.
TEST_F(ActivityTests, CanHaveEveryServiceOfTheApplication) { EXPECT_NO_THROW(module.Services().MakeAll()); }

TEST_F(ActivityTests, RunFromATemplateAsFromAScene) {
    // Scope and activity sit on the same object here, unlike in the sample scenes, where each has
    // a root of its own.
    module.Files.Write("Shed.json", R"({"name": "Shed", "components": [{"type": "SampleScope"}, {"type": "SampleActivity"}]})");
    const auto scenesBefore = module.SceneNames();
    // Stands in for the scope of a surrounding activity: it hangs below the application's services
    // and gets its identifier before it is built.
    const auto parent = Scope::New(&module.Services());
    parent->RegisterValue(ActivityIdentifier());
    parent->Build();
    const auto handle = MakeAlone<PrefabLifecycleHandleT<SampleActivity>>(AssetReference<Template>("Shed.json"), *parent,
                                                                          LifecyclePayload("spade"));
    const auto created = handle->Create();
    while (created->State() != TaskState::Completed) module.Run(1);
    ASSERT_TRUE(handle->Lifecycle());
    // The payload given to the handle must be found in the scope of the new object, although the
    // parent scope was never told of it.
    EXPECT_EQ(handle->Lifecycle()->Object().FindScope()->Get<LifecyclePayload>().Value(), Json("spade"));

    handle->RunExitAndShutdown().Forget();
    // The steps carry the template's path because that is the name of the scene the object lives
    // in. After the shutdown the handle holds no lifecycle and the list of scenes is as it was.
    EXPECT_THAT(module.After(), testing::IsSupersetOf({"Shed.json create", "Shed.json deconstruct"}));
    EXPECT_FALSE(handle->Lifecycle());
    EXPECT_EQ(module.SceneNames(), scenesBefore);
}

}  // namespace
