/*
 * Checks what a script's look reports and where its gestures land. The fixture brings a chess game
 * to its end and hides the screens that are left, then each test puts up its own elements, widgets
 * or objects of the world. Lines go in through Game, and most tests read the outcome from Heard,
 * where click handlers and the panning camera write down what was reached. Because Heard is
 * compared whole in most of them, a stray click fails a test as surely as a missing one.
 */
#include "Canvas/Canvas.h"
#include "Display/Camera.h"
#include "Elements/ButtonElement.h"
#include "Elements/ScreenDocument.h"
#include "Elements/ScrollViewElement.h"
#include "Input/Input.h"
#include "Interaction/InteractableObject.h"
#include "Physics/BoxCollider.h"
#include "Physics/Physics.h"
#include "Player/Playthrough.h"
#include "UI/Dialogue/HintTextDisplayHelper.h"
#include "Widgets/VectaPanel.h"
#include "Widgets/VectaPlayer.h"
#include "Widgets/VectaWidget.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// An empty screen, on which each test puts what it needs.
struct ScriptTests : testing::Test {
    ScriptTests() {
        // Waiting for the text makes sure that the end screen is up; a screen that came after the
        // loop below would stay visible and turn up in the looks.
        Game.Play(R"({"host": "end"}
                     {"until": "What next?"})");
        for (ScreenDocument* overlay : Game.All<ScreenDocument>()) overlay->Object().SetActive(false);
    }

    SceneObject& Create(std::string name, SceneObject* parent = nullptr) { return Game.Service<Scenes>().Create(name, parent); }

    // The names of the elements that are clicked are heard.
    Element& Show(const std::string& body, const std::string& css) {
        // The object is held back until it has both its template and its sheet, so the document
        // doesn't become active half made.
        SceneObject& object = Game.Service<Scenes>().Create("Screen", nullptr, Activation::HeldBack);
        auto& document = object.Add<ScreenDocument>();
        document.SetTemplate(ElementTemplate::Parse("<Element picking='ignore'>" + body + "</Element>", "test"));
        document.AddSheet(StyleSheet::Parse(css, "test"));
        object.SetActive(true);
        // One handler at the root is enough, as clicks rise to it from the elements below, and
        // Target still names the one that was hit.
        document.Root().On<ClickEvent>(document, [this](ClickEvent& click) { Heard.push_back(click.Target->Name()); });
        return document.Root();
    }

    Playthrough Game{"chess"};
    std::vector<std::string> Heard;
};

TEST_F(ScriptTests, ALookLeavesOutWhatIsHiddenCoveredOrDisabled) {
    Show(R"(<Button name="covered" text="Covered"/> <Element name="card" class="cover"><Element class="cover"/></Element>
            <Button name="buy"><Label text="&lt;b&gt;Buy&lt;/b&gt;"/><Label text="5"/></Button>
            <Button name="off" text="Off" enabled="false"/> <Element class="faded"><Button text="Faded"/></Element>
            <Element name="basket" class="drop-target" picking="ignore"/>)",
         "Button, .drop-target { height: 50px; } .faded { opacity: 0; }"
         ".cover { position: absolute; top: 0; left: 0; right: 0; height: 50px; background-color: #ffffff; }");
    Game.Until("card");  // its own child doesn't hide it
    EXPECT_THAT(Game.Texts(), ElementsAre("Buy", "5", "Off"));
    EXPECT_THAT(Game.Touchable(), ElementsAre("buy", "basket"));

    const Json buy = Game.Look()["touchable"].At(0);
    EXPECT_EQ(buy["text"].Text(), "Buy 5");
    // Four ways to name the same button: its name, the text of one label, a pattern over the
    // joined text Buy 5, and its id. The tap at its place makes the fifth click.
    for (const std::string& word : {std::string("buy"), std::string("Buy"), std::string("B*5"), buy["id"].Text()}) Game.Tap(word);
    Game.Play(Json(Json::Object{{"tap", buy["at"]}}).Print());
    EXPECT_EQ(Heard, std::vector<std::string>(5, "buy"));
    // Off is among the texts above and still can't be tapped. The short limit makes each line fail
    // soon.
    for (const std::string word : {"covered", "Covered", "Off", "Faded"})
        EXPECT_THROW(Game.Play(R"({"within": 0.2, "tap": ")" + word + "\"}"), LineFailed) << word;
}

