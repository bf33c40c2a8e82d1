/*
 * Runs the whole world inside a test, against a local backend and a mock host. The constructor
 * assembles the engine, gives each place a test yard and loads the bootstrap scene; a test may
 * then change scenes, settings or backend answers before it launches through a host message. From
 * there frames advance only by Step, and the waiting functions step until a condition holds.
 * WorldHost records what the world sends and raises flags on entry and exit, which Start and End
 * lower before they push their message.
 */
#include "KivoWorld/Fixture/WorldFixture.h"

#include "Application/BuildSceneList.h"
#include "Application/CoreComponents.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Camera/ICameraController.h"
#include "Composition/KivoWorldActivityLifecycleScope.h"
#include "Composition/Settings/KivoWorldSettings.h"
#include "Display/Camera.h"
#include "Elements/Documents.h"
#include "Environment/CommandLine.h"
#include "Environment/HostPlatform.h"
#include "Facilities/Facilities.h"
#include "Input/Input.h"
#include "KivoWorldComponents.h"
#include "Korvalin/KorvalinApiConfig.h"
#include "Logging/ConsoleLogOutput.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Network/WorldActionQueue.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Scene/ComponentTypes.h"
#include "Scenes/ISceneCompositionManager.h"
#include "Storage/Files.h"
#include "Tasks/WhenAll.h"
#include "Tremorlux/TremorluxPlayer.h"
#include "UI/KivoWorldInterface.h"
#include "Widgets/VectaPlayer.h"

#include <ctime>
#include <thread>

#include <fmt/format.h>

std::vector<Json> WorldHost::TrackedAs(std::string_view name) const {
    std::vector<Json> found;
    for (const auto& event : Events)
        if (event.Name == name) found.push_back(event.Properties);
    return found;
}

std::vector<Json> WorldHost::SentAs(std::string_view type) const {
    std::vector<Json> found;
    for (const auto& message : Messages)
        if (message["type"].Text() == type) found.push_back(message["payload"]);
    return found;
}

std::vector<std::string> WorldHost::AbortReasons() const {
    std::vector<std::string> reasons;
    for (const auto& abort : SentAs("EngioActivityMessage.Aborted")) reasons.push_back(abort["reason"].Text());
    return reasons;
}

Task<> WorldHost::OnMessageOnEngioDidEnterActivity() {
    HasEntered = true;
    co_return;
}

Task<> WorldHost::OnMessageOnEngioDidExitActivity() {
    HasExited = true;
    co_return;
}

Task<> WorldHost::OnMessageOnSessionCompleted(Json gradingModel, Json trackingData) {
    ++CompletedSessions;
    return KivoWorldMockResponder::OnMessageOnSessionCompleted(std::move(gradingModel), std::move(trackingData));
}

Task<> WorldHost::OnTrack(std::string name, Json properties) {
    Events.push_back({std::move(name), std::move(properties)});
    co_return;
}

// The message is recorded first, so it can be found in Messages even when it gets no answer.
// Silence goes before Reply, and Reply before the mock.
Task<std::string> WorldHost::OnMessageSendMessageAsync(std::string messageJson) {
    Messages.push_back(Json::Parse(messageJson));
    if (IsSilent) co_await UntilCancelled(Ended());
    // An unset Reply and one that returns nothing both fall through to the mock.
    if (const auto reply = Reply ? Reply(Messages.back()) : std::nullopt) co_return *reply;
    co_return co_await KivoWorldMockResponder::OnMessageSendMessageAsync(std::move(messageJson));
}

