// Whatever is called in whatever order, and whatever fails on the way, things end as the last call says.
#include "AnimSequencer/Chains/FlowChain.h"
#include "AnimSequencer/Controls/FlowButton.h"
#include "AnimSequencer/Controls/FlowMultiToggle.h"
#include "AnimSequencer/Controls/FlowToggle.h"
#include "AnimSequencer/Controls/FlowTransition.h"
#include "Packages/AnimSequencer/SequencerFixture.h"
#include "Support/ExpectedFailures.h"

#include <random>

#include <fmt/format.h>

using testing::Each;

namespace {

// A round's number is its seed, and Panels also picks its kind of transition by it, so fewer than
// five would leave a kind out.
constexpr int Rounds = 8;  // of each; a thousand have been tried

// Gives the tests below their dice and their mishaps. A round goes through Begin, a new scene,
// DoSome over the test's own actions, time to settle, and checks of the end state. Did tells the
// story of the round in letters and frame counts, which SCOPED_TRACE prints with a failure.
struct AnyOrderTest : SequencerFixture {
    // Does some of the actions, each followed by a while, and notes their letters.
    using Actions = std::vector<std::pair<char, std::function<void()>>>;
    // Seven draws, so an action may come several times or not at all. The product of two draws is
    // 0 in about 37 of 100 cases, which puts many calls right behind each other with no frame
    // between, and it is at most 2 * 19 = 38 frames.
    void DoSome(const Actions& actions) {
        for (int i = 0; i < 7; ++i) {
            const auto& [letter, act] = actions[Below(int(actions.size()))];
            Did += letter;
            act();
            const int frames = Below(3) * Below(20);
            Did += std::to_string(frames) + " ";
            Run(frames * 0.01);
        }
    }
    // Gives 0 to count - 1 and needs a count above 0. A plain remainder of mt19937 comes out alike
    // with each standard library, which std::uniform_int_distribution doesn't promise.
    int Below(int count) { return int(Dice() % unsigned(count)); }
    void Begin(int round) {
        Dice.seed(round);
        Did = fmt::format("round {}: ", round);
        Throws = false;
        Lost.clear();
    }
    // Now and then its listeners throw.
    void Disturb(AuthoredEvent& event) {
        // Throws is looked up when the event is raised, so a listener subscribed once can turn bad
        // and good again between actions.
        event.Subscribe(Root, [this] {
            if (Throws) throw std::runtime_error("a listener");
        });
    }
    // A switch: after an odd number of these the listeners go on throwing while things settle, and
    // unless the test resets Throws, its checks must hold all the same.
    std::pair<char, std::function<void()>> Failing() {
        return {'!', [this] { Throws = !Throws; }};
    }
    // Once in a while, one of the objects that it needs is destroyed.
    std::pair<char, std::function<void()>> Losing(const std::string& path) {
        // Two draws in three do nothing. The first that does writes the path into Lost and
        // destroys the object; later ones find Lost filled and leave, so At isn't asked here for
        // an object that is gone.
        return {'d', [this, path] {
                    if (Below(3) > 0 || !std::exchange(Lost, path).empty()) return;
                    At(path).Destroy();
                }};
    }
    bool Has(const std::string& path) const { return path != Lost; }
    void SetActive(const std::string& path, bool isActive) const {
        if (Has(path)) At(path).SetActive(isActive);
    }
    void End() {
        Top->Destroy();
        Run(0.01);
        Failures.Take();
    }
    // A child that plays a number of its parent's parent, or of its parent.
    static std::string Fader(const std::string& name, float seconds, int from, int to, const std::string& target,
                             const std::string& more = "") {
        // Doubled braces come out as single ones. The extra text follows the first component, so
        // it has to begin with a comma and hold whole components.
        return fmt::format(
            R"({{"name": "{}", "components": [{{"type": "FlowMotion", "settings": {{"activation": "Never"}}, "steps": [{{"target": "{}", "duration": {},
            "actions": [{{"type": "Alpha", "from": {}, "to": {}}}]}}]}}{}]}})",
            name, target, seconds, from, to, more);
    }

    std::mt19937 Dice;
    std::string Did, Lost;
    bool Throws = false;
    ExpectedFailures Failures;
};

