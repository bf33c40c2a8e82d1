// A scene of the world without scenery: the real input, camera and interaction services, and recorders for what they call.
#pragma once
#include "Animation/Animator.h"
#include "Audio/ISfxManager.h"
#include "Camera/CameraController.h"
#include "Camera/CameraOccluderFader.h"
#include "Camera/WorldCameraComponents.h"
#include "Cameras/CameraComponents.h"
#include "Cameras/VirtualCamera.h"
#include "Cameras/VirtualCameras.h"
#include "Canvas/EventSystem.h"
#include "Composition/Signals/WorldSignals.h"
#include "Display/Camera.h"
#include "Display/DisplayComponents.h"
#include "Input/Input.h"
#include "Input/InputHandler.h"
#include "Interaction/InteractionComponents.h"
#include "Interaction/InteractionManager.h"
#include "KivoWorld/Support/SilentTracking.h"
#include "Navigation/NavigationComponents.h"
#include "Physics/Physics.h"
#include "Physics/PhysicsComponents.h"
#include "Props/IPropLabelManager.h"
#include "Props/PropComponents.h"
#include "Records/EnumNames.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Tweens/Tweens.h"
#include "UI/Guidance/IUiVisibilityCoordinator.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

// Compares the straight-line distance, not each axis, and includes the limit itself. With a
// tolerance of 0.1, a point that is off by 0.08 in both x and z fails, as its distance is about
// 0.113.
MATCHER_P2(IsNear, expected, tolerance, "") {
    *result_listener << fmt::format("({}, {}, {})", arg.x, arg.y, arg.z);
    return Distance(arg, expected) <= tolerance;
}

// The order of the members matters. Display and Input are added while the fixture is constructed,
// so App must come before them, and World, which is built on App's scope, after it. Destruction
// runs backwards: World goes first, then App, and Heard outlives both, since the world's services
// refer to it.
struct StageFixture : testing::Test {
    // Writes the calls of four interfaces into one list, so a test can also check their order
    // across services, such as a sound before a label.
    struct Recorder final : SilentTracking, IUiVisibilityCoordinator, IPropLabelManager, ISfxManager {
        void TrackWorldDrag(CameraState state, bool acted, int ms) override { Say("drag {} {} {}", EnumName(state), acted, ms); }
        void TrackWorldTap(CameraState state, bool acted) override { Say("tap {} {}", EnumName(state), acted); }
        void TrackCharacterTap(NpcKey key, CameraState state) override { Say("character {} {}", EnumName(key), EnumName(state)); }
        void TrackPropBoop(Text key, CameraState) override { Say("prop {}", key); }
        void Show(const std::string& line, SceneObject& anchor, const Vector3& offset) override {
            Say("label {} {} {}", line, anchor.Name, offset.y);
        }
        void Play(const Asset<SfxAsset>&, float) override { Say("sound"); }
        // There is no clip to give. This is an ordinary function and not a coroutine, so Cancelled
        // is thrown by the call itself, before there is a task to await.
        Task<std::shared_ptr<AudioClip>> LoadAsync(Asset<SfxAsset>, CancelToken) override { throw Cancelled(); }
        // One flag stands for all elements: hiding any of them makes every query answer false.
        bool IsVisible(UiElement, bool) const override { return IsWorldShown; }
        void SetVisible(UiElement, bool visible) override { IsWorldShown = visible; }

        template <class... Values>
        void Say(fmt::format_string<Values...> format, Values&&... values) {
            Lines.push_back(fmt::format(format, std::forward<Values>(values)...));
        }
        // Empties the list, so that the next check sees just what was said since this one.
        std::vector<std::string> Take() { return std::exchange(Lines, {}); }

        std::vector<std::string> Lines;
        bool IsWorldShown = true;
    };
    // Half of the 200 by 400 surface that Screen is made with; change both together.
    static inline const Vector2 Middle{100, 200};

    Recorder Heard;
    Engine App;
    Display& Screen = App.Add<Display>(std::make_unique<OffscreenSurface>(200, 400), App.Get<Loop>());
    Input& Hand = App.Add<Input>(App.Get<Loop>());
    OwnedScope World = Scope::New(&App.GetScope());
    ICameraController* Controller = nullptr;
    SceneObject *Eye = nullptr, *Overview = nullptr;

