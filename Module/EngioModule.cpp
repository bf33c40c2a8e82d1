/*
 * Builds the engine around the host's surface, callbacks and settings, and steps it whenever the
 * host asks. Messages, touches and keys are posted to the mailbox and run in the loop's input
 * phase, once the bridge's endpoints have been initialized. Pauses take a way of their own,
 * through HostPauses, because a paused module runs no frames that could deliver them.
 */
#include "EngioModule.h"

#include "Adapters/HostEndpoints.h"
#include "Adapters/HostMailbox.h"
#include "Adapters/HostPauses.h"
#include "Adapters/HostSurface.h"
#include "Adapters/HostVibrator.h"
#include "Application/BuildSceneList.h"
#include "Audio/AudioDevice.h"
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
    // Checked before the engine is built, so a wrong folder fails at once with a clear message.
    if (!Assets(folder).Has(std::string("Scenes/") + BuildSceneList::Bootstrap + ".json"))
        throw std::runtime_error("\"" + folder + "\" isn't the module's asset folder: it has no bootstrap scene");
    return std::filesystem::absolute(folder);  // the host may change the working directory
}

Folders FoldersOf(const EngioSettings& settings) {
    Folders folders = Folders::OfUser("engio");
    // The user's usual folders stand wherever the settings leave a path empty.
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

// These values belong to the whole process, so a module created later sets them anew for an
// earlier one too.
void ApplyToProcess(const EngioSettings& settings) {
    ConsoleLogOutput::LeastLevel = settings.IsConsoleVerbose ? LogLevel::Debug : LogLevel::Warning;
    KorvalinApiConfig::BaseUrl = settings.BackendOrigin.empty() ? KorvalinApiConfig::UsualBaseUrl : settings.BackendOrigin;
}

}  // namespace

struct EngioModule::Parts {
    Parts(IEngioSurface& surface, IEngioHost& host, const EngioSettings& settings)
        : Runtime(CheckedAssetFolder(settings.AssetFolder)) {
        // Holds until the constructor ends, so it covers the facilities, the features and the
        // start of the first scene.
        const CurrentLoop current(Runtime.Get<Loop>());
        ApplyToProcess(settings);
        AddFacilities(Runtime, std::make_unique<HostSurface>(surface), {FoldersOf(settings), settings.IsSilent});
        // Looked up once, so that SetPaused needn't search the engine from another thread.
        Frames = &Runtime.Get<Loop>();
        Sound = &Runtime.Get<AudioDevice>();
        Runtime.Add<CommandLine>(ArgumentsOf(settings));
        Runtime.Add<HostPlatform>(settings.Platform == EngioPlatform::IPhone ? HostPlatform::IPhone : HostPlatform::Android);
        Runtime.Add<TremorluxPlayer>(settings.Vibrator ? &Runtime.Add<HostVibrator>(*settings.Vibrator) : nullptr);
        // Runs when the platform is asked for its endpoints. Only then does Bridge point to
        // something, which Send relies on. Messages sent earlier wait in the mailbox, since its
        // delivery starts with the endpoints' Initialize.
        Runtime.Add<EngioBridgePlatform>([this, &host, isDebugMenuEnabled = settings.IsDebugMenuEnabled](EngioBridge& bridge) {
            Bridge = bridge;
            return MakeShared<HostEndpoints>(bridge, host, Mailbox, bridge.GetLoop(), Runtime.Get<Display>(),
                                             EngioEnvironmentConfig{.IsDebugMenuEnabled = isDebugMenuEnabled});
        });
        AddFeatures(Runtime);
        // Comes last, when all that the scene may use has been added. Nobody waits for the loading
        // here.
        Runtime.Get<Scenes>().Load(BuildSceneList::Bootstrap).Forget();
    }
    // The host may still hold the mailbox through a reply callback. Once it is closed, late posts
    // are dropped and can't reach the parts that are about to go.
    ~Parts() { Mailbox->Close(); }

