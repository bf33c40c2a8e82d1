/*
 * Checks the bridge between the module and its native host in both directions. Calls to the host
 * end up in FakeHostApp, which records them and can fail on request. Messages from the host come
 * in through the receiver it was given, or through the scenes' SendMessage to the object
 * "EngioBridgeReceiver". A console output next to them shows what gets logged, which matters for
 * errors and for the learner's token.
 */
#include "Bridge/AndroidEngioBridgePlatform.h"
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Logging/Log.h"
#include "Logging/LogOutputs.h"
#include "Loop/Loop.h"
#include "Runtime/Engine.h"

#include <set>
#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAre;

namespace {

// Writes down what the module calls, and fails where a test wants it to.
struct FakeHostApp : IHostApp {
    // Turns a call into one line, the method followed by its texts and numbers; arguments of other
    // kinds are left out. Log calls have a list of their own, or they would mix with the calls
    // under test.
    std::optional<std::string> CallStatic(const std::string& className, const std::string& method,
                                          const std::vector<Argument>& arguments) override {
        EXPECT_EQ(className, "com.korvalin.feature.engio.EngioBridge$EngioEndpoints");
        if (!arguments.empty())
            if (const auto* receiver = std::get_if<std::shared_ptr<IEngioMessageReceiver>>(&arguments[0])) Receiver = *receiver;
        std::string call = method;
        for (const auto& argument : arguments) {
            if (const auto* text = std::get_if<std::string>(&argument)) call += " " + *text;
            if (const auto* number = std::get_if<int>(&argument)) call += " " + std::to_string(*number);
        }
        if (method == "onRecordLog")
            Logs.push_back(call);
        else
            Calls.push_back(call);
        // Fails after recording, so a call that throws still counts as one the host has received.
        if (Failing.contains(method)) throw std::runtime_error(method + " failed");
        return Reply;
    }

    std::shared_ptr<IEngioMessageReceiver> Receiver;
    std::vector<std::string> Calls, Logs;
    std::set<std::string> Failing;
    std::optional<std::string> Reply;
};

struct ConsoleRecords : ILogOutput {
    void Process(const LogRecord& record) override { Lines.push_back(record.Source->Name() + ": " + record.Message); }
    std::vector<std::string> Lines;
};

struct EngioBridgeTest : testing::Test {
    // The outputs are shared by the whole process, so the destructor has to take this one out
    // again before the next test adds its own.
    EngioBridgeTest() { LogOutputs::Add(Console); }
    ~EngioBridgeTest() override { LogOutputs::Remove(*Console); }

    std::shared_ptr<ConsoleRecords> Console = std::make_shared<ConsoleRecords>();
    FakeHostApp Host;
    Engine TheEngine;
    EngioBridgePlatform Platform{
        [this](EngioBridge& bridge) { return MakeShared<AndroidEngioBridgePlatform>(bridge, Host, bridge); }};
    // Built on the host, the engine and the platform declared above, and destroyed before them.
    // Native refers into the bridge, so it must not be used after Bridge.reset().
    std::shared_ptr<EngioBridge> Bridge = MakeAlone<EngioBridge>(Platform, TheEngine.Get<Scenes>(), *Loop::Current());
    IEngioBridgeNativeEndpoints& Native = Bridge->Native();
};

}  // namespace

TEST_F(EngioBridgeTest, MessagesComeOnTheMainThreadInTheOrderOfTheCalls) {
    Native.Initialize().Forget();
    EXPECT_THAT(Host.Calls, ElementsAre("registerEngioMessageReceiver", "onEngioInitialize"));
    std::vector<std::string> seen;
    Bridge->OnLifecycle.Subscribe(*Bridge, [&](const auto& message) { seen.push_back(message.ActivityId); });
    Bridge->OnTraits.Subscribe(*Bridge, [&](const auto& message) { seen.push_back(message.Layout ? "layout" : "no layout"); });
    // Sends from a thread of its own, as a host may. The join proves that the messages have been
    // handed in, and still nobody hears them until the engine steps. The action may be a number or
    // a name.
    std::thread([&] {
        Host.Receiver->OnLifecycleMessageReceived(R"({"action":1,"activityId":"a"})");
        Host.Receiver->OnTraitMessageReceived("{}");
        Host.Receiver->OnTraitMessageReceived(R"({"layout":"Dark"})");
        Host.Receiver->OnLifecycleMessageReceived(R"({"action":"StartActivity","activityId":"b"})");
    }).join();
    EXPECT_THAT(seen, IsEmpty());
    TheEngine.Step();
    EXPECT_THAT(seen, ElementsAre("a", "no layout", "layout", "b"));
    EXPECT_EQ(Bridge->OnLifecycle.Latest()->Action, LifecycleAction::StartActivity);

    // The receiver outlives the bridge here. A message that reaches it now has to go nowhere,
    // without touching what is gone.
    Bridge.reset();
    TheEngine.Step();
    Host.Receiver->OnTraitMessageReceived("{}");  // the host may keep it
    TheEngine.Step();
}

