/*
 * Follows the environment config and republishes the host's debug config after each change.
 */
#include "NativeDebug/NativeDebugService.h"

#include "Bridge/EngioBridge.h"
#include "Environment/EnvironmentService.h"
#include "Logging/Log.h"

#include <fmt/format.h>

void NativeDebugService::Initialize() {
    _environment.OnEnvironmentConfigChanged.Subscribe(*this, [this](const auto& config) { OnEnvironmentConfigChanged(config); });
}

void NativeDebugService::OnEnvironmentConfigChanged(const EngioEnvironmentConfig& environment) {
    // With the menu off the host isn't asked, and an empty config replaces the earlier one.
    _config = environment.IsDebugMenuEnabled ? _bridge.Native().GetDebugConfig() : NativeToEngioDebugConfig();
    Log::Default().Info(fmt::format("[DebugService] SetConfig: ServiceMapping=[{} entries]", _config.ServiceMapping.size()));
    // Published after _config is set, so a subscriber that calls Config() reads the same values.
    _changed.Publish(NativeToEngioDebugConfig(_config));
}
