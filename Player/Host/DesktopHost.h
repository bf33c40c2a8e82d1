#pragma once
#include "Host/HostBackdrop.h"
#include "Host/HostBackend.h"
#include "Host/HostOptions.h"
#include "Host/HostResponder.h"
#include "Runtime/Engine.h"

#include <set>

struct HostedActivity;
class InputScript;
class Window;

// Starts the module as the native app would, and plays the host's part.
class DesktopHost {
public:
    DesktopHost(HostOptions options, const HostedActivity& activity, const std::string& assetFolder = "Assets");
    ~DesktopHost();

    // The program's exit code.
    int Run();

private:
    static constexpr glm::ivec2 ScreenPixels{540, 1080};
    static constexpr double FrameSeconds = 1.0 / 60;
    static constexpr double LongestStartSeconds = 60;

    std::unique_ptr<Surface> MakeSurface();
    void Step();
    void WaitForNextFrame();
    bool IsOver() const;

    void StartActivity();
    void StartNextActivity();
    void EndActivity();
    void PlayHost();
    void PlayInput();
    void ListenToKeys();
    void TakePictures();

    const HostOptions _options;
    const HostedActivity* _activity;
    std::set<const HostedActivity*> _known;  // whose components the engine has
    Json _payload;                           // what the activity is started with
    HostBackend _backend;
    Window* _window = nullptr;  // the engine's surface, unless that is off screen
    bool _isWindowOpen = true, _isPaused = false, _hasStarted = false;
    std::size_t _nextPicture = 0;
    std::chrono::steady_clock::time_point _nextFrame = std::chrono::steady_clock::now();

    Engine _engine;
    std::shared_ptr<HostResponder> _responder;
    std::unique_ptr<InputScript> _input;
    std::unique_ptr<HostBackdrop> _backdrop;
};
