/*
 * Sets up a bridge over a host that keeps tracked events as text and returns an empty answer to
 * each call.
 */
#pragma once
#include "Bridge/AndroidEngioBridgePlatform.h"
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Runtime/Engine.h"

// Takes every call and answers nothing.
struct SilentHostApp : IHostApp {
    std::optional<std::string> CallStatic(const std::string&, const std::string& method,
                                          const std::vector<Argument>& arguments) override {
        if (method == "onTrackEvent")
            Tracked.push_back(std::get<std::string>(arguments[0]) + " " + std::get<std::string>(arguments[1]));
        return {};
    }
    std::vector<std::string> Tracked;
};

// A bridge to nobody, for what stands on it.
struct TestBridge {
    // Construction runs top to bottom: the platform's factory captures this and uses Host, and
    // Bridge needs both Platform and the engine's services, so it has to stay last.
    SilentHostApp Host;
    ::Engine Engine;
    EngioBridgePlatform Platform{
        [this](EngioBridge& bridge) { return std::make_unique<AndroidEngioBridgePlatform>(Host, bridge); }};
    std::shared_ptr<EngioBridge> Bridge = MakeAlone<EngioBridge>(Platform, Engine.Get<Scenes>(), Engine.Get<Loop>());
};
