/*
 * Completes service requests by hand or through a task and checks who is told, when and with what
 * result. A request is created for a service, gets handlers or awaiters and is then completed;
 * both are served inside Complete, before it returns. A request made with FromTaskora awaits what
 * its function brings and takes over the outcome, turning failures into error codes.
 */
#include "Services/AbstractService.h"
#include "Services/NetworkClientError.h"
#include "Services/ServiceRequest.h"
#include "Support/ExpectedFailures.h"

#include <gtest/gtest.h>

namespace {

struct WeatherService final : AbstractService {};

using Request = ServiceRequest<std::string, int>;
using Result = ServiceRequestResult<int>;
using Shared = std::shared_ptr<IServiceRequest<int>>;

class ServiceRequestTests : public testing::Test {
protected:
    Loop _loop;
    WeatherService _service;
};

TEST_F(ServiceRequestTests, HandlersOfAllLevelsRunOnceInTheirOrder) {
    const auto request = Request::Create(_service);
    // The same request through its less specific interfaces; handlers added through any of the
    // three share one order.
    IServiceRequest<>& untyped = *request;
    IServiceRequest<int>& typed = *request;
    std::string calls;
    Subscription gone;
    request->OnComplete(_service, [&](IServiceRequest<std::string, int>& whole) {
        calls += whole.Payload();
        gone.Dispose();  // too late: it belongs to this completion
        // Added while the request completes, so it runs at once and its mark comes before the plus
        // sign.
        typed.OnComplete(_service, [&](auto&) { calls += "!"; });
    });
    untyped.OnComplete(_service, [&](IServiceRequest<>& any) { calls += any.Result().IsSuccess ? "+" : "-"; });
    gone = typed.OnComplete(_service, [&](IServiceRequest<int>& with) { calls += std::to_string(with.Result().Value()); });
    typed.OnComplete(_service, [](auto&) { throw std::runtime_error("no"); });
    typed.OnComplete(_service, [&](auto&) { calls += "?"; });
    // Disposed before the completion, unlike gone, so it doesn't run.
    typed.OnComplete(_service, [&](auto&) { calls += "never"; }).Dispose();

    EXPECT_EQ(&typed.Result(), &Result::Empty());
    request->SetPayload("sunny");
    // Collects what the throwing handler lets out; the handler after it still runs.
    ExpectedFailures failures;
    request->Complete(Result::Success(7));
    EXPECT_EQ(calls, "sunny!+7?");
    EXPECT_EQ(failures.Take().size(), 1u);

    // A later completion calls no handler again.
    request->Complete(Result::Failure(NetworkClientError::ServerError, "late"));
    EXPECT_EQ(typed.Result().Error, 7);
    EXPECT_EQ(calls, "sunny!+7?");
    EXPECT_EQ(request->Service().Lock()->Name(), "WeatherService");
}

Task<int> ValueOf(Shared request) { co_return (co_await request)->Result().Value(); }

TEST_F(ServiceRequestTests, AwaitingGoesOnInsideTheCompletion) {
    const auto request = Request::Create(_service);
    const auto waiting = ValueOf(request);
    EXPECT_FALSE(waiting.IsDone());
    request->Complete(Result::Success(3));
    EXPECT_TRUE(waiting.IsDone());
    // Awaiting a completed request needs no frame either.
    EXPECT_TRUE(ValueOf(request).IsDone());
}

TEST_F(ServiceRequestTests, ExecutingWithoutACallbackFails) {
    const auto request = Request::Create(_service);
    Request::Execute(*request);
    EXPECT_EQ(request->Result().Error, -3);
    EXPECT_EQ(request->Result().RawErrorMessage, "Execute callback not set");
}

Task<Shared> BringNothing() { co_return nullptr; }
Task<Shared> FailAfter(int frames) {
    while (frames-- > 0) co_await NextFrame(Uncancellable);
    // With no frames to wait this throws before the task first suspends, with one it throws in a
    // later loop step; both must end in the same error.
    throw std::runtime_error("no luck");
}
Task<Shared> BeCancelled() {
    Completion<Shared> dropped;
    dropped.Cancel();
    return dropped.Result();
}

TEST_F(ServiceRequestTests, AWrapperEndsAsItsTaskDoes) {
    struct Case {
        TaskoraServiceRequest<std::string, int>::Function Function;
        int Error;
        std::optional<std::string> Message;
    };
    // A missing function gives -2, a missing result or an exception -3, and a cancellation -1
    // without a message.
    const Case cases[] = {
        {{}, -2, "No Taskora function provided to execute the request"},
        {BringNothing, -3, "No result was provided from the Taskora"},
        {BeCancelled, -1, {}},
        {[] { return FailAfter(0); }, -3, "no luck"},
        {[] { return FailAfter(1); }, -3, "no luck"},
    };
    for (const auto& [function, error, message] : cases) {
        const auto request = Request::FromTaskora(_service, function);
        for (int i = 0; i < 3; ++i) _loop.Step();
        EXPECT_EQ(request->State(), ServiceRequestState::Completed);
        EXPECT_EQ(request->Result().Error, error);
        EXPECT_EQ(request->Result().RawErrorMessage, message);
    }
}

TEST_F(ServiceRequestTests, AWrapperCompletesInsideTheInnerCompletion) {
    const auto inner = Request::Create(_service);
    inner->SetPayload("route");
    // The lambda is taken by value as its own parameter, so the captured request lives on in the
    // coroutine's frame after the lambda itself is gone.
    const auto outer = Request::FromTaskora(_service, [inner](this auto) -> Task<Shared> { co_return inner; });
    EXPECT_EQ(outer->State(), ServiceRequestState::Running);
    inner->Complete(Result::Success(9));
    EXPECT_EQ(outer->Payload(), "route");
    // Compares addresses: the wrapper hands on the inner result's value, not a copy.
    EXPECT_EQ(&outer->Result().Value(), &inner->Result().Value());
    outer->Complete(Result::Success(1));
    EXPECT_EQ(outer->Result().Value(), 9);
}

}  // namespace
