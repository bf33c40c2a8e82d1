#include "Core/MockHost/MockHost.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// Starts an activity when the module is there, and repeats what it is told.
struct GardenResponder final : DefaultMockResponder {
    Task<bool> OnMessageInitialize() override {
        co_await DefaultMockResponder::OnMessageInitialize();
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
    auto& [engine, responder, mock, platform, bridge] = host;

    bridge->Native().Initialize().Forget();
    EXPECT_FALSE(bridge->OnLifecycle.Latest());
    engine.Step();
    engine.Step();
    EXPECT_EQ(bridge->OnLifecycle.Latest()->ActivityId, "Garden");

    EXPECT_EQ(bridge->Native().SendMessageSync(Json(Json::Object{{"a", 1}})), "understood");
    bridge->Native().Track("tap", Json());
    EXPECT_THAT(responder->Heard, ElementsAre("{\"a\":1}", "tap"));

    mock->ReceiveMessage(BridgeMessage::Traits{TraitsLayout::Dark}, 0.1).Forget();
    engine.Step(0.05);
    EXPECT_FALSE(bridge->OnTraits.Latest());
    engine.Step(0.06);
    EXPECT_EQ(bridge->OnTraits.Latest()->Layout, TraitsLayout::Dark);

    bridge.reset();
    engine.Step();
    EXPECT_EQ(responder->Receiver, nullptr);
}
