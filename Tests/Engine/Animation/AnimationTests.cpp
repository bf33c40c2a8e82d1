/*
 * Plays small clips and state graphs, written as JSON into a temporary folder, in steps of a tenth
 * of a second, and looks at what reaches a lamp. The lamp is the far end of both paths: tracks set
 * its brightness through the setter it hands out, and calls arrive as scene messages that it
 * writes down. The first tests drive a ClipPlayer directly; those of the derived fixture drive an
 * Animator that chooses its clips by parameters and triggers.
 */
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

// An empty function tells that there is no such property. The setter holds a bare pointer to the
// lamp, so it mustn't be called once the lamp is gone. A message without text is noted with its
// colon, as in "Hum:".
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

    // The running number gives the clips of one test files of their own, so a later one doesn't
    // overwrite an earlier one.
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
    // A key is time, value and the slopes before and after it. Slopes of 10 between 0 and 10 make
    // a straight line, so the brightness is ten times the time. The track without a path goes to
    // the player's own object, the other to its child.
    player.Play(Clip(R"({"length": 1, "calls": [{"time": 0.45, "method": "Ring", "text": "twice"}], "tracks": [
                    {"property": "brightness", "values": [[0, 0, 0, 10], [1, 10, 10, 0]]},
                    {"path": "Bulb", "property": "position.x", "values": [[0, 1], [1, 1]]}]})"),
                [&] { ++ended; });
    Step(4);
    EXPECT_NEAR(lamp.brightness, 4, 1e-4);
    EXPECT_THAT(lamp.heard, ElementsAre());
    // The call at 0.45 lies between the fourth step, at 0.4, and the fifth, at 0.5.
    Step(1);
    EXPECT_THAT(lamp.heard, ElementsAre("Ring:twice"));
    EXPECT_EQ(bulb.GetTransform().LocalPosition().x, 1);
    // Eleven steps make 1.1 seconds, so the end at 1 is passed whatever the rounding of the sums,
    // and the last value must be exact.
    Step(6);
    EXPECT_EQ(lamp.brightness, 10);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AnimationTests, StoppingKeepsThePoseAndJumpingShowsTheLast) {
    const auto clip = Clip(R"({"length": 1, "tracks": [{"property": "brightness", "values": [[0, 0, 0, 10], [1, 10, 10, 0]]}]})");
    ClipPlayer& player = object.Add<ClipPlayer>();
    // Neither Stop nor JumpToEnd counts as reaching the end, so the callback stays silent for
    // both.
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
    // The player is still busy with the end of the first clip when it is told to play the second.
    // What it tidies up afterwards mustn't touch the new clip.
    player.Play(flash, [&] { player.Play(glow); });
    Step(3);
    EXPECT_EQ(lamp.brightness, 2);
    EXPECT_TRUE(player.IsPlaying());
}

TEST_F(AnimationTests, ACrossFadeBlendsAndLeavesAPlayingClipAlone) {
    const auto dim = Clip(R"({"length": 9, "tracks": [{"property": "brightness", "values": [[0, 2]]}]})");
    const auto bright = Clip(R"({"length": 9, "tracks": [{"property": "brightness", "values": [[0, 10]]}]})");
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.Play(dim);
    // After 0.1 of 0.4 seconds a quarter of the way from 2 to 10 is done, which gives 4.
    player.CrossFade(bright, 0.4f);
    Step(1);
    EXPECT_NEAR(lamp.brightness, 4, 1e-4);
    // Fading to the clip that is already coming changes nothing: after 0.3 seconds the value is 2
    // + 8 × 3/4 = 8. A fade begun anew at 4 would only have come to 7.
    player.CrossFade(bright, 0.4f);
    Step(2);
    EXPECT_NEAR(lamp.brightness, 8, 1e-4);

    player.CrossFade(dim, 1);  // in the middle of the first fade, without a jump
    EXPECT_NEAR(lamp.brightness, 8, 1e-4);
    Step(11);
    EXPECT_EQ(lamp.brightness, 2);
}

