/*
 * Connects the bridge to a replaceable responder in both directions. Calls of the module go to the
 * responder, with tracking logged on the way, and messages of the responder are turned into JSON
 * and handed to the bridge.
 */
#include "MockHost/MockEngioBridgePlatform.h"

#include "Logging/Log.h"
#include "Logging/LogRecord.h"
#include "Loop/Waits.h"
#include "MockHost/DefaultMockResponder.h"
#include "Records/Record.h"

namespace {

const LoggerChannel mockLog("MockBridge");

// Inherits the silent hooks and empty answers, and replaces Initialize so that the config keeps
// its defaults and the start hook doesn't run.
struct AbsentResponder final : DefaultMockResponder {
    Task<EngioEnvironmentConfig> Initialize() override { co_return EngioEnvironmentConfig(); }
};

}  // namespace

MockEngioBridgePlatform::MockEngioBridgePlatform(EngioBridge& bridge, std::shared_ptr<IMockResponder> responder)
    : _bridge(bridge) {
    SetResponder(responder ? std::move(responder) : MakeAlone<DefaultMockResponder>());
}

MockEngioBridgePlatform::~MockEngioBridgePlatform() {
    // The responder is shared and may outlive this object. Its Receiver is cleared only if it
    // still points here, since another platform may have taken it over.
    if (_responder->Receiver == this) _responder->Receiver = nullptr;
}

void MockEngioBridgePlatform::SetResponder(std::shared_ptr<IMockResponder> responder) {
    // Detaching comes before attaching, so installing the same responder again still leaves
    // Receiver set.
    if (_responder && _responder->Receiver == this) _responder->Receiver = nullptr;
    _responder = responder ? std::move(responder) : MakeAlone<AbsentResponder>();
    _responder->Receiver = this;
    // Through a reference to a polymorphic object, typeid gives the actual class and not the
    // interface.
    const IMockResponder& present = *_responder;
    mockLog.Info("Setting custom responder " + ShortTypeName(typeid(present)));
}

Task<> MockEngioBridgePlatform::ReceiveMessage(BridgeMessage::Any message, double delay) {
    // A delay of zero or less skips the wait altogether.
    if (delay > 0) co_await Delay(delay, Ended());
    std::visit(
        [this]<class T>(const T& envelope) {
            try {
                // The message goes through its JSON form, so the bridge parses it like text from a
                // host. A standard exception is logged here and doesn't reach whoever awaits the
                // task.
                _bridge.ProcessMessage<T>(ToJson(envelope, Dialect::Bridge).Print(true));
            } catch (const std::exception& failure) { Log::CommunicationBridge().Exception(failure); }
        },
        message);
}

void MockEngioBridgePlatform::Track(const std::string& eventName, const Json& properties) {
    mockLog.WriteMarkdown(LogLevel::Debug, "Tracking: " + eventName + ": " + Fenced(properties.Print()));
    _responder->Track(eventName, properties);
}

ExperimentCondition MockEngioBridgePlatform::GetExperimentCondition(const Experiment& experiment, const std::string& context) {
    const auto condition = _responder->GetExperimentCondition(experiment, context);
    // A condition without a Value is replaced by Control.
    return condition.Value ? condition : ExperimentCondition::Control;
}
