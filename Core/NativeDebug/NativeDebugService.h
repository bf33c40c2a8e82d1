/*
 * Keeps the host's debug configuration and tells subscribers when it is read anew. Initialize
 * subscribes to the environment; from then on each environment change replaces the stored config
 * and publishes a copy. Readers can take the present value from Config() or follow the stream.
 */
#pragma once
#include "Injection/EntryPoints.h"
#include "Messaging/BufferedStream.h"
#include "NativeDebug/NativeToEngioDebugConfig.h"

class EngioBridge;
class EnvironmentService;
struct EngioEnvironmentConfig;

struct INativeDebugService {
    virtual ~INativeDebugService() = default;
    virtual const NativeToEngioDebugConfig& Config() const = 0;
    // Hands a new subscriber the present config first.
    virtual ISubscriber<NativeToEngioDebugConfig>& OnDebugConfigChanged() = 0;
};

// Asks the host for its debug configuration whenever the debug menu is enabled.
class NativeDebugService final : public Living, public INativeDebugService, public IInitializable {
public:
    // Only stores the references; nothing is followed until Initialize runs.
    NativeDebugService(EnvironmentService& environment, EngioBridge& bridge) : _environment(environment), _bridge(bridge) {}
    void Initialize() override;
    // Ends the stream.
    void Dispose() { _changed.Dispose(); }

    const NativeToEngioDebugConfig& Config() const override { return _config; }
    ISubscriber<NativeToEngioDebugConfig>& OnDebugConfigChanged() override { return _changed; }

private:
    void OnEnvironmentConfigChanged(const EngioEnvironmentConfig& environment);

    EnvironmentService& _environment;
    EngioBridge& _bridge;
    NativeToEngioDebugConfig _config;
    // Starts with an empty config, so a subscriber that comes before the first environment change
    // also gets a value.
    BufferedStream<NativeToEngioDebugConfig> _changed{NativeToEngioDebugConfig()};
};
