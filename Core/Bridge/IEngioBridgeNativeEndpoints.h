#pragma once
#include "Environment/EngioEnvironmentConfig.h"
#include "Experiments/Experiment.h"
#include "NativeDebug/NativeToEngioDebugConfig.h"
#include "Records/Json.h"
#include "Tasks/Task.h"

// A screen of the host app.
enum class NativeScreen { None, Profile };

// Everything that the module tells or asks the host. Only RecordLog is called on other threads than the main one.
struct IEngioBridgeNativeEndpoints {
    virtual ~IEngioBridgeNativeEndpoints() = default;

    virtual Task<EngioEnvironmentConfig> Initialize() = 0;
    virtual NativeToEngioDebugConfig GetDebugConfig() = 0;

    virtual void OnEngioDidLoadActivity(const Json& trackingProperties) = 0;
    virtual void OnEngioWillEnterActivity() = 0;
    virtual void OnEngioDidEnterActivity() = 0;
    virtual void OnEngioDidRejectActivityStart() = 0;
    virtual void OnEngioWillExitActivity() = 0;
    virtual void OnEngioDidExitActivity() = 0;
    virtual void OnSessionCompleted(const Json& gradingModel, const Json& trackingData) = 0;
    virtual void OnSessionDismissed(const Json& trackingData) = 0;

    virtual void Track(const std::string& eventName, const Json& properties) = 0;
    virtual void RecordLog(int logLevel, const std::string& channel, const std::string& message,
                           const std::string& stackTrace) = 0;
    virtual ExperimentCondition GetExperimentCondition(const Experiment& experiment, const std::string& context) = 0;

    // Commands of the activity, as text or still as a tree: SendMessageSync(ToJson(command, Dialect::Bridge)).
    virtual std::string SendMessageSync(const std::string& messageJson) = 0;
    virtual std::string SendMessageSync(const Json& message) = 0;
    virtual Task<std::string> SendMessageAsync(std::string messageJson) = 0;
    virtual Task<std::string> SendMessageAsync(Json message) = 0;

    virtual void Dismiss(NativeScreen screen) = 0;
};
