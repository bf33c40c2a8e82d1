/*
 * Answers the module's calls with ready defaults and lets subclasses change the behaviour through
 * protected hooks. Notifications are final: they start the matching coroutine hook, forget its
 * task and return to the module. Message calls pass on what their hook returns, and both JSON
 * forms end in the same hook as text. Initialize, GetDebugConfig, RecordLog and
 * GetExperimentCondition are not final, so a subclass replaces those directly.
 */
#pragma once
#include "Bridge/BridgeHandshake.h"
#include "MockHost/IMockResponder.h"
#include "MockHost/MockResponderIdentityProvider.h"

#include <functional>

// A message that a development host offers to push, as a button or a key.
struct MockMessageButton {
    std::string Name;
    // Called for each push, so a message can be made from the state of that moment.
    std::function<BridgeMessage::Any()> Build;
};

// A host that agrees to everything. Who plays more of one overrides the hooks.
class DefaultMockResponder : public Living, public IMockResponder {
public:
    virtual std::vector<MockMessageButton> MessageButtons() const;
    // What a host sends, in order, to start the activity "Coach".
    static std::vector<BridgeMessage::Any> CoachStartMessages();
    static BridgeHandshake::Response HandshakeResponse() { return {"Nice to meet you!"}; }
    // One identity for the whole program, shared by all responders; a change through one is seen
    // by the others.
    inline static MockResponderIdentityProvider IdentityProvider;

    // An override that doesn't call this one must start OnMessageInitialize itself, or the hook
    // won't run.
    Task<EngioEnvironmentConfig> Initialize() override;
    NativeToEngioDebugConfig GetDebugConfig() override { return {}; }
    void OnEngioDidLoadActivity(const Json& trackingProperties) final {
        OnMessageOnEngioDidLoadActivity(trackingProperties).Forget();
    }
    void OnEngioWillEnterActivity() final { OnMessageOnEngioWillEnterActivity().Forget(); }
    void OnEngioDidEnterActivity() final { OnMessageOnEngioDidEnterActivity().Forget(); }
    void OnEngioDidRejectActivityStart() final { OnMessageOnEngioDidRejectActivityStart().Forget(); }
    void OnEngioWillExitActivity() final { OnMessageOnEngioWillExitActivity().Forget(); }
    void OnEngioDidExitActivity() final { OnMessageOnEngioDidExitActivity().Forget(); }
    void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) final {
        OnMessageOnSessionCompleted(gradingModel, trackingData).Forget();
    }
    void OnSessionDismissed(const Json& trackingData) final { OnMessageOnSessionDismissed(trackingData).Forget(); }
    void Track(const std::string& eventName, const Json& properties) final { OnTrack(eventName, properties).Forget(); }
    // Drops the record.
    void RecordLog(int, const std::string&, const std::string&, const std::string&) override {}
    // Gives Control for whatever experiment and context are asked about.
    ExperimentCondition GetExperimentCondition(const Experiment&, const std::string&) override {
        return ExperimentCondition::Control;
    }
    std::string SendMessageSync(const std::string& messageJson) final { return OnMessageSync(messageJson); }
    // Prints the object first, so an override of OnMessageSync handles text only.
    std::string SendMessageSync(const Json& message) final { return OnMessageSync(message.Print()); }
    Task<std::string> SendMessageAsync(std::string messageJson) final {
        return OnMessageSendMessageAsync(std::move(messageJson));
    }
    Task<std::string> SendMessageAsync(Json message) final { return OnMessageSendMessageAsync(message.Print()); }
    void Dismiss(NativeScreen screen) final { OnMessageDismiss(screen).Forget(); }

protected:
    // Runs while the module goes on. Says whether it took over the start; the default only waits a frame.
    virtual Task<bool> OnMessageInitialize();
    // These hooks take their arguments by value. The caller holds only references and doesn't
    // wait, so after a suspension a reference could dangle, while the coroutine keeps its own
    // copy.
    virtual Task<> OnMessageOnEngioDidLoadActivity(Json) { co_return; }
    virtual Task<> OnMessageOnEngioWillEnterActivity() { co_return; }
    virtual Task<> OnMessageOnEngioDidEnterActivity() { co_return; }
    virtual Task<> OnMessageOnEngioDidRejectActivityStart() { co_return; }
    virtual Task<> OnMessageOnEngioWillExitActivity() { co_return; }
    virtual Task<> OnMessageOnEngioDidExitActivity() { co_return; }
    virtual Task<> OnMessageOnSessionCompleted(Json, Json) { co_return; }
    virtual Task<> OnMessageOnSessionDismissed(Json) { co_return; }
    virtual Task<> OnTrack(std::string, Json) { co_return; }
    // The default answer is an empty string, not an empty JSON object; the asynchronous hook does
    // the same.
    virtual std::string OnMessageSync(const std::string&) { return {}; }
    virtual Task<std::string> OnMessageSendMessageAsync(std::string) { co_return std::string(); }
    virtual Task<> OnMessageDismiss(NativeScreen) { co_return; }
};
