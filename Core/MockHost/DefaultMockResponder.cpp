/*
 * Builds the canned messages of the default host and answers the module's start with a config that
 * turns the debug menu on.
 */
#include "MockHost/DefaultMockResponder.h"

#include "Loop/Waits.h"

std::vector<MockMessageButton> DefaultMockResponder::MessageButtons() const {
    using Message = BridgeMessage;
    return {{"Traits Light Mode", [] { return Message::Traits{TraitsLayout::Light}; }},
            {"Traits Dark Mode", [] { return Message::Traits{TraitsLayout::Dark}; }},
            {"Lifecycle End Activity", [] { return Message::Lifecycle{LifecycleAction::EndActivity, {}, {}, {}}; }}};
}

std::vector<BridgeMessage::Any> DefaultMockResponder::CoachStartMessages() {
    return {BridgeMessage::Traits{}, BridgeMessage::Lifecycle{.Action = LifecycleAction::StartActivity, .ActivityId = "Coach"}};
}

Task<EngioEnvironmentConfig> DefaultMockResponder::Initialize() {
    // The hook is started but not awaited, so the config is returned even if an override takes
    // long.
    OnMessageInitialize().Forget();
    EngioEnvironmentConfig config;
    config.IsDebugMenuEnabled = true;
    co_return config;
}

Task<bool> DefaultMockResponder::OnMessageInitialize() {
    // An override that returns true says that it started an activity itself.
    co_await NextFrame(Ended());
    co_return false;
}
