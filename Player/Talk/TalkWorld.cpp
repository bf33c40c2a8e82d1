#include "Talk/TalkWorld.h"

#include "Application/BuildSceneList.h"
#include "Application/CoreComponents.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Composition/KivoWorldActivityLifecycleScope.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Content/DailyContentLoader.h"
#include "Display/Surface.h"
#include "Elements/Documents.h"
#include "Environment/CommandLine.h"
#include "Environment/HostPlatform.h"
#include "Facilities/Facilities.h"
#include "Host/KivoWorldMockResponder.h"
#include "KivoWorldComponents.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Logging/ConsoleLogOutput.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Network/WorldActionQueue.h"
#include "Records/EnumNames.h"
#include "Scene/ComponentTypes.h"
#include "Tremorlux/TremorluxPlayer.h"
#include "UI/KivoWorldInterface.h"
#include "Widgets/VectaPlayer.h"
#include "World/DayBuilder.h"

#include <chrono>
#include <stdexcept>
#include <thread>

namespace {

constexpr std::int64_t TalkLearner = 1;
constexpr const char* TalkToken = "talk";

struct TalkHost final : KivoWorldMockResponder {
    TalkHost() : KivoWorldMockResponder(TalkLearner, TalkToken) {}

    Task<> OnMessageOnEngioDidEnterActivity() override {
        HasEntered = true;
        co_return;
    }
    Task<> OnTrack(std::string name, Json) override {
        HasAborted |= name == "kivoworld_error";
        co_return;
    }

    bool HasEntered = false, HasAborted = false;
};

void ServeDay(LocalBackend& backend, std::vector<std::string> folders) {
    const std::filesystem::path data = BackendSettings().Content;
    if (folders.empty()) folders.push_back(DayBuilder::FindDays(data).at(0));
    folders.insert(folders.begin(), DayBuilder::SharedFolder);
    DayBuilder(data, folders).ThrowProblems();
    backend.ServeFolders(std::move(folders));
}

}  // namespace

TalkWorld::TalkWorld(const std::vector<std::string>& folders) {
    ServeDay(_backend, folders);
    _backend.GetLearners().Add(TalkLearner, TalkToken);
    KorvalinApiConfig::BaseUrl = _backend.HttpOrigin();

    ConsoleLogOutput::LeastLevel = LogLevel::Exception;  // the terminal shows what went wrong in its own way
    const auto host = MakeAlone<TalkHost>();
    AddFacilities(_engine, std::make_unique<OffscreenSurface>(400, 800), {Folders::OfUser("engio-talk"), true});
    _engine.Add<CommandLine>(std::vector<std::string>{"-kivo.assetCacheDirectory", std::filesystem::temp_directory_path()});
    _engine.Add<HostPlatform>();
    _engine.Add<TremorluxPlayer>(nullptr, TremorluxPlayer::Ticking::ByHand);
    _engine.Add<EngioBridgePlatform>(
        [host](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, host); });
    _engine.Add<KivoWorldOverrides>([this](Scope& world) {
        _world = world;
        SceneCompositionRegistry blankScenes;
        for (const SceneId id : EnumValues<SceneId>())
            blankScenes.Entries.push_back({id, {.ActiveScene = BuildSceneList::Blank}});
        world.RegisterValue(std::move(blankScenes));
    });
    AddCoreComponents(_engine.Get<ComponentTypes>());
    AddKivoWorldComponents(_engine.Get<ComponentTypes>());
    AddKivoWorldArtboards(_engine.Get<VectaPlayer>());
    AddKivoWorldInterface(_engine.Get<Documents>(), _engine.Get<Assets>());
    _engine.Get<Scenes>().Load(BuildSceneList::Bootstrap).Forget();

    RunUntil([&] { return host->HasEntered || host->HasAborted; });
    if (!host->HasEntered) throw std::runtime_error("The world could not be entered");
    if (!Services().Get<IDailyContentLoader>().LoadedContent()) throw std::runtime_error("There is no day to talk about");
}

void TalkWorld::WaitForBackend() {
    RunUntil([this] { return Services().Get<WorldActionQueue>().IsIdle(); });
}

void TalkWorld::RunUntil(const std::function<bool()>& condition) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > deadline) throw std::runtime_error("The world doesn't answer");
        _engine.Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
