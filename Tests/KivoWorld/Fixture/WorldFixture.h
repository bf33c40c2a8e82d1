// The real world, launched by a host against a local backend, stepped by hand and drawn only for a picture.
//
//     TEST_F(GemTest, …) {
//         Launch();
//         const auto& acquired = Collect<GemsAcquiredSignal>();
//         Publish(GemBoxAcquiredSignal{"box"});
//         RunUntil([&] { return !acquired.empty(); });
//     }
//
// Every place is an empty yard, whose camera looks down at the origin, unless a test says otherwise before the launch.
#pragma once
#include "Foundation/SceneId.h"
#include "Host/KivoWorldMockResponder.h"
#include "Maths/Vector.h"
#include "Messaging/MessageChannel.h"
#include "Runtime/Engine.h"
#include "Server/LocalBackend.h"
#include "Support/KeptLog.h"
#include "Support/TemporaryFolder.h"

#include <source_location>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

class Element;
struct KivoWorldSettings;
struct SceneCompositionRegistry;

// Answers like the development host, and remembers what it was told.
struct WorldHost final : KivoWorldMockResponder {
    struct Tracked {
        std::string Name;
        Json Properties;
    };

    WorldHost() : KivoWorldMockResponder(7, "token") {}
    using KivoWorldMockResponder::Push;

    std::vector<Json> TrackedAs(std::string_view name) const;  // the properties of each
    std::vector<Json> SentAs(std::string_view type) const;     // the payload of each
    std::vector<std::string> AbortReasons() const;

    bool HasEntered = false, HasExited = false;
    int CompletedSessions = 0;
    std::vector<Tracked> Events;
    std::vector<Json> Messages;
    // Gives the reply to a message instead of the mock, unless it gives nothing.
    std::function<std::optional<std::string>(const Json& message)> Reply;
    bool IsSilent = false;  // replies to nothing

private:
    Task<bool> OnMessageInitialize() override { co_return true; }
    Task<> OnMessageOnEngioDidEnterActivity() override;
    Task<> OnMessageOnEngioDidExitActivity() override;
    Task<> OnMessageOnSessionCompleted(Json gradingModel, Json trackingData) override;
    Task<> OnTrack(std::string name, Json properties) override;
    Task<std::string> OnMessageSendMessageAsync(std::string messageJson) override;
};

class WorldFixture : public testing::Test {
protected:
    static constexpr Vector2 ScreenSize{400, 800};  // a pixel is a panel unit

    // The learner's prepared progress, from Assets/Backend/Progress. A "new" one gets the tutorial.
    explicit WorldFixture(std::string progress = "tutorial_skipped", bool isSilent = true);
    ~WorldFixture() override;

    // Before the launch.
    KivoWorldSettings& Settings() const { return *_settings; }
    void UseInterface();                                  // each yard carries the world's interface
    void UseRealScenes();                                 // slow: for what only the town can show
    void UseScene(SceneId place, std::string_view file);  // a scene file below Tests/KivoWorld, without ".json"
    void ChangePlayerState(std::function<void(Json& state)> change);
    bool SkipsWelcome = true;                     // with an interface, the conversation that opens a visit would take all touches
    std::function<void(Scope& world)> Overrides;  // its rows hide the world's own

    // Start only asks for the launch; Launch waits until the world has been entered, End until it has gone.
    void Start(Json payload = Json::Object{{"startupId", "launch"}});
    void Launch();
    void End();
    void WaitForQuestActions();  // Launch does so too, since the day's quests are acquired at once
    void GoTo(SceneId place);    // without a fade

    Scope& World() const { return *_world; }  // also the owner for a test's own subscriptions
    template <class T>
    T& Get() const {
        return World().Get<T>();
    }
    template <class Signal>
    void Publish(const Signal& signal) {
        Get<IPublisher<Signal>>().Publish(signal);
    }
    // Fills up with the signals from now on.
    template <class Signal>
    std::vector<Signal>& Collect() {
        const auto signals = std::make_shared<std::vector<Signal>>();
        _collected.push_back(signals);
        Get<ISubscriber<Signal>>().Subscribe(World(), [signals](const Signal& signal) { signals->push_back(signal); });
        return *signals;
    }

    // Frames of 1/60 s that take no real time.
    void Step(int frames = 1);
    void Run(double seconds) { Step(static_cast<int>(std::lround(seconds * 60))); }
    // Also leaves time for the backend and for other threads. Throws when nothing comes of it.
    void RunUntil(const std::function<bool()>& condition, std::source_location caller = std::source_location::current());
    // Its result; its failure is thrown.
    template <class T>
    T Await(const Task<T>& task, std::source_location caller = std::source_location::current()) {
        RunUntil([&] { return task.IsDone(); }, caller);
        return task.operator co_await().await_resume();
    }

    // An object in the present place, written as in a scene file.
    SceneObject& Spawn(std::string_view json);
    // The first active one of that name in any scene, and the first on the screen; null when there is none.
    SceneObject* FindObject(std::string_view name);
    std::shared_ptr<Element> FindElement(std::string_view name);

    // Real touches. Pixels count from the lower left corner.
    void Tap(Vector2 pixels);
    void Tap(const Element& element);
    void Drag(Vector2 from, Vector2 to);
    Vector2 OnScreen(Vector3 worldPoint);
    void SavePicture(const std::string& file);

    TemporaryFolder Files;
    LocalBackend Backend;
    KeptLog Log;
    std::shared_ptr<WorldHost> Host = MakeAlone<WorldHost>();
    Engine App;

private:
    void UseEverywhere(std::string_view file);
    void DropWelcome(Scope& world);

    std::shared_ptr<KivoWorldSettings> _settings;
    std::shared_ptr<SceneCompositionRegistry> _realScenes;
    Ref<Scope> _world;
    std::vector<std::shared_ptr<void>> _collected;
};
