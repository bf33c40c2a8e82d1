// A module that runs on a scripted host, with activities that only write down what happens to them.
#pragma once
#include "Application/CoreComponents.h"
#include "Application/EmbeddedApplicationLifetimeScope.h"
#include "Bridge/EngioBridgePlatform.h"
#include "Display/Surface.h"
#include "Facilities/Facilities.h"
#include "Lifecycle/AbstractActivity.h"
#include "Lifecycle/ActivityHandle.h"
#include "Lifecycle/ActivityLifecycleScope.h"
#include "MockHost/DefaultMockResponder.h"
#include "MockHost/MockEngioBridgePlatform.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Scene/SceneObject.h"
#include "Support/TemporaryFolder.h"
#include "Theme/KivoTheme.h"

// What the host hears and what activities do, in one list.
struct Story {
    // One list for the whole process, so the order between host and activities is kept.
    // SampleApplication empties it at the end of its boot.
    inline static std::vector<std::string> Events;
    static std::vector<std::string> Take() { return std::exchange(Events, {}); }
};

class SampleActivity final : public AbstractActivity {
public:
    // Lets the payload choose the outcome by its name, as in {"reentry": "FullReload"}. A missing
    // or unknown name leaves the decision to the base class.
    ActivityReentryEvaluationResult EvaluateReentry(const LifecyclePayload& payload) override {
        const auto outcome = EnumFromName<ActivityReentryEvaluationResult::Outcome>(payload.Value()["reentry"].Text());
        return outcome ? ActivityReentryEvaluationResult{*outcome, "as asked"} : AbstractActivity::EvaluateReentry(payload);
    }

    // These are static because a test has to set them before the activity exists. Each
    // SampleApplication resets them before it boots, so a test must set them after its module is
    // made.
    inline static std::string FailingStep;
    inline static double CreateSeconds = 0, ExitSeconds = 0;

private:
    // Writes the step down before it fails, so a failing step still appears in the story. The
    // scene's name tells one activity from another, since they share this class.
    void Tell(const std::string& step) const {
        Story::Events.push_back(Object().GetScene().Name() + " " + step);
        if (step == FailingStep) throw std::runtime_error(step + " failed");
    }
    Task<> CreateLifecycle(CancelToken token) override {
        Tell("create");
        // The step is told before the wait, so a creation that gets cancelled during the delay has
        // left its mark as well.
        co_await Delay(CreateSeconds, token);
    }
    Task<> EnterTransition(CancelToken) override {
        Tell("enter");
        co_return;
    }
    Task<> ExitTransition(CancelToken token) override {
        // A token that is already cancelled on arrival means that the activity has to leave before
        // its load was finished.
        Tell(token.IsCancelled() ? "exit early" : "exit");
        co_await Delay(ExitSeconds, token);
    }
    Task<> DeconstructScene(CancelToken) override {
        Tell("deconstruct");
        co_return;
    }
};

// Adds nothing to its base; it gives the scenes of the samples a component type they can name.
struct SampleScope final : ActivityLifecycleScope {};

// Plays the native side in both directions: it sends lifecycle messages to the module's receiver,
// and writes the calls it gets back into the story with the prefix "host: ".
class SampleHost final : public DefaultMockResponder {
public:
    void Start(std::string activity, Json payload = {}) {
        Send(LifecycleAction::StartActivity, std::move(activity), std::move(payload));
    }
    void End() { Send(LifecycleAction::EndActivity, "", {}); }
    // Doesn't wait for the outcome. What the message sets off shows up in the story as frames run,
    // so callers follow it with After or Run.
    void Send(LifecycleAction action, std::string activity, Json payload, std::optional<KivoIdentity> identity = {}) {
        Receiver->ReceiveMessage(BridgeMessage::Lifecycle{action, std::move(activity), std::move(payload), std::move(identity)})
            .Forget();
    }

private:
    Task<> Tell(std::string event) {
        Story::Events.push_back("host: " + event);
        co_return;
    }
    Task<> OnMessageOnEngioDidLoadActivity(Json properties) override {
        return Tell("did load " + properties["engio_activity_id"].Text());
    }
    Task<> OnMessageOnEngioWillEnterActivity() override { return Tell("will enter"); }
    Task<> OnMessageOnEngioDidEnterActivity() override { return Tell("did enter"); }
    Task<> OnMessageOnEngioDidRejectActivityStart() override { return Tell("rejected"); }
    Task<> OnMessageOnEngioWillExitActivity() override { return Tell("will exit"); }
    Task<> OnMessageOnEngioDidExitActivity() override { return Tell("did exit"); }
    // Notes the name of a tracked event and drops its properties, which keeps the expectations
    // free of measured figures.
    Task<> OnTrack(std::string name, Json) override { return Tell(name); }
};