TEST_F(EngioBridgeTest, TheReceiverObjectTakesMessagesTooAndKeepsTheLastReadableOne) {
    auto& scenes = TheEngine.Get<Scenes>();
    scenes.SendMessage("EngioBridgeReceiver", "Message", R"({"type":"A.B","payload":{"x":1}})");
    // A null, a text that breaks off and a type that isn't text are each reported in the same way,
    // and none of them replaces the readable message kept from before.
    for (const char* wrong : {"null", "{\"type\":", R"({"type":5})"}) {
        Console->Lines.clear();
        scenes.SendMessage("EngioBridgeReceiver", "Message", wrong);
        EXPECT_EQ(Console->Lines.back(), "CommBridge: Received null message after deserialization. ");
    }
    std::vector<std::string> heard;
    // A late subscriber is given the kept message at once. That is why A.B comes first, followed
    // by the empty object, which counts as readable and has no type and a null payload.
    Bridge->OnActivity.Subscribe(
        *Bridge, [&](const BridgeMessage::Generic& message) { heard.push_back(message.Type + message.Payload.Print()); });
    scenes.SendMessage("EngioBridgeReceiver", "Message", "{}");
    EXPECT_THAT(heard, ElementsAre(R"(A.B{"x":1})", "null"));
}

TEST_F(EngioBridgeTest, TheLearnersTokenNeverReachesALog) {
    // The second text lacks its last brace and can't be parsed, so the token has to be hidden in
    // the raw text too.
    for (const char* text : {R"({"action":"StartActivity","identity":{"id":5,"token":"secret","user":{"id":5}}})",
                             R"({"identity":{"token":"secret","id":"secret"})"})
        TheEngine.Get<Scenes>().SendMessage("EngioBridgeReceiver", "Lifecycle", text);
    // The message itself keeps the token, since hiding it is a matter for the logs alone. It is
    // still the first one, as the second was unreadable.
    EXPECT_EQ(Bridge->OnLifecycle.Latest()->Identity->Token, "secret");
    EXPECT_THAT(Console->Lines[0], HasSubstr("Processing message of type Lifecycle from native:\n```\n{\"action\""));
    EXPECT_THAT(Console->Lines[0], Not(HasSubstr("secret")));
    // Looks for the token's field and not for the bare word, which the second text also uses as
    // its id.
    EXPECT_THAT(Host.Logs, Not(Contains(HasSubstr("\"token\":\"secret"))));
}

TEST_F(EngioBridgeTest, AHostThatCannotLogCostsOneRecordEach) {
    Log::Default().Warning("first");
    // The line holds the level as a number, then the name of the log and the message.
    EXPECT_THAT(Host.Logs, ElementsAre("onRecordLog 3 Default first"));
    Host.Failing.insert("onRecordLog");
    Log::Default().Warning("second");
    EXPECT_EQ(Host.Logs.size(), 2);
    // The failure is noted on the console but not sent to the host, where it would fail again and
    // cause the next record. So the host sees one attempt for each record.
    EXPECT_THAT(Console->Lines, UnorderedElementsAre("Default: first", "Default: second", "CommBridge: onRecordLog failed"));
    Bridge.reset();
    TheEngine.Step();
    Log::Default().Warning("third");
    // Once the bridge is gone, records are no longer passed on to the host.
    EXPECT_EQ(Host.Logs.size(), 2);
}

TEST_F(EngioBridgeTest, WhatTheAndroidHostHears) {
    // A failed registration must not keep Initialize from finishing or the later calls from going
    // out.
    Host.Failing = {"registerEngioMessageReceiver"};
    const auto config = Native.Initialize();
    EXPECT_TRUE(config.IsDone());
    Native.OnEngioDidLoadActivity(Json());
    Native.OnEngioWillEnterActivity();
    Native.OnEngioDidEnterActivity();
    Native.OnEngioDidRejectActivityStart();
    Native.OnEngioWillExitActivity();
    Native.OnEngioDidExitActivity();
    Native.OnSessionCompleted(nullptr, Json());
    Native.OnSessionDismissed(Json::Object{{"a", 1}});
    Native.Track("tap", Json::Object());
    EXPECT_EQ(Native.SendMessageSync(Json::Object{{"type", "A.B"}}), "");
    Native.Dismiss(NativeScreen::Profile);
    // Some calls have no counterpart on this host: loading, will enter, the rejection, the
    // synchronous message and Dismiss leave no line here. "Did exit" arrives as onSceneDidUnload,
    // and missing values are sent as the text null.
    EXPECT_THAT(Host.Calls, ElementsAre("registerEngioMessageReceiver", "onEngioInitialize", "onEngioDidEnterActivity",
                                        "onEngioWillExitActivity", "onSceneDidUnload", "onSessionCompleted null null",
                                        "onSessionDismissed {\"a\":1}", "onTrackEvent tap {}"));
    EXPECT_THAT(Console->Lines, Contains("CommBridge: Sending message to native:\n```\n{\"type\":\"A.B\"}\n```"));
}

TEST_F(EngioBridgeTest, AsynchronousMessagesNeverFail) {
    // The explicit object parameter is taken by value, so the coroutine owns a copy of the lambda
    // and its captures instead of pointing to one that may be gone.
    const auto send = [this](this auto) -> Task<std::string> {
        co_return co_await Native.SendMessageAsync(Json(Json::Object{{"a", 1}}));
    };
    const auto replied = [&] {
        std::string reply = "none";
        // Returns right after starting the task, so "none" would mean that the reply hadn't come
        // without a step of the engine.
        [&reply, &send](this auto) -> Task<> { reply = co_await send(); }().Forget();
        return reply;
    };
    Host.Reply = "{\"accepted\":true}";
    EXPECT_EQ(replied(), "{\"accepted\":true}");
    Host.Failing = {"sendMessageAsync"};
    // A host that throws gives the caller an empty reply instead of an exception, and the reason
    // goes to the log.
    EXPECT_EQ(replied(), "");
    EXPECT_EQ(Console->Lines.back(), "CommBridge: sendMessageAsync failed");
}