TEST_F(ScriptTests, ATapWaitsUntilTheThingHasArrived) {
    Element& root =
        Show(R"(<Button name="ok" class="away"/>)",
             "Button { width: 20px; height: 20px; transition: translate 0.5s linear; } .away { translate: 0 2000px; }");
    // The button has to be laid out far away first, so that removing the class sets it moving. At
    // 2000px in 0.5 s it covers its own height in 5 ms, and a touch aimed at it on the way would
    // miss.
    Game.Wait(0.1);
    root.Find("ok")->RemoveClass("away");
    Game.Tap("ok");
    EXPECT_THAT(Heard, ElementsAre("ok"));
}

TEST_F(ScriptTests, AHintedLineIsOneTextAndItsHintedWordsCanBeTapped) {
    const auto line = Show(R"(<Element name="line"/>)", "#line { flex-direction: row; }").Find("line");
    const std::vector<HintSpannedText> atoms{{.Token = "Un"}, {.Token = " "}, {"café", "coffee", {}, true}, {.Token = "."}};
    // This writes down the hint, while the handler from Show may add the names of clicked
    // elements, so the test only asks that Heard contains the hint.
    const auto note = [this](const Rect&, const std::string& hint) { Heard.push_back(hint); };
    for (const auto& cluster : HintTextDisplayHelper::ClusterHintedText(atoms, *line, note)) line->Add(cluster);
    Game.Until("Un café.");
    EXPECT_THAT(Game.Texts(), ElementsAre("Un café."));
    EXPECT_EQ(Game.Touchable().size(), 1u);
    Game.Tap("café");
    EXPECT_THAT(Heard, testing::Contains("coffee"));
}

TEST_F(ScriptTests, ARowIsScrolledIntoViewWithoutAClickOnTheWay) {
    const auto list = Show("<ScrollView/>", "ScrollView { height: 300px; } Button { height: 60px; }").Find<ScrollViewElement>();
    for (int i = 0; i < 30; ++i) list->AddNew<ButtonElement>()->SetName("row-" + std::to_string(i));
    Game.Wait(0.1);
    // The look lists all 30 rows, but a list 300px high has room for five of 60px each, and only
    // those have a place.
    EXPECT_EQ(Game.Look()["touchable"].Items().size(), 30u);
    EXPECT_EQ(Game.Touchable().size(), 5u);
    // The last row needs the list scrolled by 30 * 60 - 300 = 1500px, and row-2 needs it scrolled
    // back. The drags for that pass over other rows, which must not hear a click.
    Game.Tap("row-29");
    Game.Tap("row-2");
    EXPECT_THAT(Heard, ElementsAre("row-29", "row-2"));
}

struct KeypadArtboard final : VectaArtboard {
    KeypadArtboard() : VectaArtboard({200, 100}) {}
    void Draw(VectorPainter&) override {}
    std::vector<VectaPart> Parts() const override {
        return {{"corner", "OK", {150, 0, 50, 30}, true}, {"title", "Keypad", {0, 0, 100, 30}}};
    }
    void OnPointerUp(Vector2 point) override { Released = point; }

    // Starts outside the artboard, so a release that never came can't pass for one at a corner.
    Vector2 Released{-1};
};

TEST_F(ScriptTests, AWidgetsButtonIsTappedWhereItIsDrawn) {
    // The artboard has to be registered under its name before the widget loads it by that name.
    Game.Service<VectaPlayer>().Add<KeypadArtboard>("Keypad");
    SceneObject& canvas = Create("Canvas");
    canvas.Add<Canvas>();
    SceneObject& keypad = Create("Keypad", &canvas);
    keypad.Add<VectaPanel>();
    auto& widget = keypad.Add<VectaWidget>();
    widget.SetHitTestBehaviour(VectaHitTest::Opaque);
    widget.Load("Keypad");
    Game.Tap("corner");
    // The corner part begins at 150, 0 and is 50 by 30, so its middle is 175, 15 in the artboard's
    // own measure, wherever the canvas puts the panel.
    EXPECT_LT(Distance(dynamic_cast<KeypadArtboard&>(*widget.Artboard()).Released, Vector2(175, 15)), 1);
    EXPECT_THAT(Game.Texts(), ElementsAre("OK", "Keypad"));
    EXPECT_THAT(Game.Touchable(), ElementsAre("corner"));
}