TEST_F(AnyOrderTest, Panels) {
    // A fades and B goes from the end value to itself, so B only takes time. The step text is left
    // open at skipType, for each of the two to finish in its own way.
    const auto chain = [](const std::string& name, float seconds, int from, int to) {
        const std::string step =
            R"(, {"type": "MotionChainStep", "animSequencer": ".", "skipMode": "SkipOnAnyInput", "skipType":)";
        return fmt::format(
            R"({{"name": "{}", "components": [{{"type": "FlowChain", "steps": ["A", "B"]}}], "children": [{}, {}]}})", name,
            Fader("A", seconds, from, to, "../..", step + R"("FastForward", "continueMode": "ContinueAfterTime",
                                                                                  "continueDelay": 0.1})"),
            Fader("B", seconds / 2, to, to, "../..", step + R"("Immediate"})"));
    };
    const char* kinds[] = {R"("None")", R"("Fade")", R"("FlowMotion", "transitionIn": "In", "transitionOut": "Out")",
                           R"("FlowMotionYoyo", "transition": "In")",
                           R"("FlowChain", "chainIn": "ChainIn", "chainOut": "ChainOut")"};
    for (int round = 0; round < Rounds; ++round) {
        Begin(round);
        const std::string kind = kinds[round % 5];
        Make(R"({"children": [{"name": "Panel", "active": )" + std::string(Below(2) ? "true" : "false") +
             R"(, "components": [{"type": "CanvasGroup"}, {"type": "FlowTransition", "transitionType": )" + kind +
             R"(}], "children": [)" + Fader("In", 0.2f, 0, 1, "..") + "," + Fader("Out", 0.3f, 1, 0, "..") + "," +
             chain("ChainIn", 0.2f, 0, 1) + "," + chain("ChainOut", 0.3f, 1, 0) + "]}]}");
        auto& panel = The<FlowTransition>("Panel");
        Disturb(panel.TransitionInComplete);
        Disturb(panel.TransitionOutComplete);
        // The actions c and r switch the parent and x the panel's own object, past the transition.
        // The lost child matters only to kinds that use it: round 3 is a yoyo and can lose In,
        // round 4 uses chains and can lose ChainOut.
        DoSome({{'S', [&] { panel.SetActive(true); }},
                {'H', [&] { panel.SetActive(false); }},
                {'i', [&] { panel.TransitionIn(); }},
                {'o', [&] { panel.TransitionOut(); }},
                {'c', [&] { Top->SetActive(false); }},
                {'r', [&] { Top->SetActive(true); }},
                {'x', [&] { At("Panel").SetActive(false); }},
                {'t', [&] { Tap(); }},
                Losing("Panel/" + std::string(round % 2 ? "In" : "ChainOut")),
                Failing()});
        Top->SetActive(true);
        const bool isShown = Below(2);
        panel.SetActive(isShown);
        Run(2);
        SCOPED_TRACE(kind + Did + (isShown ? "shown" : "hidden"));
        EXPECT_EQ(At("Panel").IsActive(), isShown);
        EXPECT_FALSE(panel.IsTransitionActive());
        if (isShown) {
            // Without its animation a panel can't be held to full alpha, but it has to be shown
            // and usable all the same.
            if (Lost.empty()) EXPECT_EQ(The<CanvasGroup>("Panel").Alpha(), 1);
            EXPECT_TRUE(The<CanvasGroup>("Panel").IsInteractable());
        }
        End();
    }
}