// The module's own scenes, and the activities "Garden" and "Kitchen" and one whose scene is missing, "Attic".
struct SampleFiles : TemporaryFolder {
    SampleFiles() {
        for (const std::string scene : {"Bootstrap", "Blank", "EmbeddedApplicationController"})
            Copy("Assets/Scenes/" + scene + ".json", "Scenes/" + scene + ".json");
        // The index is what makes an activity known; a name that isn't in it, such as Cellar, is
        // refused before a scene is looked for. Kitchen's file goes without the ending "Activity",
        // so both ways of naming are covered.
        Write(
            "Activities/Index.json",
            R"({"activities": ["Activities/GardenActivity.json", "Activities/Kitchen.json", "Activities/AtticActivity.json"]})");
        Write("Activities/GardenActivity.json", R"({"activityScene": "Garden"})");
        Write("Activities/Kitchen.json", R"({"activityScene": "Kitchen"})");
        Write("Activities/AtticActivity.json", R"({"activityScene": "Attic"})");
        // Tests reach the scope as root 0 and the activity as root 1, so this order has to stay.
        for (const std::string name : {"Garden", "Kitchen"})
            Write("Scenes/" + name + ".json", R"({"objects": [{"name": "Scope", "components": [{"type": "SampleScope"}]},
                                                              {"name": "Activity", "components": [{"type": "SampleActivity"}]}]})");
    }
};

inline void AddSampleComponents(ComponentTypes& types) {
    types.Add<SampleActivity>();
    types.Add<SampleScope>();
}

// Boots like a native app.
struct SampleApplication {
    SampleApplication() {
        // The settings outlive a test, so they are put back before the boot can create an
        // activity.
        SampleActivity::FailingStep.clear();
        SampleActivity::CreateSeconds = SampleActivity::ExitSeconds = 0;
        AddFacilities(App, std::make_unique<OffscreenSurface>(100, 100), {{Files.Path + "/data", Files.Path + "/cache"}, true});
        // Has to be added before the boot scene is loaded, so that the bridge made there talks to
        // the scripted host. The component types below are needed by then too, since the scenes
        // refer to them by name.
        App.Add<EngioBridgePlatform>(
            [this](EngioBridge& bridge) { return MakeShared<MockEngioBridgePlatform>(bridge, bridge, Host); });
        AddCoreComponents(App.Get<ComponentTypes>());
        AddSampleComponents(App.Get<ComponentTypes>());
        App.Get<Scenes>().Load("Bootstrap").Forget();
        // Ten frames take the boot as far as the controller scene. What the host heard until then
        // is dropped, so tests begin with an empty story.
        Run(10);
        Story::Take();
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) App.Step();
    }
    // Twenty frames are enough for an activity without delays to be replaced; a test that sets
    // delays may have to ask for more.
    std::vector<std::string> After(int frames = 20) {
        Run(frames);
        return Story::Take();
    }
    // Searches the roots of the controller scene, so it works once the boot has loaded that scene,
    // and throws if none of them carries the scope.
    Scope& Services() {
        for (const SceneObject* root : App.Get<Scenes>().Find("EmbeddedApplicationController")->Roots())
            if (const auto* scope = root->Find<EmbeddedApplicationLifetimeScope>()) return *scope->Container();
        throw std::logic_error("the application has no scope");
    }
    std::vector<std::string> SceneNames() {
        std::vector<std::string> names;
        for (const auto& scene : App.Get<Scenes>().All()) names.push_back(scene->Name());
        return names;
    }

    // The engine opens this folder when it is made, so the files must be written first. In reverse
    // order, the engine then goes while its files and its host are still there.
    SampleFiles Files;
    std::shared_ptr<SampleHost> Host = MakeAlone<SampleHost>();
    Engine App{Files.Path};
};