TEST_F(ScriptTests, APressIsHeldAndTwoFingersGoTheirOwnWays) {
    Element& root = Show(R"(<Button name="box"/>)", "Button { height: 50px; }");
    const Clocks& clocks = Game.Service<Clocks>();
    // The clock is subtracted at the press and added at the click: pressed at 10 and clicked at
    // 11.5 leaves 1.5.
    double heldSeconds = 0;
    root.On<PointerDownEvent>(root, [&](PointerDownEvent&) { heldSeconds -= clocks.Game(); }, EventWay::TrickleDown);
    root.On<ClickEvent>(root, [&](ClickEvent&) { heldSeconds += clocks.Game(); });
    Game.Play(R"({"press": "box", "seconds": 1.5})");
    EXPECT_NEAR(heldSeconds, 1.5, 0.05);

    const auto fingers = [&] {
        std::vector<Vector2> places;
        for (const Touch& touch : Game.Service<Input>().Touches()) places.push_back(glm::round(touch.Position));
        return places;
    };
    Game.Play(R"({"down": [0.5, 0.5]}
                 {"down": [0.1, 0.9], "finger": 1}
                 {"move": [0.9, 0.25], "finger": 1}
                 {"wait": 0.1})");
    // The script counts from the top and Touch::Position from the bottom. On a screen of 270x540
    // the second finger's 0.9, 0.25 is therefore 243 across and 540 - 135 = 405 up.
    EXPECT_THAT(fingers(), ElementsAre(Vector2(135, 270), Vector2(243, 405)));
    // No finger is named, so the first one is lifted and the second must stay where it was.
    Game.Play(R"({"up": [0.5, 0.5]}
                 {"wait": 0.1})");
    EXPECT_THAT(fingers(), ElementsAre(Vector2(243, 405)));
}

// Follows a finger, and tells what a tap has reached.
struct PanningCamera final : Component, IUpdate {
    explicit PanningCamera(std::vector<std::string>& heard) : Heard(heard) {}
    void Update() override {
        for (const Touch& touch : GetEngine().Get<Input>().Touches()) {
            // Set by a move, cleared by the next touch that begins and kept otherwise, so at the
            // end of a touch it tells a drag from a tap.
            HasMoved = touch.Phase == TouchPhase::Moved || (HasMoved && touch.Phase != TouchPhase::Began);
            // The camera goes against the finger, which makes the world follow it: 50 pixels are
            // one unit.
            GetTransform().SetPosition(GetTransform().Position() - Vector3(touch.Delta * 0.02f, 0));
            if (touch.Phase != TouchPhase::Ended || HasMoved) continue;
            const Ray ray = Object().Find<Camera>()->ScreenToRay(touch.Position);
            const auto* picked = InteractableObject::Pick(GetEngine().Get<Physics>(), ray);
            Heard.push_back(picked ? picked->Object().Name : "nothing");
        }
    }

    std::vector<std::string>& Heard;
    bool HasMoved = false;
};

TEST_F(ScriptTests, AThingOfTheWorldIsDraggedIntoViewAndTappedWhereNothingHidesIt) {
    SceneObject& camera = Create("Camera");
    camera.Add<Camera>();
    camera.Add<PanningCamera>(Heard);
    const auto place = [&](const std::string& name, Vector3 position, float size) -> SceneObject& {
        SceneObject& object = Create(name);
        object.GetTransform().SetPosition(position);
        object.Add<BoxCollider>(Vector3(size));
        return object;
    };
    // The pole stands in front of the bench's middle and has no InteractableObject, so the bench
    // can only be tapped beside it. The cat is hidden completely behind both.
    place("Bench", {0, 0, 10}, 2).Add<InteractableObject>();
    place("Pole", {0, 0, 8}, 0.8f);
    place("Cat", {0, 0, 20}, 0.5f).Add<InteractableObject>();
    place("Bramwell", {15, -12, 10}, 1).Add<InteractableObject>();
    Game.Wait(0.1);
    EXPECT_THAT(Game.Touchable(), ElementsAre("Bench"));
    // Bramwell is out of view, so the look lists him though Touchable doesn't. To bring him to the
    // middle, the camera has to be dragged by 15 / 0.02 = 750 pixels sideways and 600 up or down.
    EXPECT_EQ(Game.Look()["touchable"].At(1)["name"].Text(), "Bramwell");
    Game.Tap("Bench");
    Game.Tap("Bramwell");
    EXPECT_THAT(Heard, ElementsAre("Bench", "Bramwell"));
}

}  // namespace