TEST_F(AnyOrderTest, Chains) {
    const std::string names[] = {"Wait", "Many", "Group", "A", "B", "C", "D"};
    for (int round = 0; round < Rounds; ++round) {
        Begin(round);
        const auto motion = [&](const std::string& name) {
            return Mover(name, 0.3f, "",
                         R"({"type": "MotionChainStep", "animSequencer": ".", "skipMode": "SkipOnEvent", "skipType": ")" +
                             std::string(Below(2) ? "Immediate" : "FastForward") + "\"}");
        };
        const auto step = [](const std::string& name, const std::string& fields) {
            return R"({"name": ")" + name + R"(", "components": [{"skipMode": "SkipOnEvent", )" + fields + "}]},";
        };
        const std::string many = Below(2) ? "ParallelChainStep" : "GroupChainStep";
        // The chain waits, then runs Many, which holds A and Group, which in turn holds B and C,
        // and it ends with D.
        Make(R"({"components": [{"type": "FlowChain", "steps": ["Wait", "Many", "D"]}], "children": [)" +
             step("Wait", R"("type": "WaitChainStep", "waitDuration": 0.2)") +
             step("Many", R"("type": ")" + many + R"(", "steps": ["../A", "../Group"])") +
             step("Group", R"("type": "GroupChainStep", "steps": ["../B", "../C"])") + motion("A") + "," + motion("B") + "," +
             motion("C") + "," + motion("D") + "]}");
        auto& chain = The<FlowChain>();
        const auto playThrough = [&] {
            chain.Play();
            int frames = 0;
            // The 500 frames are a bound for a chain that hangs; such a count then fails the
            // comparison with the first run.
            for (; chain.IsPlaying() && frames < 500; ++frames) Run(0.01);
            return frames;
        };
        const auto poses = [&] { return std::vector{X("A"), X("B"), X("C"), X("D")}; };
        // Measured before the listeners that may throw are added, so this is the undisturbed
        // length.
        const int frames = playThrough();
        Disturb(chain.OnFinish);
        for (const auto& name : names) {
            Disturb(The<BaseChainStep>(name).OnStart);
            Disturb(The<BaseChainStep>(name).OnFinish);
        }
        DoSome({{'P', [&] { chain.Play(); }},
                {'S', [&] { chain.Stop(); }},
                {'R', [&] { chain.Reset(); }},
                {'k',
                 [&] {
                     if (const auto& name = names[Below(7)]; Has(name)) The<BaseChainStep>(name).SkipEvent();
                 }},
                {'I', [&] { chain.ForceSkipImmediate(); }},
                {'F', [&] { chain.ForceSkipFastForward(3); }},
                {'x', [&] { Top->SetActive(false); }},
                {'v', [&] { Top->SetActive(true); }},
                {'h', [&] { SetActive(names[Below(7)], Below(2)); }},
                Losing(names[Below(7)]),
                Failing()});
        SCOPED_TRACE(many + Did);
        for (const auto& name : names) SetActive(name, true);
        // Either way of ending must be enough for a fresh play, whatever the actions left behind.
        Below(2) ? chain.Reset() : chain.Stop();
        EXPECT_FALSE(chain.IsPlaying());
        const int framesNow = playThrough();
        if (!Lost.empty()) {
            // With an object gone the chain must still come to its end, and no later than the
            // whole one did. The poses aren't read, since one of the movers may be missing.
            EXPECT_LE(framesNow, frames);
            End();
            continue;
        }
        EXPECT_NEAR(framesNow, frames, 1);
        EXPECT_THAT(poses(), Each(100));
        chain.Play();
        // One skip has to bring even the steps that haven't begun to their end pose. The reset
        // then takes them back to 0, and half a second later nothing may have started moving.
        chain.ForceSkipImmediate();
        Run(0.05);
        EXPECT_FALSE(chain.IsPlaying());
        EXPECT_THAT(poses(), Each(100));
        chain.Reset();
        Run(0.5);
        EXPECT_THAT(poses(), Each(0));
        End();
    }
}

