/*
 * Builds the backend, screen, app and module, steps the module until the app knows its engine, and
 * from then on runs one frame per call of Step. A frame waits for its due time and advances the
 * app's clock, gathers the window's input, shows the overlay, steps the module and last reacts to
 * keys. Keys, scripts and buttons mostly end in the same few actions, which go on to the app. The
 * engine comes from the app, so nothing here may ask for it before the boot loop has finished.
 */
#include "Host/DesktopHost.h"

#include "Assets/RecordAsset.h"
#include "DebugPanel/DebugPanel.h"
#include "Host/HostBackdrop.h"
#include "Host/HostOverlay.h"
#include "Host/HostedActivity.h"
#include "Input/Input.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"
#include "Server/LocalBackend.h"

#include <algorithm>
#include <thread>

#include <malloc.h>

// With an arena for each thread, every one would keep what its loads have freed: some 15 MB in the town.
[[maybe_unused]] static const int ArenaLimit = mallopt(M_ARENA_MAX, 2);

namespace {

// The sleeps between these frames grow by 1 ms every ten frames and add up to 17.7 seconds before
// booting is given up.
constexpr int LongestBootFrames = 600;
constexpr double LongestFrameSeconds = 0.25;  // as for the game's clock
// Headless, while a talk's connection is open but idle. Much faster, and a message on its way would seem to be late.
constexpr double TalkSpeed = 8;

HostSettings LoadSettings(const std::string& assetFolder) {
    // The settings file is optional; without it the defaults stand.
    Assets assets(assetFolder);
    return assets.Has("Settings/Host.json") ? *assets.Load<HostSettings>("Settings/Host.json") : HostSettings();
}

BackendSettings LocalBackendSettings(const HostOptions& options, const Folders& folders) {
    return {.Content = std::filesystem::path(options.AssetFolder) / "Backend",
            .Progress = folders.Data / "Backend",
            .From = options.From.value_or("new"),
            .DaysAhead = options.DaysAhead,
            .Seed = options.Seed};
}

const HostedActivity& After(const HostedActivity& activity) {
    // The next entry is found by address, so the argument must be an element of this list and not
    // a copy. The last entry, and one that is a scene of the host's own, lead back to the first.
    const auto& all = HostedActivity::All();
    return &activity == &all.back() || activity.IsOwnScene() ? all.front() : *(&activity + 1);
}

}  // namespace

// Members are built in the order of their declaration, with the module after the folders, the
// backend and the vibrator, because ModuleSettings reads the first two and passes on the address
// of the third.
DesktopHost::DesktopHost(HostOptions options, HostApp::Output output)
    : _options(std::move(options)),
      _chosen(HostedActivity::Find(_options.Activity)),
      _folders(_options),
      _backend(LoadSettings(_options.AssetFolder), LocalBackendSettings(_options, _folders)),
      _screen(_options.IsHeadless, _options.Size, _options.SafeInsets),
      _app(_backend.Learner(), std::move(output)),
      _module(_screen, _app, ModuleSettings()) {
    if (_options.Seed) Random::Shared().Seed(*_options.Seed);
    // Has to come before SetDark, which sends its message through the module set here.
    _app.Connect(_module);
    _app.SetDark(_options.IsDark);
    // GetEngine dereferences a pointer that is null until the module is up, so everything below
    // needs this wait.
    WaitUntilModuleIsUp();
    const CurrentLoop current(GetEngine().Get<Loop>());
    _backdrop = std::make_unique<HostBackdrop>(GetEngine().Get<Display>(), _app);
    _overlay = MakeShared<HostOverlay>(GetEngine().Get<Scenes>(), GetEngine(),
                                       [this](const HostedActivity& activity) { StartActivity(activity); });
}

// The members are destroyed after this body, so the activity's host lets go while the module still
// exists.
DesktopHost::~DesktopHost() { _app.Disconnect(); }

EngioSettings DesktopHost::ModuleSettings() {
    return {.AssetFolder = _options.AssetFolder,
            .DataFolder = _folders.Data,
            .CacheFolder = _folders.Cache,
            .BackendOrigin = _backend.Origin(),
            .Platform = _options.Platform,
            .Vibrator = &_vibrator,
            .IsSilent = _options.IsSilent,
            .IsDebugMenuEnabled = true,
            .IsConsoleVerbose = _options.LogsAll,
            .Arguments = _options.ModuleArguments};
}

void DesktopHost::WaitUntilModuleIsUp() {
    // The app gets its engine in OnInitialize, which the module calls while it comes up; that ends
    // the loop.
    for (int frame = 0; !_app.GetEngine(); ++frame) {
        if (frame == LongestBootFrames) throw std::runtime_error("The module didn't come up");
        _module.Step(FrameSeconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(frame / 10));  // a file may be read on another thread
    }
}