WorldFixture::WorldFixture(std::string progress, bool isSilent) : Backend({.From = std::move(progress)}) {
    ConsoleLogOutput::LeastLevel = LogLevel::Warning;
    KorvalinApiConfig::BaseUrl = Backend.HttpOrigin();
    // The same id and token that WorldHost hands to its base, so the backend knows the learner the
    // host presents.
    Backend.GetLearners().Add(7, "token");

    AddFacilities(App, std::make_unique<OffscreenSurface>(int(ScreenSize.x), int(ScreenSize.y)),
                  {{Files.Path + "/data", Files.Path + "/cache"}, isSilent});
    App.Add<CommandLine>(std::vector<std::string>{"-kivo.assetCacheDirectory", Files.Path});
    App.Add<HostPlatform>();
    App.Add<TremorluxPlayer>(nullptr, TremorluxPlayer::Ticking::ByHand);
    // The platform shares ownership of Host with the fixture, so the test reads the very object
    // that the bridge talks to.
    App.Add<EngioBridgePlatform>(
        [host = Host](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, host); });
    App.Add<KivoWorldOverrides>([this](Scope& world) {
        // World, Get, Publish and Collect all go through this reference, so they can't be used
        // before a launch has set it.
        _world = world;
        // SkipsWelcome and Overrides are read when a world is composed, not here in the
        // constructor, which is why a test can still set them before its launch. DropWelcome waits
        // for the built scope because it resolves a service from it.
        if (SkipsWelcome) world.OnBuilt([this](Scope& built) { DropWelcome(built); });
        if (Overrides) Overrides(world);
    });
    AddCoreComponents(App.Get<ComponentTypes>());
    AddKivoWorldComponents(App.Get<ComponentTypes>());
    AddKivoWorldArtboards(App.Get<VectaPlayer>());
    AddKivoWorldInterface(App.Get<Documents>(), App.Get<Assets>());

    // Assets are shared, so the world finds these as the test has left them.
    _settings = App.Get<Assets>().Load<KivoWorldSettings>("World/Settings/World.json");
    // Copies the registry itself, not the pointer to it. UseEverywhere empties the shared one, and
    // this copy keeps the list of places as well as the scenes that UseRealScenes puts back.
    _realScenes = std::make_shared<SceneCompositionRegistry>(*_settings->SceneCompositionRegistry);
    UseEverywhere("Fixture/Yard");

    App.Get<Scenes>().Load(BuildSceneList::Bootstrap).Forget();
    Step(10);
}

WorldFixture::~WorldFixture() = default;

void WorldFixture::DropWelcome(Scope& world) {
    auto& requests = world.Get<INpcDialogueRequestQueue>();
    requests.RequestQueued().Subscribe(world, [this, &requests] {
        // Requests are dropped only until the host reports entry, so a conversation that a test
        // asks for later still opens. Without an active "Dialogue" object the request stays
        // queued.
        if (!Host->HasEntered && FindObject("Dialogue")) requests.ClearPending();
    });
}

void WorldFixture::UseInterface() { UseEverywhere("Fixture/YardWithInterface"); }

void WorldFixture::UseRealScenes() { *_settings->SceneCompositionRegistry = *_realScenes; }

void WorldFixture::UseScene(SceneId place, std::string_view file) {
    // Adds an entry without removing an earlier one for the same place. "Fixture/Yard" becomes
    // "../../Tests/KivoWorld/Fixture/Yard".
    _settings->SceneCompositionRegistry->Entries.push_back(
        {place, {.ActiveScene = fmt::format("../../Tests/KivoWorld/{}", file)}});
}

void WorldFixture::UseEverywhere(std::string_view file) {
    _settings->SceneCompositionRegistry->Entries.clear();
    for (const auto& entry : _realScenes->Entries) UseScene(entry.Id, file);
}

void WorldFixture::ChangePlayerState(std::function<void(Json&)> change) {
    // What the change adds to the world score also counts in the answers to actions, or the first of them would undo it.
    const auto addedScore = std::make_shared<double>(0);
    // Both handlers outlive this call, so they share the number through a pointer. If the change
    // lifts a score of 100 to 150, 50 is kept, and an action whose patch says 110 is answered with
    // 160. The difference is set anew on each read of the state, not added up.
    Backend.Routes().Amend("GET", "/v1/kivoworld/users/{0}/state", [addedScore, change](Json state, const BackendCall&) {
        const double score = state["worldScore"].Number();
        change(state);
        *addedScore = state["worldScore"].Number() - score;
        return state;
    });
    Backend.Routes().Amend("PUT", "/v1/kivoworld/users/{0}/actions/{1}", [addedScore](Json answer, const BackendCall&) {
        // An answer whose patch has no world score goes through untouched, so none is invented for
        // it.
        if (Json patch = answer["statePatch"]; patch["worldScore"].HasValue())
            answer.Set("statePatch", patch.Set("worldScore", patch["worldScore"].Number() + *addedScore));
        return answer;
    });
}

