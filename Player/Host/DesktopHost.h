#pragma once
#include "Host/HostAction.h"
#include "Host/HostApp.h"
#include "Host/HostBackend.h"
#include "Host/HostFolders.h"
#include "Host/HostOptions.h"
#include "Host/HostScreen.h"
#include "Host/RecordingVibrator.h"

#include <chrono>

class HostBackdrop;
class HostOverlay;

// Starts the module as the native app would, and is all that surrounds it: the screen, the backend, the app and its keys.
class DesktopHost {
public:
    static constexpr double FrameSeconds = 1.0 / 60;

    // Returns with the module up, and no activity started.
    DesktopHost(HostOptions options, HostApp::Output output);
    ~DesktopHost();

    // One frame. With a window, and while the module waits for something outside, it takes its real time.
    void Step();
    void Do(HostAction action);
    // As on the keyboard, which also works during a pause.
    void PressKey(std::string_view key);
    void SavePicture(const std::string& file);

    bool IsHeadless() const { return _options.IsHeadless; }
    bool IsClosed() const { return _isClosed; }
    Vector2 Pixels() const { return Vector2(_screen.Pixels().Width, _screen.Pixels().Height); }
    // Of the scene that the learner sees.
    std::string SceneName() const { return _app.OnScreen() ? _seenScene : std::string(); }

    EngioModule& Module() { return _module; }
    HostApp& App() { return _app; }
    const HostApp& App() const { return _app; }
    HostBackend& Backend() { return _backend; }
    Engine& GetEngine() const { return *_app.GetEngine(); }

    // For benchmarks: it is handed the module's part of each frame, and must call it.
    std::function<void(const std::function<void()>& step)> AroundModuleStep = [](const auto& step) { step(); };

private:
    std::string NewestScene() const;
    EngioSettings ModuleSettings();
    void WaitUntilModuleIsUp();
    void StartActivity(const HostedActivity& activity);
    void SetPaused(bool isPaused);
    void ListenToKeys();
    double WaitForNextFrame();

    const HostOptions _options;
    const HostedActivity* _chosen;
    HostFolders _folders;
    HostBackend _backend;
    HostScreen _screen;
    RecordingVibrator _vibrator;
    HostApp _app;
    EngioModule _module;
    std::unique_ptr<HostBackdrop> _backdrop;
    std::shared_ptr<HostOverlay> _overlay;

    std::string _seenScene;  // the newest one when the last frame began, so that it has found its place and been drawn
    bool _isClosed = false, _isPaused = false;
    std::chrono::steady_clock::time_point _lastFrame = std::chrono::steady_clock::now();
    std::chrono::steady_clock::time_point _dueAt =
        _lastFrame;  // counted on from frame to frame, so that late wake-ups don't add up
};