// The types must be registered before the template is instantiated, as it names its components by
// type. Tests look at the lamp beside the animator, not at the one that the base fixture has on
// its own object.
struct AnimatorTests : AnimationTests {
    void SetUp() override {
        engine.Get<ComponentTypes>().Add<Animator>();
        engine.Get<ComponentTypes>().Add<Lamp>();
        // A transition without "from" can start in the other states too, "Lit" stands for the
        // states of that group, and one without "blend" switches at once.
        folder.Write("Graph.json", R"({"parameters": ["power"], "triggers": ["flash", "cut"],
            "states": [
                {"name": "Off", "clip": {"tracks": [{"property": "brightness", "values": [[0, 0]]}]}},
                {"name": "On", "group": "Lit", "clip": {"length": 0.25, "loops": true, "calls": [{"time": 0, "method": "Hum"}],
                                                        "tracks": [{"property": "brightness", "values": [[0, 4]]}]}},
                {"name": "Flash", "clip": {"length": 0.45, "calls": [{"time": 0.25, "method": "Pop"}]}}],
            "transitions": [
                {"to": "Off", "trigger": "cut", "blend": 0.5},
                {"from": ["Off"], "to": "On", "when": [{"parameter": "power", "above": 0.5}], "blend": 0.4},
                {"from": ["Lit"], "to": "Flash", "trigger": "flash"},
                {"from": ["Flash"], "to": "On", "atEnd": true}]})");
        folder.Write("Lamp.json", R"({"components": [{"type": "Lamp"}, {"type": "Animator", "graph": "Graph.json"}]})");
        SceneObject& post = engine.Get<Scenes>().Instantiate(*engine.Get<Assets>().Load<Template>("Lamp.json"));
        animator = post.Find<Animator>();
        shining = post.Find<Lamp>();
    }
    std::string_view State() const { return animator->CurrentState().Text(); }

    Animator* animator = nullptr;
    Lamp* shining = nullptr;
};

TEST_F(AnimatorTests, DuringATransitionTheCurrentStateIsStillItsSource) {
    Step(3);  // it has come to rest, and must wake again
    animator->SetFloat("power", 1);
    // The first step only starts the fade; the other two bring it to 0.2 of 0.4 seconds, halfway
    // from 0 to 4.
    Step(3);
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_EQ(State(), "Off");
    EXPECT_EQ(animator->NextState().Text(), "On");
    EXPECT_NEAR(shining->brightness, 2, 1e-4);
    Step(4);
    EXPECT_FALSE(animator->IsInTransition());
    EXPECT_EQ(State(), "On");
    // The clip of "On" has run for 0.6 seconds since the fade began, so its rounds of 0.25 started
    // at 0, 0.25 and 0.5.
    EXPECT_THAT(shining->heard, ElementsAre("Hum:", "Hum:", "Hum:")) << "once in each round of the loop";

    // The parameter is reset as well: with a power of 1 a new fade would already have lifted the
    // brightness to 1 by the second step.
    animator->Rebind();
    Step(2);
    EXPECT_EQ(State(), "Off");
    EXPECT_EQ(shining->brightness, 0);
}

TEST_F(AnimatorTests, ATriggerWaitsForATransitionThatTakesIt) {
    // No transition out of "Off" listens to this trigger, so it stays set until "On", a state of
    // the group "Lit", is reached. The transition that takes it clears it.
    animator->SetTrigger("flash");
    Step(3);
    EXPECT_EQ(State(), "Off");
    animator->Play("On");
    Step(1);
    EXPECT_EQ(State(), "Flash");
    EXPECT_FALSE(animator->GetBool("flash"));
    // Half a second outlasts the 0.45 of "Flash", passing its call at 0.25 and then the transition
    // at its end.
    Step(5);
    EXPECT_EQ(State(), "On");
    EXPECT_THAT(shining->heard, testing::Contains("Pop:"));
}

TEST_F(AnimatorTests, AClipThatIsFadingOutMakesNoMoreCalls) {
    animator->Play("Flash");
    animator->SetTrigger("cut");
    // The fade takes 0.5 seconds, so "Flash" passes its call at 0.25 while it is on its way out.
    Step(10);
    EXPECT_EQ(State(), "Off");
    EXPECT_THAT(shining->heard, ElementsAre());
}

TEST_F(AnimationTests, AGraphThatNamesWhatItLacksIsRefused) {
    // One wrong name in each place that refers to something: target, source, trigger and
    // parameter. The message has to quote it, so that the author of a graph can find it.
    for (const std::string transition :
         {R"({"to": "Nowhere"})", R"({"from": ["Nowhere"], "to": "A"})", R"({"to": "A", "trigger": "Nowhere"})",
          R"({"to": "A", "when": [{"parameter": "Nowhere"}]})"}) {
        folder.Write("Graph.json", R"({"states": [{"name": "A"}], "transitions": [)" + transition + "]}");
        EXPECT_THAT([&] { engine.Get<Assets>().Load<AnimatorGraph>("Graph.json"); },
                    testing::ThrowsMessage<AssetError>(testing::HasSubstr("\"Nowhere\"")));
    }
}

}  // namespace
