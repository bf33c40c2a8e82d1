/*
 * Sends requests through the service client to a local backend and checks the results, the headers
 * and what becomes of the credentials. TestRoute shapes the request, and the backend's routes
 * return the status, body, token or headers that a test asks for. Call runs the loop until its
 * request is completed. Tests about a change of learner keep the request in hand instead and sign
 * in somebody else before they run the loop.
 */
#include "Backend/Korvalin/BackendClientFixture.h"
#include "Identity/IServiceMetadataProvider.h"
#include "Korvalin/AbstractKorvalinRoute.h"
#include "Speech/LearnerSpeechService.h"

namespace {

struct Told {
    std::string Said;
    // Not zero, so that a default-made Told can be told from one that was merely zeroed.
    int Count = 5;
};

// A route whose every side can be set.
struct TestRoute final : AbstractKorvalinRoute<Told> {
    explicit TestRoute(std::string path) : Path(std::move(path)) {}
    // The slashes here meet the one that begins each path, and the request must still find its
    // route.
    std::string BaseUrl() const override { return KorvalinApiConfig::BaseUrl + "//"; }
    ApiRouteDetails Details() const override { return {Path, Method, Encoding, Parameters}; }
    OrderedMap<std::string, std::string> ExtraHeaders() const override { return Headers; }
    std::optional<float> TimeoutSeconds() const override { return Timeout; }
    bool LogoutOnUnauthorized() const override { return LogsOut; }

    std::string Path;
    HttpMethod Method = HttpMethod::GET;
    ParameterEncoding Encoding = ParameterEncoding::Empty;
    OrderedMap<std::string, Json> Parameters;
    OrderedMap<std::string, std::string> Headers;
    std::optional<float> Timeout;
    bool LogsOut = true;
};

class KorvalinServiceClientTests : public BackendClientFixture {
protected:
    KorvalinServiceClientTests() {
        // The path says what to answer: "/say/503/down" gives status 503 with the body "down". An
        // empty body is asked for as "nothing", and a jwt in the query comes back as a header.
        Backend.Routes().Add("GET", "/say/{0}/{1}", Caller::Anybody, [](const BackendCall& call) {
            BackendAnswer answer(std::stoi(call.Arguments[0]), call.Arguments[1] == "nothing" ? "" : call.Arguments[1]);
            if (call.Query.contains("jwt")) answer.Headers.Set("jwt", call.Query.at("jwt"));
            return answer;
        });
        Backend.Routes().Add("GET", "/headers", Caller::Anybody, [](const BackendCall& call) {
            std::string all;
            // The rest is listed in the order received, so the comparisons cover the order of the
            // headers too.
            for (const auto& [name, value] : call.Headers)
                if (name != "Host" && name != "Accept") all += name + "=" + value + "\n";
            return BackendAnswer(Json(Json::Object{{"said", all}}));
        });
    }

