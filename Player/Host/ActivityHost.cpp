/*
 * Turns a typed bridge message into JSON text and hands it to the module's lifecycle, traits or
 * activity channel, depending on the alternative it holds.
 */
#include "Host/ActivityHost.h"

#include "EngioModule.h"
#include "Records/Record.h"

void SendToModule(EngioModule& module, const BridgeMessage::Any& message) {
    std::string json = std::visit([](const auto& one) { return ToJson(one, Dialect::Bridge).Print(); }, message);
    if (std::holds_alternative<BridgeMessage::Lifecycle>(message)) return module.SendLifecycle(std::move(json));
    if (std::holds_alternative<BridgeMessage::Traits>(message)) return module.SendTraits(std::move(json));
    module.SendToActivity(std::move(json));
}
