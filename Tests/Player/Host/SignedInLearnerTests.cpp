/*
 * The module talks to the host's local backend as a signed-in learner, first through plain
 * requests and then in a conversation over a socket. Answers come from outside the app's loop, so
 * RunUntil keeps stepping the app in real time until what a test waits for has happened.
 */
#include "Conversation/ParlavoService.h"
#include "Conversation/ParlavoSocket.h"
#include "Core/Application/SampleActivity.h"
#include "Host/HostBackend.h"
#include "Identity/AccountRoutes.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Server/LocalBackend.h"
#include "Support/KeptLog.h"
#include "Web/WebSockets.h"

#include <thread>

#include <gtest/gtest.h>

namespace {

// The whole module with the backend of the desktop host, from the host's start message to the character's goodbye.
class SignedInLearnerTests : public testing::Test {
protected:
    SignedInLearnerTests() {
        // Set before the start message, so that the module's first request already goes to the
        // local backend.
        KorvalinApiConfig::BaseUrl = _backend.Origin();
        StartGarden();
    }

    void StartGarden() {
        _module.Host->Send(LifecycleAction::StartActivity, "Garden", {}, _backend.Learner());
        _module.Run(20);
    }
    Scope& Application() { return _module.Services(); }
    template <class Condition>
    void RunUntil(Condition condition) {
        // Each step sleeps a millisecond, so the wait lasts at least ten seconds before it fails.
        // The condition is asked once more at the end and must bear being repeated.
        for (int i = 0; i < 10'000 && !condition(); ++i) {
            _module.App.StepInRealTime();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(condition());
    }
    ServiceRequestResult<KivoUser> FetchUser() {
        auto& service = Application().Get<KorvalinIdentityService>();
        const auto request = Application().Get<KorvalinServiceClient>().Execute(
            std::make_shared<UserRoute>(std::to_string(_backend.Learner().Id)), service);
        // The request completes only while the app is stepped, so its result can't be read before
        // this.
        RunUntil([&] { return request->State() == ServiceRequestState::Completed; });
        return request->Result();
    }

    KeptLog _log;
    // Declared before the module and therefore destroyed after it, so the backend is there as long
    // as the module may call it.
    HostBackend _backend{{}};
    SampleApplication _module;
};

TEST_F(SignedInLearnerTests, IsKnownToTheBackendUntilThatSaysOtherwise) {
    EXPECT_EQ(FetchUser().Value().Id, _backend.Learner().Id);

    int logouts = 0;
    auto& identity = Application().Get<KorvalinIdentityService>();
    // Counts changes to the user 0, which stands for nobody being signed in.
    identity.OnIdentityChanged().Subscribe(identity, [&](const KivoUser& user) { logouts += user.Id == 0; });
    _backend.Local()->SetMood({.Status = 401});
    EXPECT_EQ(FetchUser().Error, 2);
    EXPECT_EQ(FetchUser().Error, 2);
    // Both requests are refused, but the learner is logged out once: the second refusal finds
    // nobody left to log out.
    EXPECT_EQ(logouts, 1);
    EXPECT_FALSE(Application().Get<IUserCredentialsStore>().HasCredentials());
}

TEST_F(SignedInLearnerTests, TalksWithACharacter) {
    // The conversation's services live in a scope below the application's, where they find what
    // the module has registered.
    const auto world = Scope::New(&Application());
    world->Register<ParlavoSocket>().As<IParlavoSocket>();
    world->Register<ParlavoService>().As<IParlavoService>();
    auto& service = world->Get<ParlavoService>();
    std::optional<AssistantReply> last;
    std::size_t captions = 0;
    service.OnAssistantReply().Subscribe(service, [&](const AssistantReply& reply) { last = reply; });
    service.OnCaptionsAnnotated().Subscribe(service, [&](const CaptionsAnnotated& all) { captions += all.Captions.size(); });

    service.StartSession("es", "en", "mirra", {}, {});
    // The opening brings one caption and the learner's answer two more, which makes the 3 awaited
    // below.
    RunUntil([&] { return captions == 1; });
    // The anchor and history of the latest reply are sent back with each turn, so a reply must
    // have arrived before this line.
    service.SendTranscription(*last->Anchor, "Me llamo Ada", *last->ChatHistory);
    RunUntil([&] { return captions == 3; });
    EXPECT_EQ(last->TtsText, "¿De dónde eres?");
    EXPECT_GT(last->TtsData->size(), 1000u);

    service.EndSession("", *last->Anchor, *last->ChatHistory);
    // The goodbye is still under way when EndSession returns, so the loop runs until no outside
    // work is left.
    RunUntil([&] { return !_module.App.Get<Loop>().HasOutsideWork(); });
}

}  // namespace