    template <class Frame>
    void Step(const Frame& run) {
        FollowPauses();
        if (Pauses.IsPaused()) return;
        run();
        FollowPauses();
    }
    void SetPaused(bool isPaused) {
        // Applied at once only on the loop's own thread and between frames. Otherwise the change
        // waits for the next FollowPauses in Step.
        if (Pauses.Set(isPaused, *Sound) && Frames->IsOwnThread() && !Frames->IsStepping()) FollowPauses();
    }
    void FollowPauses() {
        const auto changes = Pauses.TakeChanges();
        // Every change is passed on with its own time, so a pause that began and ended between two
        // frames still counts with its true length.
        for (const auto& change : changes) Runtime.SetPaused(change.IsPaused, change.Since);
        // Only the latest state matters here: after a pause that is already over, the graphics
        // memory is kept.
        if (!changes.empty() && changes.back().IsPaused) Runtime.Get<Display>().FreeGraphicsMemory();
    }

    template <class Message>
    void Send(std::string json) {
        Mailbox->Post([this, json = std::move(json)] {
            // The bridge may be gone by the time of delivery, and then the message is dropped.
            if (const auto bridge = Bridge.Lock()) bridge->ProcessMessage<Message>(json);
        });
    }
    void Touch(void (Input::*what)(int, Vector2), int finger, float x, float y) {
        Mailbox->Post([this, what, finger, x, y] {
            // The height is read on delivery, on the module's side. With a height of 2400, a touch
            // 100 below the top becomes y = 2300.
            const float height = Runtime.Get<Display>().Size().y;
            (Runtime.Get<Input>().*what)(finger, {x, height - y});  // the engine counts from the lower left corner
        });
    }

    const std::shared_ptr<HostMailbox> Mailbox = std::make_shared<HostMailbox>();
    HostPauses Pauses;
    Loop* Frames = nullptr;  // these two are there for any thread
    AudioDevice* Sound = nullptr;
    Ref<EngioBridge> Bridge;
    // Declared last and so destroyed first, while the mailbox, the pauses and the bridge reference
    // are still there for whatever the engine does as it shuts down.
    Engine Runtime;
};

EngioModule::EngioModule(IEngioSurface& surface, IEngioHost& host, const EngioSettings& settings)
    : _parts(new Parts(surface, host, settings)) {}

EngioModule::~EngioModule() { delete _parts; }

void EngioModule::Step() {
    _parts->Step([this] { _parts->Runtime.StepInRealTime(); });
}

void EngioModule::Step(double seconds) {
    // Moves time on by the seconds given instead of by the clock.
    _parts->Step([&] { _parts->Runtime.Step(seconds); });
}

void EngioModule::SetPaused(bool isPaused) { _parts->SetPaused(isPaused); }

void EngioModule::SendLifecycle(std::string json) { _parts->Send<BridgeMessage::Lifecycle>(std::move(json)); }
void EngioModule::SendTraits(std::string json) { _parts->Send<BridgeMessage::Traits>(std::move(json)); }
void EngioModule::SendToActivity(std::string json) { _parts->Send<BridgeMessage::Generic>(std::move(json)); }

void EngioModule::TouchDown(int finger, float x, float y) { _parts->Touch(&Input::FingerDown, finger, x, y); }
void EngioModule::TouchMove(int finger, float x, float y) { _parts->Touch(&Input::FingerMove, finger, x, y); }
void EngioModule::TouchUp(int finger, float x, float y) { _parts->Touch(&Input::FingerUp, finger, x, y); }
void EngioModule::TouchCancel(int finger) {
    // Goes through the mailbox like the other touches, so it can't overtake a TouchDown posted
    // before it.
    _parts->Mailbox->Post([parts = _parts, finger] { parts->Runtime.Get<Input>().FingerCancel(finger); });
}

void EngioModule::PressKey(std::string_view key) {
    // The key is copied, since the text behind the view may be gone by the time of delivery.
    _parts->Mailbox->Post([parts = _parts, key = std::string(key)] {
        auto& input = parts->Runtime.Get<Input>();
        // Both happen in one delivery, so the key is never held from one frame to the next.
        input.KeyDown(key);
        input.KeyUp(key);
    });
}
