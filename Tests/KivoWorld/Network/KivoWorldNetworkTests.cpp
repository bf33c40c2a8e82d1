/*
 * Drives the network gate by itself, with calls the test answers by hand and a clock it steps, to
 * settle when a request is repeated, refused or reported. A test passes a TestCall through Gate,
 * answers its current attempt and then looks at two traces: the time limits given to Send, one for
 * each attempt, and the lines that the failure callback adds to Reports. Refused calls leave no
 * time limit, which tells them apart from sent ones. The gate judges failures by launch, so the
 * launch id and the order of BeginLaunch and the answers matter.
 */
#include "Loop/Loop.h"
#include "Network/KivoWorldNetwork.h"
#include "Services/AbstractService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Result = ServiceRequestResult<int>;

struct TestService final : AbstractService {};

struct TestRoute final : IServiceRoute<> {
    TestRoute(HttpMethod method, std::optional<float> timeout) : Method(method), Timeout(timeout) {}
    HttpMethod Method;
    std::optional<float> Timeout;
    std::string BaseUrl() const override { return {}; }
    ApiRouteDetails Details() const override { return {.ApiEndpoint = "/", .Method = Method, .Encoding = {}, .Parameters = {}}; }
    std::optional<float> TimeoutSeconds() const override { return Timeout; }
};

// Each attempt waits until the test answers it.
struct TestCall final : NetworkCall {
    explicit TestCall(TestRoute route) : Asked(route) {}
    const IServiceRoute<>& Route() const override { return Asked; }
    int StatusCode() const override { return Status; }
    Request Send(std::optional<float> timeoutSeconds) override {
        // Forgets the status of the attempt before, so that a repeat under way doesn't look
        // answered.
        Status = 0;
        Timeouts.push_back(timeoutSeconds);
        return Attempt = ServiceRequest<int, int>::Create(Service);
    }
    // Completes at once and leaves Timeouts alone, so an empty list proves that nothing was sent.
    Request Refuse(const std::string& why) override {
        Attempt = ServiceRequest<int, int>::Create(Service);
        Attempt->Complete(Result::Failure(NetworkClientError::ConnectionError, why));
        return Attempt;
    }
    // No answer at all with status 0.
    void Answer(int status) {
        // Must be set before Complete, because whoever waits for the attempt may go on within that
        // call and read StatusCode().
        Status = status;
        using enum NetworkClientError;
        const auto error = status == 0 ? ConnectionError : status >= 500 ? ServerError : ResourceNotFound;
        Attempt->Complete(status == 200 ? Result::Success(status) : Result::Failure(error, ""));
    }

    TestService Service;
    TestRoute Asked;
    int Status = 0;
    std::vector<std::optional<float>> Timeouts;  // of the attempts
    std::shared_ptr<ServiceRequest<int, int>> Attempt;
};

struct KivoWorldNetworkTest : testing::Test {
    Loop Frames;
    std::vector<std::string> Reports;
    // Declared after Frames and Reports because its clock comes from the one and its callback
    // writes to the other. Members are built in this order and destroyed in reverse.
    std::shared_ptr<KivoWorldNetwork> Gate = MakeAlone<KivoWorldNetwork>(
        Named<"startupId", std::string>{"launch"}, Named<"networkStatus", std::string>{"sunny"},
        Named<"reportFailure", KivoWorldNetwork::ReportFailure>{
            [this](const std::string& id, const std::string& reason) { Reports.push_back(id + " " + reason); }},
        Frames.Time());

    std::shared_ptr<TestCall> Execute(HttpMethod method, std::optional<float> timeout = 10) {
        auto call = std::make_shared<TestCall>(TestRoute(method, timeout));
        Gate->Pass(call).Forget();
        return call;
    }
    void AnswerAfter(double seconds, TestCall& call, int status) {
        Frames.Step(seconds);
        call.Answer(status);
    }
};

TEST_F(KivoWorldNetworkTest, AReadIsRepeatedOnceInWhatIsLeftOfItsTime) {
    const auto call = Execute(HttpMethod::GET);
    const Loop::Moment now{};
    Frames.Pause(now);
    Frames.Resume(now + std::chrono::minutes(5));  // doesn't count
    AnswerAfter(2.5, *call, 503);
    // 2.5 of the 10 seconds are used up, which leaves 7.5; the repeat gets the whole seconds of
    // that, 7. The five paused minutes would have left nothing.
    EXPECT_THAT(call->Timeouts, ElementsAre(10, 7));
    EXPECT_THAT(Reports, IsEmpty());
    AnswerAfter(1, *call, 503);
    // A second failure brings no third attempt but the report.
    EXPECT_EQ(call->Timeouts.size(), 2u);
    EXPECT_THAT(Reports, ElementsAre("launch serviceError"));
}

