/*
 * Builds buttons, toggles, multi-state toggles and panel transitions from JSON and checks how they
 * react to presses, state changes and passing time. Events are collected in the shared Notes list,
 * poses are read with X, and Shown sums up which one-letter children are active. MakeButton and
 * MakePanel subscribe after the scene is built, so what fires during the build isn't noted. Many
 * tests break off an animation halfway, because a control has to end up showing its latest state
 * whatever was cut short.
 */
#include "AnimSequencer/Controls/FlowButton.h"
#include "AnimSequencer/Controls/FlowMultiToggle.h"
#include "AnimSequencer/Controls/FlowToggle.h"
#include "AnimSequencer/Controls/FlowTransition.h"
#include "Packages/AnimSequencer/SequencerFixture.h"

#include <fmt/format.h>

using testing::ElementsAre;

namespace {

struct FlowControlsTest : SequencerFixture {
    // The fields are set between two commas, so they must hold at least one field and no comma at
    // either end. The durations differ on purpose of the timing checks: Held takes 0.2 s, Released
    // 0.3 and Disabled 0.1.
    FlowButton& MakeButton(const std::string& fields) {
        Make(R"({"components": [{"type": "Image"}, {"type": "FlowButton", )" + fields + R"(, "states": {"clickHeld": "Held",
            "clickReleased": "Released", "disabled": "Disabled", "activeWhileDisabled": ["Lock"]}}], "children": [{"name": "Lock"},)" +
             Mover("Held", 0.2f, "") + "," + Mover("Released", 0.3f, "") + "," + Mover("Disabled", 0.1f, "") + "]}");
        auto& button = The<FlowButton>();
        Note(button.OnClick, "click");
        Note(button.OnClickDisabled, "disabled");
        return button;
    }
    // The children that are active, by their one-letter names.
    std::string Shown() const {
        std::string names;
        // Names come in the order of the children, so tests can compare one string. Longer names,
        // such as Knob, are left out.
        for (const SceneObject* child : Top->Children())
            if (child->IsActiveSelf() && child->Name.size() == 1) names += child->Name;
        return names;
    }
    FlowTransition& MakePanel(const std::string& fields) {
        // The panel starts inactive, so showing it is up to the transition. Empty is a chain
        // without steps, which has nothing to play, and Slow is one that waits 0.5 s in a step on
        // its own object.
        Make(R"({"name": "Panel", "active": false, "components": [{"type": "FlowTransition", )" + fields +
             R"(}], "children": [)" + Mover("In", 0.5f, "") + "," + Mover("Out", 0.5f, "") +
             R"(, {"name": "Empty", "components": [{"type": "FlowChain"}]},
             {"name": "Slow", "components": [{"type": "FlowChain", "steps": ["."]}, {"type": "WaitChainStep", "waitDuration": 0.5}]}]})");
        Notes.clear();
        auto& panel = The<FlowTransition>();
        Note(panel.TransitionInComplete, "in");
        Note(panel.TransitionOutComplete, "out");
        return panel;
    }
};

TEST_F(FlowControlsTest, AClickWaitsForItsAnimationsAndComesOnce) {
    // Without the wait for Held, the click comes once Released has played, after 0.3 s. With it,
    // Held's 0.2 s come first, which makes about 0.5 s. The second tap falls into that time and
    // must not add a click.
    for (const auto& [fields, seconds] : {std::pair{R"("waitForHeldAnim": false)", 0.3}, {R"("waitForHeldAnim": true)", 0.49}}) {
        Notes.clear();
        MakeButton(fields);
        Run(0.01);
        Tap();
        Tap();
        Run(seconds - 0.06);
        EXPECT_THAT(Notes, ElementsAre()) << fields;
        Run(0.06);
        EXPECT_THAT(Notes, ElementsAre("click")) << fields;
        EXPECT_EQ(X("Held"), 0);
        Top->Destroy();
    }
}

TEST_F(FlowControlsTest, ALongPressStillClicksWhenTheButtonWaitsForItsHeldAnimation) {
    MakeButton(R"("waitForHeldAnim": true)");
    Run(0.01);
    Press();
    Run(0.5);
    Release();
    Run(0.4);
    EXPECT_THAT(Notes, ElementsAre("click"));
}

