/*
 * Steps a scene with three virtual cameras on the x axis and reads from the mixer's own position
 * which view is shown. Changing a priority takes effect with the next step, when the mixer picks
 * its live camera and blends or cuts to it. The fixture notes both kinds of events in one list, so
 * tests can check their order and where the view was at that moment.
 */
#include "Cameras/CameraImpulseSource.h"
#include "Cameras/CameraMixer.h"
#include "Cameras/VirtualCameras.h"
#include "Runtime/Engine.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct CameraMixerTests : testing::Test {
    Engine App;
    VirtualCameras& Cameras = App.Add<VirtualCameras>(App.Get<Clocks>());
    CameraMixer& Mixer = App.Get<Scenes>().Create("Render").Add<CameraMixer>();
    // The positions 0, 10 and -20 lie unevenly, so the x of a view halfway between two cameras
    // tells which two they are.
    VirtualCamera &Wide = AddCamera("Wide", 0), &Near = AddCamera("Near", 10), &Far = AddCamera("Far", -20);
    std::vector<std::string> Heard;

    CameraMixerTests() {
        Wide.SetPriority(10);
        Cameras.BlendCreated.Subscribe(Mixer, [this](const CameraBlendCreated& blend) {
            Heard.push_back(fmt::format("blend {} {} {}", blend.From.Name(), blend.To.Name(), blend.Duration));
        });
        Cameras.Activated.Subscribe(Mixer, [this](const CameraActivated& activation) {
            Heard.push_back(fmt::format("{} {} at {}", activation.IsCut ? "cut" : "live", activation.Incoming.Name(), X()));
        });
        // Makes Wide live, so the list of events begins with the cut to it in each test.
        Step(1);
    }
    VirtualCamera& AddCamera(const std::string& name, float x) {
        auto& object = App.Get<Scenes>().Create(name);
        object.GetTransform().SetPosition({x, 0, 0});
        return object.Add<VirtualCamera>();
    }
    void Step(int eighths) {
        // An eighth is exact in binary, so times can be compared without a tolerance. The usual
        // blend of 0.75 seconds takes six steps.
        for (int i = 0; i < eighths; ++i) App.Step(0.125);
    }
    float X() const { return Mixer.GetTransform().Position().x; }
};

TEST_F(CameraMixerTests, CutsToItsFirstCameraAndBlendsToAHigherOne) {
    Near.SetPriority(11);
    EXPECT_FALSE(Mixer.IsBlending());
    Step(3);
    // Near is announced as live when its blend begins, with the view still at 0. Wide stays live
    // as well until the blend is over.
    EXPECT_THAT(Heard, ElementsAre("cut Wide at 0", "blend Wide Near 0.75", "live Near at 0"));
    EXPECT_NEAR(X(), 5, 1e-4);
    EXPECT_EQ(Mixer.TimeInBlend(), 0.375f);
    EXPECT_EQ(Mixer.LiveCamera(), Ref(Near));
    EXPECT_TRUE(Wide.IsLive() && Near.IsLive() && !Far.IsLive());
    Step(3);
    EXPECT_EQ(X(), 10);
    EXPECT_FALSE(Mixer.IsBlending() || Wide.IsLive());
}

TEST_F(CameraMixerTests, AnInterruptedBlendGoesOnFromWhereItWas) {
    Near.SetPriority(11);
    Step(3);
    Far.SetPriority(11);
    Step(3);
    // Halfway from 5, where the first blend was interrupted, to -20 is -7.5. Starting from Near's
    // own place would give -5.
    EXPECT_NEAR(X(), (5 - 20) / 2.0, 1e-4);
}

TEST_F(CameraMixerTests, TheClosestEntryOfTheTableCountsAndLengthZeroIsStillABlend) {
    Mixer.AddCustomBlend({"", "Near", 2});
    // Added second and yet preferred, as it names both cameras. Far to Near falls back to the
    // entry of 2 seconds, and Near to Far has none and takes 0.75.
    Mixer.AddCustomBlend({"Wide", "Near", 0});
    for (VirtualCamera* camera : {&Near, &Far, &Near}) {
        // One more than the live camera has, so the next one wins in each round: 11, 12, 13.
        camera->SetPriority(Mixer.LiveCamera().Lock()->Priority() + 1);
        Step(8);
    }
    EXPECT_THAT(Heard, ElementsAre("cut Wide at 0", "blend Wide Near 0", "live Near at 0", "blend Near Far 0.75",
                                   "live Far at 10", "blend Far Near 2", "live Near at -20"));
}

TEST_F(CameraMixerTests, AnInactiveCameraIsBlendedFromAndADestroyedOneIsCutFrom) {
    Near.SetPriority(5);
    Wide.Object().SetActive(false);
    // One second, enough to finish the blend of 0.75, so that Near alone is live when it is
    // destroyed.
    Step(8);
    Near.Object().Destroy();
    Step(2);
    EXPECT_THAT(Heard, ElementsAre("cut Wide at 0", "blend Wide Near 0.75", "live Near at 0", "cut Far at 10"));
    EXPECT_EQ(X(), -20);
}

TEST_F(CameraMixerTests, ADampedAimTrailsItsTargetUntilItIsDropped) {
    auto& target = App.Get<Scenes>().Create("Target");
    target.GetTransform().SetPosition({0, 0, 10});
    Wide.SetLookAt(target, 1);
    // Lets the aim settle straight ahead first, so that the turn below starts from 0.
    Step(1);
    target.GetTransform().SetPosition({10, 0, 10});
    Step(1);
    // The target is now 45 degrees to the side, but with damping an eighth of a second covers only
    // a small part of that.
    EXPECT_NEAR(ToEuler(Mixer.GetTransform().Rotation()).y, 6.7, 0.1);
    Wide.DropDamping();
    Step(1);
    EXPECT_NEAR(ToEuler(Mixer.GetTransform().Rotation()).y, 45, 0.01);
}

TEST_F(CameraMixerTests, AnImpulseShakesTheViewAndLeavesItWhereItWas) {
    Wide.Object().Add<CameraImpulseSource>().GenerateImpulse({1, 0, 0});
    // Much shorter steps than elsewhere, because the shake swings to the other side within a tenth
    // of a second.
    App.Step(0.03);
    EXPECT_GT(X(), 0.5);
    App.Step(0.07);
    EXPECT_LT(X(), -0.5);
    Step(3);
    // Exactly 0: the shake is laid over the camera's position and doesn't add up in it.
    EXPECT_EQ(X(), 0);
}

}  // namespace
