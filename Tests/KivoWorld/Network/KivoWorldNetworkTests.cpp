#include "Loop/Loop.h"
#include "Network/KivoWorldNetwork.h"
#include "Services/AbstractService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Request = std::shared_ptr<IServiceRequest<int>>;
using Result = ServiceRequestResult<int>;

struct TestRoute final : IServiceRoute<int> {
    TestRoute(HttpMethod method, std::optional<float> timeout) : Method(method), Timeout(timeout) {}
    HttpMethod Method;
    std::optional<float> Timeout;
    std::string BaseUrl() const override { return {}; }
    ApiRouteDetails Details() const override { return {.ApiEndpoint = "/", .Method = Method, .Encoding = {}, .Parameters = {}}; }
    std::optional<float> TimeoutSeconds() const override { return Timeout; }
    ServiceRequestResult<int> ParseResponse(int status, const std::string&) override {
        if (status == 200) return Result::Success(status);
        return Result::Failure(status >= 500 ? NetworkClientError::ServerError : NetworkClientError::ResourceNotFound, "");
    }
};

struct TestService final : AbstractService {};

struct KivoWorldNetworkTest : testing::Test {
    Loop Frames;
    TestService Service;
    std::vector<std::string> Reports;
    std::vector<std::pair<std::shared_ptr<IServiceRoute<int>>, Request>> Sent;
    std::shared_ptr<KivoWorldNetwork> Gate = MakeAlone<KivoWorldNetwork>(
        Named<"startupId", std::string>{"launch"}, Named<"networkStatus", std::string>{"sunny"},
        Named<"reportFailure", KivoWorldNetwork::ReportFailure>{
            [this](const std::string& id, const std::string& reason) { Reports.push_back(id + " " + reason); }},
        Frames.Time());

    Request Execute(HttpMethod method, std::optional<float> timeout) {
        return Gate->ExecuteRequest<int>(std::make_shared<TestRoute>(method, timeout), Service, [this](auto route) {
            Request request = ServiceRequest<int, int>::Create(Service);
            Sent.emplace_back(route, request);
            return request;
        });
    }
    // The newest request gets an answer, or none with status 0, after some time.
    void Answer(int status, double seconds = 0) {
        Frames.Step(seconds);
        const auto [route, request] = Sent.back();
        request->Complete(status ? route->ParseResponse(status, "")
                                 : Result::Failure(NetworkClientError::ConnectionError, "gone"));
    }
};

TEST_F(KivoWorldNetworkTest, AReadIsRepeatedOnceInWhatIsLeftOfItsTime) {
    const auto request = Execute(HttpMethod::GET, 10);
    Answer(503, 2.5);
    ASSERT_EQ(Sent.size(), 2u);
    EXPECT_EQ(Sent[1].first->TimeoutSeconds(), 7);
    EXPECT_EQ(request->State(), ServiceRequestState::Running);
    Answer(503, 1);
    EXPECT_EQ(Sent.size(), 2u);
    EXPECT_EQ(request->Result().Error, 7);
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
    const Case cases[] = {
        {HttpMethod::GET, 10, 0, 9.2, false}, {HttpMethod::GET, 0.9f, 0, 0, false}, {HttpMethod::GET, {}, 0, 0, false},
        {HttpMethod::PUT, 10, 0, 0, false},   {HttpMethod::GET, 10, 404, 0, false}, {HttpMethod::GET, 10, 500, 0, false},
        {HttpMethod::GET, 10, 200, 0, false}, {HttpMethod::GET, 10, 0, 0, true},    {HttpMethod::GET, 10, 502, 0, true}};
    for (const auto& [method, timeout, status, seconds, isRepeated] : cases) {
        Gate->BeginLaunch("launch " + std::to_string(Sent.size()), "online");
        Reports.clear();
        const auto before = Sent.size();
        Execute(method, timeout);
        Answer(status, seconds);
        EXPECT_EQ(Sent.size() - before, isRepeated ? 2u : 1u) << status;
        EXPECT_EQ(Reports.empty(), isRepeated || status == 200 || status == 404) << status;
    }
}

TEST_F(KivoWorldNetworkTest, NothingIsSentWhileTheHostIsOffline) {
    Gate->UpdateAvailability("other", "offline");
    Gate->UpdateAvailability("launch", "cloudy");
    EXPECT_EQ(Execute(HttpMethod::GET, 10)->State(), ServiceRequestState::Running);
    Gate->UpdateAvailability("launch", "offline");
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(Execute(HttpMethod::PUT, 10)->Result().RawErrorMessage, "KivoWorld network unavailable");
    EXPECT_EQ(Sent.size(), 1u);
    EXPECT_THAT(Reports, ElementsAre("launch offline"));

    Gate->BeginLaunch("launch", "online");  // the same launch stays failed
    EXPECT_EQ(Execute(HttpMethod::PUT, 10)->Result().Error, 8);
    Gate->BeginLaunch("next", "online");
    Execute(HttpMethod::PUT, 10);
    EXPECT_EQ(Sent.size(), 2u);
}

TEST_F(KivoWorldNetworkTest, ARequestOfAnEarlierLaunchReportsNothing) {
    Execute(HttpMethod::GET, 10);
    Gate->BeginLaunch("next", "online");
    Answer(503);
    EXPECT_EQ(Sent.size(), 1u);
    EXPECT_THAT(Reports, IsEmpty());
    Execute(HttpMethod::PUT, 10);
    Gate->UpdateAvailability("next", "maintenance");
    Answer(404);
    Gate->StartupFailed("next");
    EXPECT_THAT(Reports, ElementsAre("next maintenance"));
}

}  // namespace