TEST_F(FlowControlsTest, AButtonCanClickOnTouchDownOrAfterAHoldAndThenNotOnRelease) {
    MakeButton(R"("clickOnTouchHold": true, "waitForReleasedAnim": false)");
    Run(0.01);
    // The first press is too short for a hold and the second long enough. A single click in the
    // end shows that neither release clicked as well.
    for (const double seconds : {0.9, 1.1}) {
        Press();
        Run(seconds);
        Release();
    }
    EXPECT_THAT(Notes, ElementsAre("click"));
    Top->Destroy();

    MakeButton(R"("clickOnTouchDown": true, "waitForReleasedAnim": false)");
    Run(0.01);
    Press();
    // The click from the first half is still in the list, so this press adds the second entry and
    // the release adds none.
    EXPECT_EQ(Notes.size(), 2u);
    Release();
    EXPECT_EQ(Notes.size(), 2u);
}

TEST_F(FlowControlsTest, NoSequencerOfAControlStartsByItself) {
    Make(R"({"components": [{"type": "Image"}, {"type": "FlowButton", "states": {"clickHeld": "A", "clickReleased": "B",
        "clickDisabled": "C", "disabled": "D", "clickActivateDown": "E", "clickActivateHold": "F"}},
        {"type": "FlowTransition", "transitionType": "FlowMotion", "transitionIn": "In", "transitionOut": "Out"}], "children": [)" +
         Mover("In", 0.1f, "") + "," + Mover("Out", 0.1f, "") + "," + Mover("A", 1, "") + "," + Mover("B", 1, "") + "," +
         Mover("C", 1, "") + "," + Mover("D", 1, "") + "," + Mover("E", 1, "") + "," + Mover("F", 1, "") + "]}");
    Run(0.5);
    // After 0.5 s a one-second motion that had started by itself would be near 50, and Out would
    // be at its end. In is the exception, as an active panel plays its way in when it is enabled.
    for (const char* name : {"A", "B", "C", "D", "E", "F", "Out"}) EXPECT_EQ(X(name), 0) << name;
    EXPECT_EQ(X("In"), 100);
}

TEST_F(FlowControlsTest, AButtonThatCannotBeUsedShowsItAndDropsItsClick) {
    auto& button = MakeButton(R"("interactable": false)");
    Run(0.2);
    Tap();
    EXPECT_EQ(X("Disabled"), 100);
    EXPECT_TRUE(At("Lock").IsActive());
    button.SetInteractable(true);
    Run(0.2);
    EXPECT_EQ(X("Disabled"), 0);
    EXPECT_FALSE(At("Lock").IsActive());

    Tap();
    // Released is still playing, so the click is pending and disabling the button drops it. The
    // one note left is from the tap on the unusable button.
    button.SetEnabled(false);
    Run(0.5);
    EXPECT_THAT(Notes, ElementsAre("disabled"));
}

TEST_F(FlowControlsTest, AButtonShowsWhatChangedWhileItWaitedOrWasHidden) {
    auto& button = MakeButton(R"("waitForReleasedAnim": true)");
    Run(0.01);
    Tap();
    button.SetInteractable(false);
    Run(0.5);
    EXPECT_EQ(X("Disabled"), 100);
    EXPECT_TRUE(At("Lock").IsActive());

    Top->SetActive(false);
    // The change is made while the button is hidden, so no animation can show it. On return the
    // pose has to be right at once, without any time passing.
    button.SetInteractable(true);
    Top->SetActive(true);
    EXPECT_EQ(X("Disabled"), 0);
    EXPECT_FALSE(At("Lock").IsActive());
}

TEST_F(FlowControlsTest, AToggleShowsBothSidesWhileItMovesAndSettlesDespiteADelay) {
    Make(R"({"components": [{"type": "Image"}, {"type": "AnimSequencerToggle", "isOn": true, "States": {"selected": "Knob"},
        "ForwardsTimeScale": 2, "activeWhileOn": ["Y", "S"], "activeWhileOff": ["N"], "activeWhileDisabled": ["S"]}],
        "children": [{"name": "Y"}, {"name": "N"}, {"name": "S"},)" +
         Mover("Knob", 0.4f, R"("delay": 0.2)") + "]}");
    Run(0.01);
    EXPECT_EQ(X("Knob"), 100);
    EXPECT_EQ(Shown(), "YS") << "a list that doesn't want an object must not take it from one that does";
    Tap();
    // During the move the objects of both sides are shown. Y goes when the toggle has settled on
    // off.
    EXPECT_EQ(Shown(), "YNS");
    Run(0.5);
    EXPECT_EQ(Shown(), "N");

    Tap();
    Run(0.1);
    // With the tap before them these make three changes from off, so the toggle ends up on,
    // however far the knob had got each time.
    Tap();  // turns round half way, twice
    Tap();
    Run(0.4);
    EXPECT_EQ(Shown(), "YS");
    The<FlowToggle>().SetInteractable(false);
    The<FlowToggle>().SetIsOn(false);
    Run(0.5);
    // S has lost its place in the on list but is wanted by the disabled one, so it stays beside N.
    EXPECT_EQ(Shown(), "NS");
}

