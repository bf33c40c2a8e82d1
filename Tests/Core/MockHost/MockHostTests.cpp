/*
 * Connects a bridge to a responder that plays the host, and checks messages in both directions.
 * What the bridge sends goes through the mock platform to the responder; the responder or the mock
 * sends back through the receiver, at once or after a delay. Further tests broadcast to an engine,
 * read request types and detach the responder.
 */
#include "Core/MockHost/MockHost.h"
#include "MockHost/BridgeReceiverEndpointUtility.h"
#include "MockHost/MockResponseConverter.h"
#include "Support/KeptLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// Starts an activity when the module is there, and repeats what it is told.
struct GardenResponder final : DefaultMockResponder {
    Task<bool> OnMessageInitialize() override {
        co_await DefaultMockResponder::OnMessageInitialize();
        // Null once the bridge is gone or the responder is detached, as the tests below check.
        if (Receiver)
            co_await Receiver->ReceiveMessage(BridgeMessage::Lifecycle{LifecycleAction::StartActivity, "Garden", {}, {}});
        co_return true;
    }
    Task<> OnTrack(std::string name, Json) override {
        Heard.push_back(name);
        co_return;
    }
    std::string OnMessageSync(const std::string& json) override {
        Heard.push_back(json);
        return "understood";
    }
    std::vector<std::string> Heard;
};

}  // namespace

TEST(MockHost, PlaysTheHostInBothDirections) {
    MockHost<GardenResponder> host;
    // Binds by position, so it depends on the number and order of MockHost's members.
    auto& [engine, responder, mock, platform, bridge] = host;

    bridge->Native().Initialize().Forget();
    EXPECT_FALSE(bridge->OnLifecycle.Latest());
    // Nothing has arrived before the first frame; two are enough for the activity.
    engine.Step();
    engine.Step();
    EXPECT_EQ(bridge->OnLifecycle.Latest()->ActivityId, "Garden");

    EXPECT_EQ(bridge->Native().SendMessageSync(Json(Json::Object{{"a", 1}})), "understood");
    bridge->Native().Track("tap", Json());
    EXPECT_THAT(responder->Heard, ElementsAre("{\"a\":1}", "tap"));

    mock->ReceiveMessage(BridgeMessage::Traits{TraitsLayout::Dark}, 0.1).Forget();
    engine.Step(0.05);
    EXPECT_FALSE(bridge->OnTraits.Latest());
    // 0.05 + 0.06 passes the delay of 0.1, which the first step alone didn't.
    engine.Step(0.06);
    EXPECT_EQ(bridge->OnTraits.Latest()->Layout, TraitsLayout::Dark);

    bridge.reset();
    // The responder lets go of its receiver within one frame of the bridge's end.
    engine.Step();
    EXPECT_EQ(responder->Receiver, nullptr);
}

TEST(MockHost, BroadcastsReachTheBridgeOfARunningEngine) {
    // Outlives the engine in the block below, to show that a broadcast then finds nobody and
    // returns false.
    Ref<Scenes> scenes;
    {
        MockHost host;
        scenes = host.Engine.Get<Scenes>();
        for (const auto& message : DefaultMockResponder::CoachStartMessages())
            EXPECT_TRUE(BridgeReceiverEndpointUtility::SendMessageToEngioBridge(scenes, message));
        EXPECT_TRUE(host.Bridge->OnTraits.Latest());
        EXPECT_EQ(host.Bridge->OnLifecycle.Latest().value().ActivityId, "Coach");
    }
    EXPECT_FALSE(BridgeReceiverEndpointUtility::SendMessageToEngioBridge(scenes, BridgeMessage::Traits{}));
    Engine withoutBridge;
    EXPECT_FALSE(BridgeReceiverEndpointUtility::SendMessageToEngioBridge(withoutBridge.Get<Scenes>(), BridgeMessage::Traits{}));
}

TEST(MockHost, ReadsTheTypeOfARequestByNameOrNumber) {
    KeptLog log;
    for (const char* request : {R"({"Type": "handshake"})", R"({"Type": 1})"})
        EXPECT_EQ(MockResponseConverter::ReadRequestType(request), BridgeRequestType::Handshake) << request;
    EXPECT_THROW(MockResponseConverter::ReadRequestType("{}"), JsonError);
    EXPECT_EQ(MockResponseConverter::ReadRequestType("[1]"), BridgeRequestType::None);
    // The read that throws and the one that falls back to None log two errors together.
    EXPECT_EQ(log.TakeErrors().size(), 2u);
}

TEST(MockHost, WithoutAResponderAnswersNothing) {
    MockHost<GardenResponder> host;
    host.Mock->SetResponder(nullptr);
    EXPECT_EQ(host.Responder->Receiver, nullptr);
    EXPECT_EQ(host.Bridge->Native().SendMessageSync(std::string("{}")), "");
    EXPECT_THAT(host.Responder->Heard, testing::IsEmpty());
}