void DesktopHost::Step() {
    _app.Advance(WaitForNextFrame());
    auto& input = GetEngine().Get<Input>();
    // Once the window has closed, the flag stays set, whatever later frames report.
    if (Window* window = _screen.GetWindow()) _isClosed |= !window->Listen(input);
    _overlay->Show(_app, Pixels());
    // Read before the module steps, so a scene that is activated during this step counts only from
    // the next frame.
    _seenScene = NewestScene();
    AroundModuleStep([this] { IsHeadless() ? _module.Step(FrameSeconds) : _module.Step(); });
    if (_isPaused) input.Step();  // for the key that ends the pause
    ListenToKeys();
}

// Gives the length of the frame. What goes on outside takes its time, also for someone who doesn't watch.
double DesktopHost::WaitForNextFrame() {
    using Seconds = std::chrono::duration<double>;
    const bool waits = !IsHeadless() || GetEngine().Get<Loop>().HasOutsideWork();
    const bool hurries = IsHeadless() && _backend.Local() && _backend.Local()->IsListening();
    // A hurried frame is due after about 2.1 ms instead of 16.7 ms, while the time returned below
    // is still 1/60 s.
    const Seconds frame(hurries ? FrameSeconds / TalkSpeed : FrameSeconds);
    const auto now = std::chrono::steady_clock::now();
    // Counts on from the last due time, so waking 2 ms late shortens the next wait by 2 ms. If the
    // next due time has already passed, the schedule starts again from now, and missed frames
    // aren't made up in a rush. A frame that doesn't wait also moves it to now.
    _dueAt = waits ? std::max(now, _dueAt + std::chrono::ceil<std::chrono::nanoseconds>(frame)) : now;
    std::this_thread::sleep_until(_dueAt);
    const auto before = std::exchange(_lastFrame, std::chrono::steady_clock::now());
    // Headless time moves in equal steps however long the frame took. With a window, a stall of 3
    // seconds counts as 0.25.
    return IsHeadless() ? FrameSeconds : std::min(Seconds(_lastFrame - before).count(), LongestFrameSeconds);
}

void DesktopHost::ListenToKeys() {
    const CurrentLoop current(GetEngine().Get<Loop>());
    const auto& input = GetEngine().Get<Input>();
    if (input.WentDown("f1")) Do(HostAction::Theme);
    if (input.WentDown("f2")) Do(HostAction::End);
    if (input.WentDown("f3")) Do(HostAction::Start);
    if (input.WentDown("f4")) SetPaused(!_isPaused);
    if (input.WentDown("f5")) Do(HostAction::Next);
    if (auto& panel = GetEngine().Get<DebugPanel>(); input.WentDown("f12")) panel.IsVisible() ? panel.Hide() : panel.Show();
    // Comes after the host's own keys, so an activity that F2 has just ended no longer hears this
    // frame's input. One that is still loading hears none either.
    if (ActivityHost* activity = _app.OnScreen()) activity->OnKeys(input);
}

void DesktopHost::PressKey(std::string_view key) {
    auto& input = GetEngine().Get<Input>();
    input.KeyDown(key);
    input.KeyUp(key);
}

void DesktopHost::Do(HostAction action) {
    switch (action) {
        using enum HostAction;
        case Start:
            return StartActivity(*_chosen);
        case End:
            return _app.End();
        case Pause:
        case Resume:
            return SetPaused(action == Pause);
        case Theme:
            return _app.SetDark(!_app.Device().IsDark);
        case Light:
        case Dark:
            return _app.SetDark(action == Dark);
        case Next:
            return StartActivity(After(*_chosen));
        case World:
            return StartActivity(*HostedActivity::Find("world"));
        case Chess:
            return StartActivity(*HostedActivity::Find("chess"));
        case Chest:
            return StartActivity(*HostedActivity::Find("chest"));
        case Online:
            return _app.SetNetworkStatus("online");
        case Offline:
            return _app.SetNetworkStatus("offline");
        case Maintenance:
            return _app.SetNetworkStatus("maintenance");
    }
}

// The user's payload is for the activity that was named with it.
void DesktopHost::StartActivity(const HostedActivity& activity) {
    // Remembered so that Start can repeat this activity and Next can go on from it.
    _chosen = &activity;
    _app.Start(activity, activity.Name == _options.Activity ? _options.Payload : Json());
}

void DesktopHost::SetPaused(bool isPaused) {
    _isPaused = isPaused;
    _module.SetPaused(isPaused);
}

void DesktopHost::SavePicture(const std::string& file) {
    const CurrentLoop current(GetEngine().Get<Loop>());
    std::error_code failure;  // saving says what is wrong
    // A bare file name has an empty parent path; a failure over that is dropped here like any
    // other.
    create_directories(std::filesystem::path(file).parent_path(), failure);
    GetEngine().Get<Display>().SavePicture(file);
}

// The town loads each place beside its own scene, so the newest scene counts.
std::string DesktopHost::NewestScene() const {
    const auto scenes = GetEngine().Get<Scenes>().All();
    // Searches from the end and passes over scenes that are loaded but not yet activated, so the
    // former scene keeps counting until the new one takes over. Without an activated scene the
    // name is empty.
    const auto newest = std::find_if(scenes.rbegin(), scenes.rend(), [](const auto& scene) { return scene->IsActivated(); });
    return newest == scenes.rend() ? std::string() : (*newest)->Name();
}