TEST_F(AnyOrderTest, Toggles) {
    for (int round = 0; round < Rounds; ++round) {
        Begin(round);
        // S is listed for on and for disabled, and M for both states of the multi-toggle, so each
        // must stay active while either of its reasons holds, whichever changed last.
        Make(R"({"components": [{"type": "Image"}, {"type": "FlowToggle", "states": {"selected": "Knob", "disabled": "Dim"},
            "activeWhileOn": ["Y", "S"], "activeWhileOff": ["N"], "activeWhileDisabled": ["D", "S"], "activeWhileEnabled": ["E"]},
            {"type": "FlowMultiToggle", "states": [{"name": "one", "sequencer": "First", "activeWhileOn": ["M"]},
            {"name": "two", "sequencer": "Second", "skipBackwardsAnim": true, "activeWhileOn": ["M"]}]}], "children": [{"name": "Y"},
            {"name": "N"}, {"name": "S"}, {"name": "D"}, {"name": "E"}, {"name": "M"},)" +
             Mover("Knob", 0.2f, "") + "," + Mover("Dim", 0.15f, R"("delay": 0.1)") + "," + Mover("First", 0.2f, "") + "," +
             Mover("Second", 0.1f, "") + "]}");
        auto& toggle = The<FlowToggle>();
        auto& states = The<FlowMultiToggle>();
        Disturb(The<FlowMotion>("Knob").Settings.OnSequenceComplete);
        Disturb(toggle.OnClick);
        DoSome({{'t', [&] { Tap(); }},
                {'o', [&] { toggle.SetIsOn(!toggle.IsOn()); }},
                {'i', [&] { toggle.SetInteractable(!toggle.GetInteractable()); }},
                {'1', [&] { states[0] = !states[0]; }},
                {'2', [&] { states[1] = !states[1]; }},
                {'x', [&] { Top->SetActive(false); }},
                {'v', [&] { Top->SetActive(true); }},
                {'k',
                 [&] {
                     if (Has("Knob")) The<FlowMotion>("Knob").Skip();
                 }},
                {'h', [&] { SetActive("Knob", Below(2)); }},
                Losing("Knob"),
                Failing()});
        Top->SetActive(true);
        // Knob may have been switched off by an action; enabled again, it has to catch up with the
        // toggle. One second covers the longest, Dim with 0.1 of delay and 0.15 of play.
        SetActive("Knob", true);
        Run(1);
        SCOPED_TRACE(Did);
        const bool isOn = toggle.IsOn(), isDisabled = !toggle.GetInteractable();
        const std::pair<const char*, bool> objects[] = {{"Y", isOn},       {"N", !isOn},       {"S", isOn || isDisabled},
                                                        {"D", isDisabled}, {"E", !isDisabled}, {"M", states[0] || states[1]}};
        for (const auto& [name, isActive] : objects) EXPECT_EQ(At(name).IsActiveSelf(), isActive) << name;
        const std::pair<const char*, bool> sequencers[] = {
            {"Knob", isOn}, {"Dim", isDisabled}, {"First", states[0]}, {"Second", states[1]}};
        // Exactly 0 or 100: a sequencer has to reach the end its state asks for and not stay where
        // an interrupted play left it. A lost Knob is passed over, the others still count.
        for (const auto& [name, isAtEnd] : sequencers)
            if (Has(name)) EXPECT_EQ(X(name), isAtEnd ? 100 : 0) << name;
        End();
    }
}

TEST_F(AnyOrderTest, Buttons) {
    for (int round = 0; round < Rounds; ++round) {
        Begin(round);
        Make(R"({"components": [{"type": "Image"}, {"type": "FlowButton", "waitForHeldAnim": )" +
             std::string(Below(2) ? "true" : "false") + R"(, "states": {"clickHeld": "Held", "clickReleased": "Released",
             "disabled": "Dim", "activeWhileDisabled": ["L"], "activeWhileEnabled": ["E"]}}], "children": [{"name": "L"}, {"name": "E"},)" +
             Mover("Held", 0.2f, "") + "," + Mover("Released", 0.3f, "") + "," + Mover("Dim", 0.1f, "") + "]}");
        auto& button = The<FlowButton>();
        Disturb(button.OnClick);
        Disturb(The<FlowMotion>("Released").Settings.OnSequenceComplete);
        DoSome({{'t', [&] { Tap(); }},
                {'p',
                 [&] {
                     // Held for 0 to 0.39 seconds against an animation of 0.2, so the release can
                     // come before or after its end.
                     Press();
                     Run(Below(40) * 0.01);
                     Release();
                 }},
                {'i', [&] { button.SetInteractable(!button.GetInteractable()); }},
                {'x', [&] { Top->SetActive(false); }},
                {'v', [&] { Top->SetActive(true); }},
                {'c',
                 [&] {
                     if (Has("Released")) Below(2) ? The<FlowMotion>("Released").Clean() : The<FlowMotion>("Released").Skip();
                 }},
                {'h', [&] { SetActive("Released", Below(2)); }},
                Losing("Released"),
                Failing()});
        Top->SetActive(true);
        // The throwing stops here because the tap below is counted through the same OnClick.
        // Released isn't switched on again, so a click has to arrive even with that object off or
        // destroyed.
        Throws = false;
        Run(1);
        SCOPED_TRACE(Did);
        const bool isDisabled = !button.GetInteractable();
        EXPECT_EQ(At("L").IsActiveSelf(), isDisabled);
        EXPECT_EQ(At("E").IsActiveSelf(), !isDisabled);
        EXPECT_EQ(X("Dim"), isDisabled ? 100 : 0);
        EXPECT_EQ(X("Held"), 0);
        Notes.clear();
        Note(button.OnClick, "click");
        Tap();
        Run(1);
        // Just one click for one tap also shows that no earlier press is still waiting to be told.
        EXPECT_EQ(Notes.size(), isDisabled ? 0u : 1u);
        End();
    }
}

}  // namespace
