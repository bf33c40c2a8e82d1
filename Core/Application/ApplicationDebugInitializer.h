/*
 * Ties the debug panel to two inputs: the environment's config, which decides whether it is
 * filled, and the touches, which decide when it is shown. Start handles the first and Tick the
 * second.
 */
#pragma once
#include "Application/DebugSwipe.h"
#include "Application/ErrorTestingDebugOptions.h"
#include "Injection/EntryPoints.h"
#include "Tasks/Living.h"
#include "Tracking/TrackingServiceDebugOptions.h"

class DebugPanel;
class Display;
class EnvironmentService;
class Input;
struct EngioEnvironmentConfig;

// Brings up the debug panel when the host allows it; a swipe of four fingers opens it.
class ApplicationDebugInitializer final : public Living, public IStartable, public ITickable {
public:
    ApplicationDebugInitializer(EnvironmentService& environment, DebugPanel& panel, const Input& input, const Display& display)
        : _environment(environment), _panel(panel), _input(input), _display(display) {}

    void Start() override;
    void Tick() override;
    void Dispose();

private:
    void OnConfig(const EngioEnvironmentConfig& config);

    // These four are references, so they must outlive this object.
    EnvironmentService& _environment;
    DebugPanel& _panel;
    const Input& _input;
    const Display& _display;
    // Lives from one Tick to the next, as a swipe spans many frames.
    DebugSwipe _swipe;
    // Both options belong to this object and are lent to the panel until Dispose takes them back.
    TrackingServiceDebugOptions _trackingOptions;
    ErrorTestingDebugOptions _errorTestingOptions;
};