TEST_F(KivoWorldNetworkTest, OnlyHarmlessRequestsWithTimeLeftAreRepeated) {
    struct Case {
        HttpMethod Method;
        std::optional<float> Timeout;
        int Status;
        double Seconds;
        bool IsRepeated;
    };
    // Less than a whole second is too little for a repeat: 9.2 of 10 seconds leave 0.8, and a
    // limit of 0.9 has none to begin with. Without a limit there is no repeat either. Of the
    // statuses, 0 and 502 allow one, while 500 counts as a failure without a second try.
    const Case cases[] = {
        {HttpMethod::GET, 10, 0, 9.2, false}, {HttpMethod::GET, 0.9f, 0, 0, false}, {HttpMethod::GET, {}, 0, 0, false},
        {HttpMethod::PUT, 10, 0, 0, false},   {HttpMethod::GET, 10, 404, 0, false}, {HttpMethod::GET, 10, 500, 0, false},
        {HttpMethod::GET, 10, 200, 0, false}, {HttpMethod::GET, 10, 0, 0, true},    {HttpMethod::GET, 10, 502, 0, true}};
    int launch = 0;
    for (const auto& [method, timeout, status, seconds, isRepeated] : cases) {
        // A fresh id for each case, since a launch that has failed stays failed and would refuse
        // the calls of the next cases.
        Gate->BeginLaunch("launch " + std::to_string(++launch), "online");
        Reports.clear();
        const auto call = Execute(method, timeout);
        AnswerAfter(seconds, *call, status);
        EXPECT_EQ(call->Timeouts.size(), isRepeated ? 2u : 1u) << launch;
        // A repeated call is still unanswered here, so it has nothing to report. A 404 is an
        // answer and doesn't fail the launch.
        EXPECT_EQ(Reports.empty(), isRepeated || status == 200 || status == 404) << launch;
    }
}

TEST_F(KivoWorldNetworkTest, NothingIsSentWhileTheHostIsOffline) {
    // News for another launch is ignored, and a status such as "cloudy" keeps the gate open, so
    // the next call is sent.
    Gate->UpdateAvailability("other", "offline");
    Gate->UpdateAvailability("launch", "cloudy");
    EXPECT_EQ(Execute(HttpMethod::GET)->Timeouts.size(), 1u);
    Gate->UpdateAvailability("launch", "offline");
    for (int i = 0; i < 2; ++i) {
        const auto call = Execute(HttpMethod::PUT);
        EXPECT_THAT(call->Timeouts, IsEmpty());
        EXPECT_EQ(call->Attempt->Result().RawErrorMessage, "KivoWorld network unavailable");
    }
    // Two calls were refused, but a launch reports its failure once.
    EXPECT_THAT(Reports, ElementsAre("launch offline"));

    Gate->BeginLaunch("launch", "online");  // the same launch stays failed
    EXPECT_THAT(Execute(HttpMethod::PUT)->Timeouts, IsEmpty());
    Gate->BeginLaunch("next", "online");
    EXPECT_EQ(Execute(HttpMethod::PUT)->Timeouts.size(), 1u);
}

TEST_F(KivoWorldNetworkTest, ARequestOfAnEarlierLaunchReportsNothing) {
    const auto early = Execute(HttpMethod::GET);
    Gate->BeginLaunch("next", "online");
    early->Answer(503);
    // The 503 would have earned a GET its repeat, had its launch not been replaced in the
    // meantime.
    EXPECT_EQ(early->Timeouts.size(), 1u);
    EXPECT_THAT(Reports, IsEmpty());
    const auto late = Execute(HttpMethod::PUT);
    Gate->UpdateAvailability("next", "maintenance");
    late->Answer(404);
    Gate->StartupFailed();
    // The first reason stands: neither the late 404 nor StartupFailed adds a second line.
    EXPECT_THAT(Reports, ElementsAre("next maintenance"));
}

}  // namespace
