/*
 * Gives tests the services that call the backend, wired in a scope much as in the application, and
 * a local backend with two known learners. Requests travel through the fixture's loop, so a test
 * has to run it before an answer can arrive. The debug configuration is a stream that tests
 * publish to.
 */
#pragma once
#include "Backend/BackendFixture.h"
#include "Identity/IUserCredentialsStore.h"
#include "Identity/KorvalinIdentityService.h"
#include "Injection/Scope.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Korvalin/KorvalinServices.h"
#include "NativeDebug/NativeDebugService.h"
#include "Support/KeptLog.h"
#include "Web/WebClient.h"
#include "Web/WebSockets.h"

// The host's debug configuration, given by hand.
struct FixedDebugService final : INativeDebugService {
    const NativeToEngioDebugConfig& Config() const override { return *Changed.Latest(); }
    ISubscriber<NativeToEngioDebugConfig>& OnDebugConfigChanged() override { return Changed; }
    // Starts with a default configuration, so Config() has a latest value to return before
    // anything is published.
    BufferedStream<NativeToEngioDebugConfig> Changed{NativeToEngioDebugConfig()};
};

// The services that call the backend, as the application's scope makes them, and the backend.
class BackendClientFixture : public BackendFixture {
protected:
    BackendClientFixture() {
        KorvalinApiConfig::BaseUrl = Backend.HttpOrigin();
        Backend.GetLearners().Add(7, "token-of-7");
        Backend.GetLearners().Add(8, "token-of-8");
    }
    // The backend knows the tokens of 7 and 8, which are built by the same pattern.
    void SignIn(std::int64_t id) { Identity.SetIdentity({id, "token-of-" + std::to_string(id), {}, {}}); }

    KeptLog Log;
    FixedDebugService Debug;
    // Members are made in the order of declaration: MakeServices registers Debug, and the
    // references below are taken from this scope, so it has to stand between them.
    OwnedScope Services = MakeServices();
    KorvalinServiceClient& Client = Services->Get<KorvalinServiceClient>();
    IUserCredentialsStore& Credentials = Services->Get<IUserCredentialsStore>();
    KorvalinIdentityService& Identity = Services->Get<KorvalinIdentityService>();

private:
    OwnedScope MakeServices() {
        auto scope = Scope::New();
        scope->RegisterInstance(Loop);
        scope->RegisterInstance(Loop.Time());
        scope->RegisterInstance(Debug).As<INativeDebugService>();
        scope->Register<WebClient>();
        scope->Register<WebSockets>();
        AddKorvalinServices(*scope);
        scope->Build();
        return scope;
    }
};