TEST_F(FlowControlsTest, AToggleThatIsHiddenWhilePressedShowsItsNextPress) {
    Make(R"({"components": [{"type": "Image"}, {"type": "FlowToggle", "states": {"pressed": "Sunk"}}], "children": [)" +
         Mover("Sunk", 0.1f) + "]}");
    Run(0.01);
    Press();
    Run(0.05);
    Top->SetActive(false);
    // The release comes while the toggle is hidden. If the pressed state outlived that, the next
    // press would change nothing and Sunk would stay at 0.
    Release();
    Top->SetActive(true);
    EXPECT_EQ(X("Sunk"), 0);
    Press();
    Run(0.2);
    EXPECT_EQ(X("Sunk"), 100);
}

TEST_F(FlowControlsTest, StatesOfAMultiToggleShareTheirObjects) {
    Make(R"({"components": [{"type": "FlowMultiToggle", "states": [{"name": "plain", "isOn": true, "activeWhileOn": ["S"]},
        {"name": "moving", "sequencer": "Knob", "skipBackwardsAnim": true, "activeWhileOn": ["S"], "activeWhileOff": ["N"]}]}],
        "children": [{"name": "S"}, {"name": "N"},)" +
         Mover("Knob", 0.2f, R"("delay": 0.1)") + "]}");
    auto& toggle = The<FlowMultiToggle>();
    toggle.SetStateActive("moving", true);
    EXPECT_TRUE(toggle.IsTransitioning(1));
    EXPECT_FALSE(toggle.IsTransitioning("plain") || toggle.IsTransitioning("unknown") || toggle.IsTransitioning(-1));
    Run(0.4);
    // An unknown name reads as off, so this turns plain off. S stays because moving still wants
    // it, and goes once both states are off.
    toggle[0] = toggle["unknown"];
    EXPECT_EQ(Shown(), "S");
    toggle.SetStateActive("moving", false);
    EXPECT_EQ(X("Knob"), 0);
    Run(0.01);
    EXPECT_EQ(Shown(), "N");
}

enum class Medal { Bronze, Silver, Gold };

TEST_F(FlowControlsTest, FixedStatesFollowTheirEnumAndKeepWhatMatches) {
    auto& toggle = Make("{}").Add<TypedFlowMultiToggle<Medal>>();
    // Validation makes the list follow the enum: Silver keeps its value at its new index 1, Wood
    // is dropped, and Bronze and Gold are added as off.
    toggle.States = {{"Silver", true}, {"Wood", true}};
    toggle.Validate();
    EXPECT_TRUE(toggle.StatesMatch());
    EXPECT_THAT((std::vector{toggle.GetStateActive(0), toggle.GetStateActive(1), toggle.GetStateActive("Gold")}),
                ElementsAre(false, true, false));

    // Claims to have fixed states without supplying them, which validation has to refuse.
    struct HalfDone final : FlowMultiToggle {
        bool HasOverridenGetFixedStates() const override { return true; }
    };
    EXPECT_THROW(Make("{}").Add<HalfDone>().Validate(), std::logic_error);
}

TEST_F(FlowControlsTest, APanelEndsAsItsLastTransitionSaysAndTakesInputAgain) {
    for (const auto* kind : {R"("transitionType": "None")", R"("transitionType": "Fade")",
                             R"("transitionType": "FlowMotion", "transitionIn": "In", "transitionOut": "Out")",
                             R"("transitionType": "FlowMotionYoyo", "transition": "In")",
                             R"("transitionType": "FlowChain", "chainIn": "Empty", "chainOut": "Slow")"}) {
        SCOPED_TRACE(kind);
        auto& panel = MakePanel(kind);
        const auto isUsable = [&] {
            return Top->IsActive() && The<CanvasGroup>().IsInteractable() && !panel.IsTransitionActive();
        };
        panel.TransitionIn();
        Run(0.6);
        EXPECT_THAT(Notes, ElementsAre("in"));
        panel.TransitionIn();  // perhaps with nothing left to play
        Run(0.6);
        EXPECT_TRUE(isUsable());

        Notes.clear();
        panel.SetActive(false);
        Run(0.2);
        // Hiding would take up to 0.5 s and is cut off at 0.2 s. It still reports its end, before
        // the new way in reports its own, so a listener waiting for "out" isn't left waiting.
        panel.SetActive(true);
        Run(1);
        EXPECT_TRUE(isUsable());
        EXPECT_THAT(Notes, ElementsAre("out", "in")) << "one that is cut short tells of its end too";
        EXPECT_EQ(The<CanvasGroup>().Alpha(), 1);

        panel.SetActive(false);
        Run(0.6);
        EXPECT_FALSE(Top->IsActive());
        EXPECT_EQ(Notes.back(), "out");
    }
}

