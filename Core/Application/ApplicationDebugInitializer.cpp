/*
 * Fills the debug panel once the config allows it, and shows it on the swipe. Start subscribes to
 * later configs and also applies the present one, so it doesn't matter which of them enables the
 * menu.
 */
#include "Application/ApplicationDebugInitializer.h"

#include "Display/Display.h"
#include "Environment/EnvironmentService.h"
#include "Input/Input.h"

void ApplicationDebugInitializer::Start() {
    _environment.OnEnvironmentConfigChanged.Subscribe(*this, [this](const EngioEnvironmentConfig& config) { OnConfig(config); });
    OnConfig(_environment.Config());
}

void ApplicationDebugInitializer::OnConfig(const EngioEnvironmentConfig& config) {
    // Configs can come repeatedly; this keeps the options from being added twice.
    if (!config.IsDebugMenuEnabled || _panel.IsInitialised()) return;
    _panel.Initialise();
    _panel.Add(_trackingOptions);
    _panel.Add(_errorTestingOptions);
}

void ApplicationDebugInitializer::Tick() {
    // Resetting here means that a swipe begun while the menu is off has to start again from where
    // the fingers are once it is on.
    if (!_environment.Config().IsDebugMenuEnabled || !_panel.IsInitialised()) return _swipe.Reset();
    if (_swipe.IsCompletedBy(_input.Touches(), _display.Size().y)) _panel.Show();
}

void ApplicationDebugInitializer::Dispose() {
    _panel.Remove(_trackingOptions);
    _panel.Remove(_errorTestingOptions);
}