    ServiceRequestResult<Told> Call(std::shared_ptr<TestRoute> route) {
        const auto request = Client.Execute(std::move(route), Identity);
        RunUntil([&] { return request->State() == ServiceRequestState::Completed; });
        return request->Result();
    }
    ServiceRequestResult<Told> Call(std::string path) { return Call(std::make_shared<TestRoute>(std::move(path))); }
    std::string Headers() { return Call("/headers").Value().Said; }
};

TEST_F(KorvalinServiceClientTests, EachStatusHasItsResult) {
    struct Case {
        std::string Path;
        int Error;
        bool IsLogged;
    };
    // The number in the path is the status, the next one the expected error. 408 and 429 share
    // error 7 with 503. The 200 fails because its body "a" isn't JSON.
    const Case cases[] = {{"/say/400/a", 1, true}, {"/say/401/a", 2, false}, {"/say/403/a", 3, false}, {"/say/404/a", 4, true},
                          {"/say/422/a", 5, true}, {"/say/410/a", 6, true},  {"/say/503/a", 7, true},  {"/say/402/a", 9, true},
                          {"/say/429/a", 7, true}, {"/say/408/a", 7, true},  {"/say/300/a", 9, false}, {"/say/200/a", 9, false}};
    for (const auto& [path, error, isLogged] : cases) {
        const auto result = Call(path);
        EXPECT_EQ(result.Error, error) << path;
        // The flag counts as 0 or 1, so a status that is logged must be logged exactly once.
        EXPECT_EQ(Log.TakeErrors().size(), isLogged) << path;
    }
    EXPECT_EQ(Call("/say/503/down").RawErrorMessage, "down");
    // An empty body with a good status isn't an error but a default-made value, whereas "null"
    // fails two lines below.
    EXPECT_EQ(Call("/say/200/nothing").Value().Count, 5);
    EXPECT_EQ(Call("/say/200/{\"SAID\":\"hi\"}").Value().Said, "hi");
    EXPECT_EQ(Call("/say/200/null").RawErrorMessage, "Null deserialization");
}

TEST_F(KorvalinServiceClientTests, SendsTheHeadersOfTheModuleAndLetsARouteReplaceThem) {
    const std::string language = "Accept-Language=" + Services->Get<IServiceMetadataProvider>().GetAcceptLanguage() + "\n";
    // Nobody is signed in and the debug configuration is empty, so neither Authorization nor a
    // service map is sent.
    EXPECT_EQ(Headers(), "Accept-Encoding=gzip;q=1.0,compress;q=0.5\n" + language +
                             "User-Agent=KorvalinMobile/7.112.0 (iPhone; iOS 16; Scale/2.00)\n");

    Identity.SetIdentity({7, "token-of-7", "Host/1", {}});
    Debug.Changed.Publish({{{"a", "one"}, {"kivoworld-backend", "stage-3"}}});
    const auto route = std::make_shared<TestRoute>("/headers");
    // Written in small letters on purpose: it must replace the module's Accept-Encoding, which
    // keeps its spelling and its place, and not be added next to it.
    route->Headers = {{"accept-encoding", "gzip"}};
    EXPECT_EQ(Call(route).Value().Said, "Accept-Encoding=gzip\n" + language +
                                            "User-Agent=Host/1\n"
                                            "x-korvalin-service-map=a=one;kivoworld-backend=stage-3\n"
                                            "Authorization=Bearer token-of-7\n");
}

TEST_F(KorvalinServiceClientTests, ABrokenRouteStillCompletes) {
    const auto route = std::make_shared<TestRoute>("/headers");
    // A line break in a value would start a header of its own. The request has to end with an
    // error here instead of staying open for ever.
    route->Headers = {{"X-Trick", "a\r\nAuthorization: Bearer other"}};
    EXPECT_EQ(Call(route).Error, -3);
    EXPECT_EQ(Log.TakeErrors().size(), 1u);
    EXPECT_EQ(Call(std::shared_ptr<TestRoute>()).RawErrorMessage, "The request has no route");
}

TEST_F(KorvalinServiceClientTests, RefusesForeignRequests) {
    // This request wasn't made by the client, although it has the right result type.
    const std::shared_ptr<IServiceRequest<Told>> foreign = ServiceRequest<int, Told>::Create(Identity);
    EXPECT_THROW(Client.Execute(foreign), std::invalid_argument);
}

TEST_F(KorvalinServiceClientTests, ANewTokenIsKeptWhateverTheStatusButOnlyForTheSameLearner) {
    SignIn(7);
    const auto route = std::make_shared<TestRoute>("/say/500/a");
    // The "&" in the token must be escaped in the URL, or the query would break there and the
    // token come back cut short.
    route->Encoding = ParameterEncoding::UrlEncodedInUrl;
    route->Parameters = {{"jwt", "fresh & new"}};
    Call(route);
    EXPECT_EQ(Credentials.JsonWebToken(), "fresh & new");

    // Goes out as learner 7 and is answered when 8 has signed in. Its new token belongs to 7 and
    // must not replace that of 8.
    const auto late = Client.Execute(route, Identity);
    SignIn(8);
    RunUntil([&] { return late->State() == ServiceRequestState::Completed; });
    EXPECT_EQ(Credentials.JsonWebToken(), "token-of-8");
}

TEST_F(KorvalinServiceClientTests, A401LogsOutOnceAndBeforeTheRequestCompletes) {
    std::vector<std::int64_t> users;
    Identity.OnIdentityChanged().Subscribe(Identity, [&](const KivoUser& user) { users.push_back(user.Id); });
    // Forgets whatever the subscribing itself may have reported.
    users.clear();
    SignIn(7);

    const auto patient = std::make_shared<TestRoute>("/say/401/a");
    patient->LogsOut = false;
    Call(patient);
    EXPECT_TRUE(Credentials.HasCredentials());

    const auto late = Client.Execute(std::make_shared<TestRoute>("/say/401/a"), Identity);
    SignIn(8);
    RunUntil([&] { return late->State() == ServiceRequestState::Completed; });
    EXPECT_EQ(Credentials.UserId(), 8) << "the token that was refused isn't the one in use";

    bool wasLoggedOut = false;
    // Both are under way with the same token, so two refusals arrive for one sign-in.
    const auto first = Client.Execute(std::make_shared<TestRoute>("/say/401/a"), Identity);
    const auto second = Client.Execute(std::make_shared<TestRoute>("/say/401/a"), Identity);
    // Looked up inside the callback, because afterwards it couldn't be told whether the logout
    // came before the completion.
    first->OnComplete(Identity, [&](auto&) { wasLoggedOut = !Credentials.HasCredentials(); });
    RunUntil([&] { return first->State() == second->State() && second->State() == ServiceRequestState::Completed; });
    EXPECT_TRUE(wasLoggedOut);
    // One logout, reported as user 0, for both refusals. The sign-ins above don't appear in the
    // list, nor do the two refusals that were to have no effect.
    EXPECT_EQ(users, std::vector<std::int64_t>{0});
}

TEST_F(KorvalinServiceClientTests, OnlyOurOwnServerChangesTheTokenOrLogsOut) {
    const auto refuse = [](const BackendCall&) {
        BackendAnswer answer(401);
        answer.Headers.Set("jwt", "another token");
        return answer;
    };
    LocalBackend other;
    // Both servers give the same answer at the same path, so the address alone makes the
    // difference.
    for (LocalBackend* server : {&Backend, &other}) server->Routes().Add("GET", "/refuse", Caller::Anybody, refuse);
    Backend.Routes().Add("GET", "/away", Caller::Anybody, [&](const BackendCall&) {
        // Leads the client on to the other server, whose refusal and token must both leave the
        // learner untouched.
        BackendAnswer answer(302);
        answer.Headers.Set("Location", other.HttpOrigin() + "/refuse");
        return answer;
    });
    SignIn(7);
    Call("/away");
    EXPECT_EQ(Credentials.JsonWebToken(), "token-of-7");
    Call("/refuse");
    EXPECT_FALSE(Credentials.HasCredentials()) << "a new token in the same answer doesn't save the learner";
}

TEST_F(KorvalinServiceClientTests, DropsTheFractionOfATimeout) {
    // The delay lies between the limits with and without their fractions. 1.9 becomes 1 second,
    // which is too short for 1.2. 0.5 becomes 0, which has to mean no limit, since that call
    // succeeds.
    Backend.SetMood({.DelaySeconds = 1.2});
    const auto route = std::make_shared<TestRoute>("/say/200/nothing");
    route->Timeout = 0.5f;
    EXPECT_TRUE(Call(route).IsSuccess);
    route->Timeout = 1.9f;
    EXPECT_EQ(Call(route).Error, 8);
}

TEST_F(KorvalinServiceClientTests, LoginSignsInAndFetchesTheWholeUser) {
    std::string refreshed;
    Identity.OnUserUpdated().Subscribe(Identity, [&](const KivoUser& user) { refreshed = user.Username; });
    const auto login = Identity.Login("ada", "secret words");
    // Waits for the user update and not for the login, because the whole user is fetched after it.
    RunUntil([&] { return !refreshed.empty(); });
    EXPECT_EQ(login->Result().Value().Username, "ada");
    EXPECT_EQ(Identity.User().Timezone, "Europe/Madrid");
    EXPECT_TRUE(Credentials.HasCredentials());
    // The password holds the word "secret", so no line of the log may contain it.
    for (const auto& line : Log.TakeAll()) EXPECT_FALSE(line.contains("secret")) << line;
}

TEST_F(KorvalinServiceClientTests, ALateUserIsNotTakenForTheNextLearner) {
    std::vector<std::int64_t> updated;
    Identity.OnUserUpdated().Subscribe(Identity, [&](const KivoUser& user) { updated.push_back(user.Id); });
    updated.clear();
    // The loop doesn't run between the two logins, so the user of 7 can't arrive before 8 has
    // taken over.
    for (const int learner : {7, 8}) Identity.LoginJwt(learner, "token-of-" + std::to_string(learner));
    RunUntil([&] { return std::ranges::find(updated, 8) != updated.end(); });
    EXPECT_EQ(updated, std::vector<std::int64_t>{8});
}

TEST_F(KorvalinServiceClientTests, SpeechLogsArriveCompressed) {
    SignIn(7);
    const SpeechLogMetadata metadata("wav", "es", SpeechLogMetadata::Context::VideoCall(), {});
    const auto request = Services->Get<ILearnerSpeechService>().SendLogs(SpeechLog("sound", metadata));
    RunUntil([&] { return request->State() == ServiceRequestState::Completed; });
    EXPECT_EQ(request->Result().Value().Properties.Members, (Json::Object{{"stored", 1}}));
}

}  // namespace
