#include "EngioModule.h"

#include "Adapters/HostEndpoints.h"
#include "Adapters/HostMailbox.h"
#include "Adapters/HostSurface.h"
#include "Adapters/HostVibrator.h"
#include "Application/BuildSceneList.h"
#include "Bridge/EngioBridge.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Display/Display.h"
#include "Environment/CommandLine.h"
#include "Environment/HostPlatform.h"
#include "Facilities/Facilities.h"
#include "Features.h"
#include "Input/Input.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Logging/ConsoleLogOutput.h"
#include "Runtime/Engine.h"
#include "Tremorlux/TremorluxPlayer.h"

namespace {

std::string CheckedAssetFolder(const std::string& folder) {
    if (!Assets(folder).Has(std::string("Scenes/") + BuildSceneList::Bootstrap + ".json"))
        throw std::runtime_error("\"" + folder + "\" isn't the module's asset folder: it has no bootstrap scene");
    return std::filesystem::absolute(folder);  // the host may change the working directory
}

Folders FoldersOf(const EngioSettings& settings) {
    Folders folders = Folders::OfUser("engio");
    if (!settings.DataFolder.empty()) folders.Data = settings.DataFolder;
    if (!settings.CacheFolder.empty()) folders.Cache = settings.CacheFolder;
    return folders;
}

// Assets that were fetched ahead are sought in the cache folder, unless the host's own arguments, which come later, name another.
std::vector<std::string> ArgumentsOf(const EngioSettings& settings) {
    const auto cache = FoldersOf(settings).Cache;
    std::error_code failure;  // the module says so when it misses the folder
    create_directories(cache, failure);
    std::vector<std::string> arguments{"-kivo.assetCacheDirectory", cache};
    arguments.insert(arguments.end(), settings.Arguments.begin(), settings.Arguments.end());
    return arguments;
}

void ApplyToProcess(const EngioSettings& settings) {
    ConsoleLogOutput::LeastLevel = settings.IsConsoleVerbose ? LogLevel::Debug : LogLevel::Warning;
    if (!settings.BackendOrigin.empty()) KorvalinApiConfig::BaseUrl = settings.BackendOrigin;
}

}  // namespace

struct EngioModule::Parts {
    Parts(IEngioSurface& surface, IEngioHost& host, const EngioSettings& settings)
        : Runtime(CheckedAssetFolder(settings.AssetFolder)) {
        const CurrentLoop current(Runtime.Get<Loop>());
        ApplyToProcess(settings);
        AddFacilities(Runtime, std::make_unique<HostSurface>(surface), {FoldersOf(settings), settings.IsSilent});
        Runtime.Add<CommandLine>(ArgumentsOf(settings));
        Runtime.Add<HostPlatform>(settings.Platform == EngioPlatform::IPhone ? HostPlatform::IPhone : HostPlatform::Android);
        Runtime.Add<TremorluxPlayer>(settings.Vibrator ? &Runtime.Add<HostVibrator>(*settings.Vibrator) : nullptr);
        Runtime.Add<EngioBridgePlatform>([this, &host, isDebugMenuEnabled = settings.IsDebugMenuEnabled](EngioBridge& bridge) {
            Bridge = bridge;
            return MakeShared<HostEndpoints>(bridge, host, Mailbox, bridge.GetLoop(),
                                             EngioEnvironmentConfig{.IsDebugMenuEnabled = isDebugMenuEnabled});
        });
        AddFeatures(Runtime);
        Runtime.Get<Scenes>().Load(BuildSceneList::Bootstrap).Forget();
    }
    ~Parts() { Mailbox->Close(); }

    template <class Message>
    void Send(std::string json) {
        Mailbox->Post([this, json = std::move(json)] {
            if (const auto bridge = Bridge.Lock()) bridge->ProcessMessage<Message>(json);
        });
    }
    Input& GetInput() { return Runtime.Get<Input>(); }
    // The engine counts from the lower left corner.
    Vector2 ToEngine(float x, float y) { return {x, Runtime.Get<Display>().Size().y - y}; }

    const std::shared_ptr<HostMailbox> Mailbox = std::make_shared<HostMailbox>();
    Ref<EngioBridge> Bridge;
    bool IsPaused = false;
    Engine Runtime;
};

EngioModule::EngioModule(IEngioSurface& surface, IEngioHost& host, const EngioSettings& settings)
    : _parts(new Parts(surface, host, settings)) {}

EngioModule::~EngioModule() { delete _parts; }

void EngioModule::Step() {
    if (!_parts->IsPaused) _parts->Runtime.StepInRealTime();
}

void EngioModule::Step(double seconds) {
    if (!_parts->IsPaused) _parts->Runtime.Step(seconds);
}

void EngioModule::SetPaused(bool isPaused) {
    if (std::exchange(_parts->IsPaused, isPaused) != isPaused) _parts->Runtime.SetPaused(isPaused);
}

void EngioModule::SendLifecycle(std::string json) { _parts->Send<BridgeMessage::Lifecycle>(std::move(json)); }
void EngioModule::SendTraits(std::string json) { _parts->Send<BridgeMessage::Traits>(std::move(json)); }
void EngioModule::SendToActivity(std::string json) { _parts->Send<BridgeMessage::Generic>(std::move(json)); }

void EngioModule::TouchDown(int finger, float x, float y) { _parts->GetInput().FingerDown(finger, _parts->ToEngine(x, y)); }
void EngioModule::TouchMove(int finger, float x, float y) { _parts->GetInput().FingerMove(finger, _parts->ToEngine(x, y)); }
void EngioModule::TouchUp(int finger, float x, float y) { _parts->GetInput().FingerUp(finger, _parts->ToEngine(x, y)); }
void EngioModule::TouchCancel(int finger) { _parts->GetInput().FingerCancel(finger); }

void EngioModule::PressKey(std::string_view key) {
    _parts->GetInput().KeyDown(key);
    _parts->GetInput().KeyUp(key);
}