void WorldFixture::Start(Json payload) {
    // Lowered before the message goes out; otherwise a second Launch would see the flag of the
    // first and return at once.
    Host->HasEntered = false;
    auto start = Host->KivoWorldStartActivityMessage();
    start.Payload = std::move(payload);
    Host->Push(std::move(start));
}

void WorldFixture::Launch() {
    Start();
    RunUntil([this] { return Host->HasEntered; });
    WaitForQuestActions();
}

void WorldFixture::WaitForQuestActions() {
    RunUntil([this] { return Get<WorldActionQueue>().IsIdle(); });
}

void WorldFixture::End() {
    Host->HasExited = false;
    Host->Push(WorldHost::KivoWorldEndActivityMessage());
    RunUntil([this] { return Host->HasExited; });
}

void WorldFixture::GoTo(SceneId place) {
    Await(Get<ISceneCompositionManager>().LoadAsync(place, {}, Uncancellable));
    Step(2);
}

void WorldFixture::Step(int frames) {
    for (int i = 0; i < frames; ++i) App.Step();
}

void WorldFixture::RunUntil(const std::function<bool()>& condition, std::source_location caller) {
    const auto end = std::clock() + 30 * CLOCKS_PER_SEC;  // the processor's time, so that a busy machine fails no test
    // The condition is tested before the first step, so one that already holds costs no frame.
    while (!condition()) {
        if (std::clock() > end)
            throw std::runtime_error(fmt::format("{}:{} waited in vain. Logged: {}", caller.file_name(), caller.line(),
                                                 fmt::join(Log.TakeErrors(), "; ")));
        App.Step();
        // Frames take no real time, so the pause is what lets the backend and other threads get
        // on. Sleeping uses hardly any processor time, so the wait can last well beyond 30 seconds
        // by the clock on the wall.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

SceneObject& WorldFixture::Spawn(std::string_view json) { return App.Get<Scenes>().Instantiate({"a test", Json::Parse(json)}); }

SceneObject* WorldFixture::FindObject(std::string_view name) {
    SceneObject* found = nullptr;
    for (const auto& scene : App.Get<Scenes>().All())
        for (SceneObject* root : scene->Roots())
            root->Each([&](SceneObject& object) {
                // The walk goes on after a match, so the check on found is what keeps the first
                // one.
                if (!found && object.IsActive() && object.Name == name) found = &object;
            });
    return found;
}

std::shared_ptr<Element> WorldFixture::FindElement(std::string_view name) {
    return App.Get<Documents>().Screen().Top().Find(name);
}

void WorldFixture::Tap(Vector2 pixels) {
    App.Get<Input>().FingerDown(0, pixels);
    // A frame passes between down and up, so the world sees the finger held before it is lifted.
    Step();
    App.Get<Input>().FingerUp(0, pixels);
    Step();
}

void WorldFixture::Tap(const Element& element) {
    const Vector2 centre = element.WorldBounds().Centre();
    // Element bounds count from the top and touches from the bottom, so y is turned over: on the
    // 800 high screen a centre at (100, 50) is tapped at (100, 750).
    Tap({centre.x, ScreenSize.y - centre.y});
}

void WorldFixture::Drag(Vector2 from, Vector2 to) {
    constexpr int moves = 6;
    App.Get<Input>().FingerDown(0, from);
    Step();
    for (int i = 1; i <= moves; ++i) {
        // Each move has its own frame, and the last lands exactly on the target: from x 0 to 60
        // the finger passes 10, 20, 30, 40, 50 and 60. With the press and the release a drag takes
        // eight frames.
        App.Get<Input>().FingerMove(0, glm::mix(from, to, float(i) / moves));
        Step();
    }
    App.Get<Input>().FingerUp(0, to);
    Step();
}

Vector2 WorldFixture::OnScreen(Vector3 worldPoint) { return Get<ICameraController>().RenderCamera()->WorldToScreen(worldPoint); }

void WorldFixture::SavePicture(const std::string& file) { App.Get<Display>().SavePicture(file); }
