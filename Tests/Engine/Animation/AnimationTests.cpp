#include "Animation/Animator.h"
#include "Animation/ClipPlayer.h"
#include "Animation/IAnimatable.h"
#include "Assets/RecordAsset.h"
#include "Runtime/Engine.h"
#include "Scene/ComponentTypes.h"
#include "Support/TemporaryFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Lamp : Component, IAnimatable {
    std::function<void(float)> SetterOf(std::string_view property) override {
        if (property != "brightness") return {};
        return [this](float value) { brightness = value; };
    }
    void OnSceneMessage(std::string_view method, const std::string& text) override {
        heard.push_back(std::string(method) + ":" + text);
    }
    float brightness = 0;
    std::vector<std::string> heard;
};

struct AnimationTests : testing::Test {
    TemporaryFolder folder;
    Engine engine{folder.Path};
    SceneObject& object = engine.Get<Scenes>().Create("Post");
    Lamp& lamp = object.Add<Lamp>();

    std::shared_ptr<const AnimationClip> Clip(const std::string& text) {
        const std::string path = "Clip" + std::to_string(++count) + ".json";
        folder.Write(path, text);
        return engine.Get<Assets>().Load<AnimationClip>(path);
    }
    void Step(int frames) {
        for (int i = 0; i < frames; ++i) engine.Step(0.1);
    }
    int count = 0;
};

TEST_F(AnimationTests, AClipMovesNamedValuesCallsAndEnds) {
    SceneObject& bulb = engine.Get<Scenes>().Create("Bulb", &object);
    ClipPlayer& player = object.Add<ClipPlayer>();
    int ended = 0;
    player.Play(Clip(R"({"length": 1, "calls": [{"time": 0.45, "method": "Ring", "text": "twice"}], "tracks": [
                    {"property": "brightness", "values": [[0, 0, 0, 10], [1, 10, 10, 0]]},
                    {"path": "Bulb", "property": "position.x", "values": [[0, 1], [1, 1]]}]})"),
                [&] { ++ended; });
    Step(4);
    EXPECT_NEAR(lamp.brightness, 4, 1e-4);
    EXPECT_THAT(lamp.heard, ElementsAre());
    Step(1);
    EXPECT_THAT(lamp.heard, ElementsAre("Ring:twice"));
    EXPECT_EQ(bulb.GetTransform().LocalPosition().x, 1);
    Step(6);
    EXPECT_EQ(lamp.brightness, 10);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AnimationTests, StoppingKeepsThePoseAndJumpingShowsTheLast) {
    const auto clip = Clip(R"({"length": 1, "tracks": [{"property": "brightness", "values": [[0, 0, 0, 10], [1, 10, 10, 0]]}]})");
    ClipPlayer& player = object.Add<ClipPlayer>();
    const auto neverCalled = [] { FAIL() << "the end didn't come by itself"; };
    player.Play(clip, neverCalled);
    Step(2);
    player.Stop();
    Step(2);
    EXPECT_NEAR(lamp.brightness, 2, 1e-4);

    player.Play(clip, neverCalled);
    player.JumpToEnd();
    Step(2);
    EXPECT_EQ(lamp.brightness, 10);
}

TEST_F(AnimationTests, TheCallbackMayPlayTheNextClip) {
    const auto flash = Clip(R"({"length": 0.1, "tracks": [{"property": "brightness", "values": [[0, 5]]}]})");
    const auto glow = Clip(R"({"length": 9, "tracks": [{"property": "brightness", "values": [[0, 2]]}]})");
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.Play(flash, [&] { player.Play(glow); });
    Step(3);
    EXPECT_EQ(lamp.brightness, 2);
    EXPECT_TRUE(player.IsPlaying());
}

TEST_F(AnimationTests, AnAnimatorFollowsItsParameter) {
    engine.Get<ComponentTypes>().Add<Animator>();
    Clip(R"({"length": 1, "loops": true, "tracks": [{"property": "brightness", "values": [[0, 3]]}]})");
    engine.Get<ComponentTypes>().Add<Lamp>();
    folder.Write("Lamp.json", R"({"components": [{"type": "Lamp"}, {"type": "Animator", "states": [
        {"name": "Off"}, {"name": "On", "value": 1, "clip": "Clip1.json"}]}]})");
    SceneObject& post = engine.Get<Scenes>().Instantiate(*engine.Get<Assets>().Load<Template>("Lamp.json"));
    Animator& animator = *post.Find<Animator>();
    const Lamp& shining = *post.Find<Lamp>();
    EXPECT_EQ(animator.CurrentState(), "Off");

    animator.SetInteger("State", 1);
    EXPECT_TRUE(animator.IsInTransition());
    Step(2);
    EXPECT_FALSE(animator.IsInTransition());
    EXPECT_EQ(animator.CurrentState(), "On");
    EXPECT_EQ(shining.brightness, 3);

    animator.Play("Off");
    EXPECT_FALSE(animator.IsInTransition());
    EXPECT_EQ(animator.CurrentState(), "Off");
}

TEST_F(AnimationTests, ATriggerPlaysItsStateOnceAndReturns) {
    engine.Get<ComponentTypes>().Add<Animator>();
    Clip(R"({"length": 0.5})");
    folder.Write("Bell.json", R"({"components": [{"type": "Animator", "states": [
        {"name": "Still"}, {"name": "Ringing", "trigger": "Interact", "clip": "Clip1.json"}]}]})");
    Animator& animator = *engine.Get<Scenes>().Instantiate(*engine.Get<Assets>().Load<Template>("Bell.json")).Find<Animator>();
    animator.SetTrigger("Interact");
    Step(4);
    EXPECT_EQ(animator.CurrentState(), "Ringing");
    Step(4);
    EXPECT_EQ(animator.CurrentState(), "Still");
}

}  // namespace
