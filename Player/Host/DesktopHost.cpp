#include "Host/DesktopHost.h"

#include "Application/BuildSceneList.h"
#include "Application/CoreComponents.h"
#include "Assets/RecordAsset.h"
#include "Bridge/EngioBridgePlatform.h"
#include "DebugPanel/DebugPanel.h"
#include "Display/Window.h"
#include "Environment/CommandLine.h"
#include "Facilities/Facilities.h"
#include "Host/HostedActivity.h"
#include "Host/RecordingVibrator.h"
#include "Input/Input.h"
#include "Input/InputScript.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Scene/ComponentTypes.h"
#include "Theme/KivoTheme.h"
#include "Tremorlux/TremorluxPlayer.h"

#include <algorithm>
#include <thread>

namespace {

HostSettings LoadSettings(const std::string& assetFolder) {
    Assets assets(assetFolder);
    return assets.Has("Settings/Host.json") ? *assets.Load<HostSettings>("Settings/Host.json") : HostSettings();
}

Json PayloadOf(const HostedActivity& activity) { return activity.Payload ? Json::Parse(activity.Payload) : Json(); }

// A host app says where it keeps the assets that it has fetched ahead. What the user says comes later, and so counts.
std::vector<std::string> WithAssetCache(const std::vector<std::string>& arguments, const std::filesystem::path& folder) {
    std::error_code failure;  // the module says so when it misses the folder
    std::filesystem::create_directories(folder, failure);
    std::vector<std::string> all{"-kivo.assetCacheDirectory", folder.string()};
    all.insert(all.end(), arguments.begin(), arguments.end());
    return all;
}

}  // namespace

DesktopHost::DesktopHost(HostOptions options, const HostedActivity& activity, const std::string& assetFolder)
    : _options(std::move(options)),
      _activity(&activity),
      _known{&activity},
      _payload(_options.Payload.IsAbsent() ? PayloadOf(activity) : _options.Payload),
      _backend(LoadSettings(assetFolder)),
      _engine(assetFolder) {
    const Folders folders = Folders::OfUser("engio");
    AddFacilities(_engine, MakeSurface(), {folders, _options.IsHeadless});
    _engine.Add<CommandLine>(WithAssetCache(_options.ModuleArguments, folders.Cache));
    _engine.Add<TremorluxPlayer>(&_engine.Add<RecordingVibrator>());
    _responder = MakeAlone<HostResponder>(_engine.Get<Clocks>(), activity.MakeResponder(_payload));
    _engine.Add<EngioBridgePlatform>(
        [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, _responder); });
    _backdrop = std::make_unique<HostBackdrop>(_engine.Get<Display>());
    if (!_options.InputFile.empty()) _input = std::make_unique<InputScript>(InputScript::FromFile(_options.InputFile));

    AddCoreComponents(_engine.Get<ComponentTypes>());
    activity.AddTo(_engine);
    _engine.Get<Scenes>().Load(BuildSceneList::Bootstrap).Forget();
}

DesktopHost::~DesktopHost() = default;

std::unique_ptr<Surface> DesktopHost::MakeSurface() {
    if (_options.IsHeadless) return std::make_unique<OffscreenSurface>(ScreenPixels.x, ScreenPixels.y);
    auto window = std::make_unique<Window>("Engio   F1 theme   F2 end   F3 start   F4 pause   F5 next   F12 debug",
                                           ScreenPixels.x, ScreenPixels.y);
    _window = window.get();
    return window;
}

int DesktopHost::Run() {
    while (!IsOver()) {
        if (!_responder->ActivityTime() && (_options.Seconds || !_window) && _engine.Get<Clocks>().Game() > LongestStartSeconds) {
            std::fputs("No activity was entered within a minute\n", stderr);
            return 1;
        }
        Step();
    }
    return 0;
}

// Without a window there is nobody to start another session.
bool DesktopHost::IsOver() const {
    if (_options.Seconds) return _responder->ActivityTime() >= _options.Seconds;
    return _window ? !_isWindowOpen : _responder->HasExited();
}

void DesktopHost::Step() {
    if (_window) _isWindowOpen = _window->Listen(_engine.Get<Input>());
    PlayInput();
    if (_isPaused) {
        _engine.Get<Input>().Step();  // for the key that ends the pause
        _responder->PassPause(FrameSeconds);
    } else {
        _window ? _engine.StepInRealTime() : _engine.Step(FrameSeconds);
    }
    ListenToKeys();
    PlayHost();
    TakePictures();
    WaitForNextFrame();
}

// What goes on outside takes its time, also for someone who doesn't watch.
void DesktopHost::WaitForNextFrame() {
    const auto now = std::chrono::steady_clock::now();
    _nextFrame = std::max(now, _nextFrame + std::chrono::microseconds(16'667));
    if (_window || _engine.Get<Loop>().HasOutsideWork())
        std::this_thread::sleep_until(_nextFrame);
    else
        _nextFrame = now;
}

void DesktopHost::PlayHost() {
    if (_responder->IsModuleReady() && !_hasStarted) {
        _hasStarted = true;
        _responder->Send(BridgeMessage::Traits{TraitsLayout::Light});
        StartActivity();
    }
    if (_responder->IsExitWanted()) EndActivity();
}

void DesktopHost::StartActivity() {
    _responder->Send(
        BridgeMessage::Lifecycle{LifecycleAction::StartActivity, std::string(_activity->Id), _payload, _backend.Learner()});
}

// It takes the place of the one on screen.
void DesktopHost::StartNextActivity() {
    const auto& all = HostedActivity::All();
    const auto present = std::ranges::find(all, _activity->Name, &HostedActivity::Name);
    _activity = present == all.end() || present + 1 == all.end() ? &all.front() : &*(present + 1);
    if (_known.insert(_activity).second) _activity->AddTo(_engine);
    _payload = PayloadOf(*_activity);
    _responder->SetActivity(_activity->MakeResponder(_payload));
    StartActivity();
}

void DesktopHost::EndActivity() {
    _responder->ForgetExit();
    _responder->Send(BridgeMessage::Lifecycle{LifecycleAction::EndActivity, {}, {}, {}});
}

void DesktopHost::PlayInput() {
    if (const auto time = _responder->ActivityTime(); time && _input)
        _input->Play(*time, _engine.Get<Display>().Size(), _engine.Get<Input>());
}

// What the host app has buttons for, or does by itself.
void DesktopHost::ListenToKeys() {
    const auto& input = _engine.Get<Input>();
    if (input.WentDown("f1"))
        _responder->Send(BridgeMessage::Traits{KivoTheme::IsDark() ? TraitsLayout::Light : TraitsLayout::Dark});
    if (input.WentDown("f2")) EndActivity();
    if (input.WentDown("f3")) StartActivity();
    if (input.WentDown("f4")) _engine.SetPaused(_isPaused = !_isPaused);
    if (input.WentDown("f5")) StartNextActivity();
    if (input.WentDown("f12")) _engine.Get<DebugPanel>().Show();
}

void DesktopHost::TakePictures() {
    for (const auto time = _responder->ActivityTime(); time && _nextPicture < _options.Pictures.size(); ++_nextPicture) {
        const auto& [at, file] = _options.Pictures[_nextPicture];
        if (*time < at) return;
        _engine.Get<Display>().SavePicture(file);
    }
}