TEST_F(FlowControlsTest, APanelThatWasThereFromTheStartCanBeHidden) {
    Make(R"({"components": [{"type": "FlowTransition", "transitionInOnEnable": false}]})");
    The<FlowTransition>().SetActive(false);
    EXPECT_FALSE(Top->IsActive());
}

TEST_F(FlowControlsTest, APanelOfAScreenThatClosesIsThereOrNotWhenItOpensAgain) {
    Make(R"({"children": [{"name": "Panel", "components": [{"type": "FlowTransition", "transitionType": "FlowMotionYoyo",
        "transition": "In", "transitionInOnEnable": false}], "children": [)" +
         Mover("In", 0.5f) + "]}]}");
    auto& panel = The<FlowTransition>("Panel");
    panel.TransitionIn();
    Run(0.6);
    panel.SetActive(false);
    Run(0.1);
    // The screen closes 0.1 s into a hiding of 0.5 s. The panel can't finish the motion, so its
    // last request decides and it is gone when the screen opens again.
    Top->SetActive(false);
    Top->SetActive(true);
    EXPECT_FALSE(At("Panel").IsActive());

    Top->SetActive(false);
    // Asked for while the screen is closed, so the panel has to come in later, when the screen
    // opens, though it doesn't do so by itself on enable.
    panel.SetActive(true);
    Top->SetActive(true);
    Run(0.6);
    EXPECT_EQ(X("Panel/In"), 100);
}

TEST_F(FlowControlsTest, APanelThatIsShownAgainIsNotPosedByItsHidingChain) {
    // Both chains write the alpha of the same panel, so one that keeps running would spoil the
    // pose of the other. Doubled braces are how fmt writes a literal brace.
    const auto chain = [](const std::string& name, float seconds, int from, int to) {
        return fmt::format(R"({{"name": "{}", "components": [{{"type": "FlowChain", "steps": ["."]}},
            {{"type": "MotionChainStep", "animSequencer": ".", "skipMode": "SkipOnAnyInput", "skipType": "FastForward"}}, {{"type": "FlowMotion", "steps": [{{"target": "..", "duration": {},
             "actions": [{{"type": "Alpha", "from": {}, "to": {}}}]}}]}}]}})",
                           name, seconds, from, to);
    };
    Make(R"({"name": "Panel", "components": [{"type": "CanvasGroup"},
        {"type": "FlowTransition", "transitionType": "FlowChain", "chainIn": "In", "chainOut": "Out"}], "children": [)" +
         chain("In", 0.3f, 0, 1) + "," + chain("Out", 0.6f, 1, 0) + "]}");
    auto& panel = The<FlowTransition>();
    Note(panel.TransitionInComplete, "in");
    Note(panel.TransitionOutComplete, "out");
    Run(0.1);
    panel.SetActive(false);
    Run(0.1);
    // The press sets the hiding chain to fast forward before the panel is shown again. If that
    // chain still ran, it would pull the alpha towards 0 while In raises it to 1.
    Tap();
    panel.SetActive(true);
    Run(1);
    EXPECT_TRUE(Top->IsActive() && The<CanvasGroup>().IsInteractable());
    EXPECT_EQ(The<CanvasGroup>().Alpha(), 1);
    EXPECT_THAT(Notes, ElementsAre("in", "out", "in"));
}

TEST_F(FlowControlsTest, APanelWithoutItsChainsSwitchesAtOnce) {
    // The missing way out is enough to drop both chains: "in" is noted at once, though Slow would
    // have taken 0.5 s.
    MakePanel(R"("transitionType": "FlowChain", "chainIn": "Slow")").TransitionIn();
    EXPECT_THAT(Notes, ElementsAre("in"));
    EXPECT_THAT(Logged.Messages(LogLevel::Warning),
                ElementsAre("No FlowChain set for Panel transition. Reverting TransitionType to None."));
}

}  // namespace