    // For the further services of a test.
    virtual void Configure(Scope&) {}

    // The overview looks down at the origin, 45° steep, from (0, 30, -30).
    void SetUp() override {
        App.Add<Physics>(App.Get<Loop>());
        App.Add<VirtualCameras>(App.Get<Clocks>());
        // Component types have to be known before Make instantiates templates that name them, such
        // as the two cameras below.
        for (const auto add : {AddDisplayComponents, AddCameraComponents, AddPhysicsComponents, AddWorldCameraComponents,
                               AddInteractionComponents, AddNavigationComponents, AddPropComponents})
            add(App.Get<ComponentTypes>());
        App.Get<ComponentTypes>().Add<Animator>();

        AddWorldSignals(*World);
        World->RegisterInstance(Heard)
            .As<IKivoWorldTrackingCoordinator, IUiVisibilityCoordinator, IPropLabelManager, ISfxManager>();
        World->Register<CameraController>().As<ICameraController>();
        World->Register<CameraOccluderFader>().As<ICameraOccluderFader>().EntryPoint();
        World->Register<InputHandler>().EntryPoint();
        World->Register<InteractionManager>().EntryPoint();
        // A test's own services must be registered by now, as Build comes next.
        Configure(*World);
        World->Build();

        Eye = &Make(
            R"({"name": "Eye", "components": [{"type": "Camera"}, {"type": "CameraMixer"}, {"type": "CameraSplitBlend"}]})");
        Overview = &Make(R"({"name": "Overview", "position": [0, 30, -30], "rotation": [45, 0, 0], "components": [
            {"type": "VirtualCamera", "priority": 10},
            {"type": "CameraPanBehaviour", "oculorCamera": ".", "boundsMin": [-20, -20], "boundsMax": [20, 20]}]})");
        Controller = &World->Get<ICameraController>();
        Controller->SetDefaultCamera(*Overview->Find<VirtualCamera>());
        Controller->SetRenderCamera(Eye->Find<Camera>());
        Run(0.05);
    }

    static Asset<Template> TemplateOf(const std::string& json) {
        return std::make_shared<Template>("Test.json", Json::Parse(json));
    }
    SceneObject& Make(const std::string& json) {
        // The object is held back until it has been injected, so that components which start
        // working on activation already have their services.
        auto& object = App.Get<Scenes>().Instantiate(*TemplateOf(json), nullptr, Activation::HeldBack);
        object.Inject(*World);
        object.SetActive(true);
        return object;
    }
    template <class Signal>
    void Publish(const Signal& signal) {
        World->Get<IPublisher<Signal>>().Publish(signal);
    }
    template <class Signal>
    void On(std::function<void(const Signal&)> handler) {
        World->Get<ISubscriber<Signal>>().Subscribe(*World, std::move(handler));
    }
    void Run(double seconds) {
        // Rounds to whole frames of 10 ms instead of cutting off: 0.29 * 100 is slightly below 29
        // in binary, and a plain cast would lose a frame. Less than 5 ms runs no frame at all.
        for (long frames = std::lround(seconds * 100); frames > 0; --frames) App.Step(0.01);
    }

    Vector2 OnScreen(const Vector3& point) const { return Eye->Find<Camera>()->WorldToScreen(point); }
    // Touches and lets go without a frame in between, so the camera can't move under the finger.
    // The two frames afterwards let the services handle the tap. The point should be in view,
    // because it is projected through the current camera.
    void Tap(const Vector3& point) {
        Hand.FingerDown(0, OnScreen(point));
        Hand.FingerUp(0, OnScreen(point));
        Run(0.02);
    }
    Vector3 EyePosition() const { return Eye->GetTransform().Position(); }
    // The point of the ground in the middle of the screen.
    Vector3 Aim() const {
        // From the overview the ray drops 30 while going 30 forward, so it meets the ground at the
        // origin after about 42.4 units. A ray that misses the ground gives its own start instead.
        const Ray ray = Eye->Find<Camera>()->ScreenToRay(Middle);
        return ray.At(ray.DistanceToLevel(0).value_or(0));
    }
};
