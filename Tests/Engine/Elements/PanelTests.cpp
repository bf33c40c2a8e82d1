/*
 * Checks how a panel behaves over time and under input: transitions, pointer and key events,
 * scheduled callbacks, the choice of style rules, and the messages for faulty templates and
 * sheets. Time moves only when a test calls Step, by 0.1 seconds if it gives no number, so
 * positions in the middle of a slide can be foretold exactly. Pointer events and Send reach their
 * listeners at once, whereas styles, layout and scheduled callbacks wait for a Step. Tests
 * therefore step once after building a tree, before they press on it.
 */
#include "Elements/ElementTemplate.h"
#include "Elements/ElementTypes.h"
#include "Elements/ProgressBarElement.h"
#include "Elements/ScheduledItem.h"
#include "Elements/ScrollViewElement.h"
#include "Engine/Elements/PanelFixture.h"
#include "Support/ExpectedFailures.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Linear over one second, so a slide of 100px covers 1px in 10 ms. The jump class stands last
// because it must win over the transition of .card, which is just as specific.
constexpr auto Sliding = R"(
    .card { width: 100px; height: 100px; translate: 0 0; opacity: 1; transition: translate 1s linear, opacity 0.5s linear; }
    .card--left { translate: -100px 0; }
    .card--right { translate: 100px 0; }
    .card--jump { transition: none; }
)";

class TransitionTest : public PanelTest {
protected:
    TransitionTest() {
        Sheet(Sliding);
        _card = Add("card");
        // Listening at the top shows that the event bubbles. One from any other element would be
        // written down as -1 and spoil the comparison.
        _panel.Top().On<TransitionEndEvent>(_panel.Top(), [this](TransitionEndEvent& event) {
            _ends.push_back(event.Target == _card.get() ? int(event.Properties.count()) : -1);
        });
    }
    // The value as shown at this moment, in the middle of a slide too, not the one the sheet aims
    // for.
    float X() const { return _card->Resolved().Translate.X.Pixels; }

    std::shared_ptr<Element> _card;
    std::vector<int> _ends;  // how many properties each event was for
};

TEST_F(TransitionTest, RunsOnlyFromWhatWasShownBefore) {
    _card->AddClass("card--left");
    Step();
    _card->SetDisplayed(false);
    Step();
    // Shown and changed in one frame: nothing to slide from.
    _card->SetDisplayed(true);
    // The card was last shown at -100, but a frame in which it was hidden lies between, so it must
    // stand at 0 at once.
    _card->RemoveClass("card--left");
    Step();
    EXPECT_EQ(X(), 0);
    Step(2);
    EXPECT_THAT(_ends, IsEmpty());

    // One frame after it was shown it slides, and says once that it arrived.
    _card->AddClass("card--left");
    // The slide starts with the pass that finds the new class, so this Step still shows 0 and the
    // 0.25 after it gives -25.
    Step();
    EXPECT_EQ(X(), 0);
    Step(0.25);
    EXPECT_FLOAT_EQ(X(), -25);
    Step(2);
    EXPECT_EQ(X(), -100);
    Step(2);
    EXPECT_THAT(_ends, ElementsAre(1));
}

TEST_F(TransitionTest, TurnsRoundWhereItIs) {
    Step();
    _card->AddClass("card--right");
    Step();
    Step(0.5);
    _card->RemoveClass("card--right");
    // No time passes, but the way back begins here, at 50. It takes the full second again: half of
    // it leads to 25, where a shortened way would have arrived at 0.
    Step(0);
    EXPECT_FLOAT_EQ(X(), 50);
    Step(0.5);
    EXPECT_FLOAT_EQ(X(), 25);
    Step(0.6);
    // Just the way back has ended; the slide that was broken off tells nothing.
    EXPECT_THAT(_ends, ElementsAre(1));
}

TEST_F(TransitionTest, EndsTogetherAreToldOnce) {
    Step();
    _card->Set<&Style::Opacity>(0);
    _card->Set<&Style::Translate>(Vector2(10, 0));
    Step();
    // Passes the end of both the 0.5 s and the 1 s transition in one frame, so one event carries
    // both properties.
    Step(3);
    EXPECT_THAT(_ends, ElementsAre(2));
}

TEST_F(TransitionTest, AnEmptyInlineListMeansNone) {
    Step();
    // An empty list set inline overrules the sheet, unlike Clear further down, which takes the
    // inline value away and lets the sheet's transition apply again.
    _card->Set<&Style::TransitionProperty>({});
    _card->AddClass("card--left");
    Step();
    EXPECT_EQ(X(), -100);
    _card->Clear<&Style::TransitionProperty>();
    _card->RemoveClass("card--left");
    Step();
    // Still at -100 because a slide has begun in this very pass; without one the card would be at
    // 0.
    EXPECT_EQ(X(), -100) << "the sheet governs again";
}

TEST_F(TransitionTest, ArrivesAtOnceWhenItsTransitionIsTakenAway) {
    Step();
    _card->AddClass("card--left");
    Step();
    Step(0.5);
    // Half way, at -50. With no transition left the card goes straight to its goal, and since
    // nothing ran to its end no event follows.
    _card->Set<&Style::TransitionProperty>({});
    Step(0.1);
    EXPECT_EQ(X(), -100);
    Step(2);
    EXPECT_THAT(_ends, IsEmpty());
}

TEST_F(TransitionTest, JumpsToTheOtherSideAndSlidesInFromThere) {
    Step();
    _card->AddClass("card--left");
    Step();
    // Schedule alone runs nothing; the handler below asks for the run.
    const auto comeBack = _card->Schedule(*_card, [this] {
        _card->RemoveClass("card--jump");
        _card->RemoveClass("card--right");
    });
    _card->On<TransitionEndEvent>(*_card, [&, jumped = false](TransitionEndEvent&) mutable {
        // The slide back in ends with an event too, which must not send the card round again.
        if (std::exchange(jumped, true)) return;
        _card->RemoveClass("card--left");
        _card->AddClass("card--right");
        _card->AddClass("card--jump");
        // Waits until a pass has seen the card at 100. Taking the classes away at once would leave
        // no such place to slide in from.
        comeBack->Once();
    });
    Step(1.5);
    EXPECT_EQ(X(), 100);
    Step();
    Step(0.25);
    EXPECT_FLOAT_EQ(X(), 75);
}

class EventTest : public PanelTest {
protected:
    EventTest() {
        Sheet(".full { position: absolute; left: 0; top: 0; right: 0; bottom: 0; } .button { width: 100px; height: 50px; }");
    }

    // Writes down who heard a press, in order.
    void Listen(Element& element, const std::string& name) {
        // Each listener is added for both ways, so one press writes a name on the way down to the
        // target and again on the way up.
        element.On<PointerDownEvent>(element, [this, name](auto&) { _heard.push_back(name + " down"); }, EventWay::TrickleDown);
        element.On<PointerDownEvent>(element, [this, name](auto&) { _heard.push_back(name + " up"); });
    }
    // Tells whether anyone took the press. The release follows in any case, so that no pointer
    // stays down for the next tap.
    bool Tap(Vector2 place) {
        const bool isTaken = _panel.Pointers().Down(0, place);
        _panel.Pointers().Up(0, place);
        return isTaken;
    }
    std::vector<std::string> _heard;
};

TEST_F(EventTest, APressTricklesDownAndBubblesUp) {
    const auto below = Add("full"), root = Add("full");
    const auto button = Add<ButtonElement>("button", root.get());
    // Ignoring presses holds for the root itself, not for its children, and it still hears what is
    // sent to them.
    root->SetPicking(PickingMode::Ignore);
    Listen(_panel.Top(), "top");
    Listen(*below, "below");
    Listen(*root, "root");
    Listen(*button, "button");
    Step();
    Tap({10, 10});
    EXPECT_THAT(_heard, ElementsAre("top down", "root down", "button down", "button up", "root up", "top up"));
    _heard.clear();
    Tap({300, 300});
    EXPECT_THAT(_heard, ElementsAre("top down", "below down", "below up", "top up"))
        << "a root that ignores presses lets them through";
    below->SetPicking(PickingMode::Ignore);
    EXPECT_FALSE(Tap({300, 300}));
}

TEST_F(EventTest, ClicksNeedPressAndReleaseOnTheSameElement) {
    // The two stand one below the other, from y 0 to 50 and from 50 to 100, so a release at y 90
    // hits the other one.
    const auto button = Add<ButtonElement>("button"), other = Add<ButtonElement>("button");
    const auto icon = Add("button", button.get());
    int clicks = 0;
    button->OnClick(*button, [&] { ++clicks; });
    Step();
    const auto press = [&](Vector2 from, Vector2 to) {
        _panel.Pointers().Down(0, from);
        // Written to hold for both states: an enabled button is active while pressed, a disabled
        // one is not.
        EXPECT_EQ(button->IsActive(), button->IsEnabled());
        _panel.Pointers().Up(0, to);
        EXPECT_FALSE(button->IsActive());
        return std::exchange(clicks, 0);
    };
    EXPECT_EQ(press({10, 10}, {90, 40}), 1) << "what lies in a button belongs to it";
    EXPECT_EQ(press({10, 10}, {10, 90}), 0);
    // Disabling the top reaches the button through its ancestors.
    _panel.Top().SetEnabled(false);
    EXPECT_EQ(press({10, 10}, {10, 10}), 0);
    EXPECT_TRUE(Tap({10, 10})) << "a disabled button swallows the press";
}

TEST_F(EventTest, HandlersMayRemoveTheSenderWhichKeepsThem) {
    const auto button = Add<ButtonElement>("button");
    int clicks = 0;
    // Takes the bare pointer, since a shared one inside the button's own handler would keep the
    // button alive for good.
    button->OnClick(*button, [&, button = button.get()] {
        ++clicks;
        button->RemoveFromParent();
    });
    Step();
    Tap({10, 10});
    // The button is off the panel, so this tap must not count.
    Tap({10, 10});
    EXPECT_EQ(clicks, 1);
    _panel.Top().Add(button);
    Step();
    Tap({10, 10});
    EXPECT_EQ(clicks, 2);
}

TEST_F(EventTest, WhoLeavesThePanelLosesThePointer) {
    const auto list = Add("full"), row = Add("button", list.get());
    std::vector<int> lost;
    row->On<PointerDownEvent>(*row, [&](PointerDownEvent& event) { row->CapturePointer(event.Pointer); });
    row->On<PointerCaptureLostEvent>(*row, [&](PointerCaptureLostEvent& event) { lost.push_back(event.Pointer); });
    Step();
    _panel.Pointers().Down(3, {10, 10});
    // Takes away the parent, not the capturing row itself. The loss is told during the removal,
    // without a Step, and the later release must not tell it again.
    list->RemoveFromParent();
    EXPECT_THAT(lost, ElementsAre(3));
    _panel.Pointers().Up(3, {10, 10});
    EXPECT_EQ(lost.size(), 1);
}

TEST_F(EventTest, HandlersMayRearrangeWhatComesAndGoes) {
    const auto outer = std::make_shared<Element>();
    const auto first = outer->AddNew(), second = outer->AddNew();
    // Takes the whole tree off again while it is still being attached, before the second child has
    // been told.
    const auto leave = first->On<AttachedEvent>(*first, [&](auto&) { outer->RemoveFromParent(); });
    _panel.Top().Add(outer);
    EXPECT_EQ(second->GetPanel(), nullptr) << "it went before its turn came";

    // The subscription is const, so a copy of it is disposed. Otherwise the next Add would be
    // undone like the first.
    auto(leave).Dispose();
    _panel.Top().Add(outer);
    first->On<DetachedEvent>(*first, [&](auto&) { _panel.Top().Add(second); });
    outer->RemoveFromParent();
    EXPECT_EQ(second->GetPanel(), &_panel) << "it was saved in time";

    // Moving the element makes it leave the panel, and its handler then puts it somewhere else.
    // That later choice must win over the Add under way.
    second->On<DetachedEvent>(*second, [&](auto&) { outer->Add(second); });
    first->Add(second);
    EXPECT_EQ(second->Parent(), outer.get()) << "it had other plans";
    EXPECT_EQ(first->ChildCount(), 0);
}

TEST_F(EventTest, TheFocusedElementHearsTheBackKeyWhileItIsShown) {
    const auto screen = Add("full"), menu = Add("full", screen.get());
    int heard = 0;
    screen->On<BackEvent>(*screen, [&](auto&) { ++heard; });
    // The menu has the focus and its parent hears the key, so the event bubbles up from the
    // focused element.
    _panel.Focus(menu);
    Step();
    EXPECT_TRUE(_panel.SendBack());
    screen->SetDisplayed(false);
    Step();
    EXPECT_FALSE(_panel.SendBack());
    EXPECT_EQ(heard, 1);
}

TEST_F(EventTest, PickingHonoursTransformsAndClipping) {
    const auto window = Add("button"), inside = Add("full", window.get());
    window->Set<&Style::Translate>(Vector2(200, 0));
    window->Set<&Style::Rotate>(90);  // now 50 wide and 100 high around (250, 25)
    // Stretches the inner element 500 beyond the window's left side, which after the turn points
    // up. (250, -100) is thus outside the window but on the inner element until clipping is on.
    inside->Set<&Style::Left>(-500);
    Step();
    EXPECT_FALSE(Tap({210, 25}));
    EXPECT_TRUE(Tap({250, 70}));
    EXPECT_TRUE(Tap({250, -100}));
    window->Set<&Style::Overflow>(OverflowStyle::Hidden);
    Step();
    EXPECT_FALSE(Tap({250, -100}));
}

TEST_F(EventTest, ScrollViewsTakeDragsFromTheirButtons) {
    const auto view = Add<ScrollViewElement>("button");
    int clicks = 0;
    for (int i = 0; i < 10; ++i) Add<ButtonElement>("button", view.get())->OnClick(*view, [&] { ++clicks; });
    Step();
    EXPECT_EQ(view->ChildCount(), 10);
    // Ten buttons of 50 make 500, of which the view shows 50.
    EXPECT_EQ(view->MaxOffset(), 450);

    // The drag of 30 ends over the button where it began, so it would count as a click if the view
    // had not taken the pointer.
    _panel.Pointers().Down(0, {10, 40});
    _panel.Pointers().Move(0, {10, 30});
    _panel.Pointers().Move(0, {10, 10});
    _panel.Pointers().Up(0, {10, 10});
    Step(1);
    EXPECT_GE(view->Offset(), 20);
    EXPECT_EQ(clicks, 0);

    view->ScrollTo(*view->ChildAt(9));
    EXPECT_EQ(view->Offset(), 450);
    view->Clear();
    Step();
    EXPECT_EQ(view->Offset(), 0) << "never beyond the end of what is there";
}

TEST_F(PanelTest, ScheduledItemsWaitForAPassThatSawTheirState) {
    const auto element = std::make_shared<Element>();
    std::vector<int> runs;
    const auto item = element->Schedule(*element, [&] { runs.push_back(element->Resolved().Width.Pixels); });
    // Asked for while off the panel, the run is kept and not dropped.
    item->Once();
    Step();
    EXPECT_THAT(runs, IsEmpty()) << "not on a panel";
    element->Set<&Style::Width>(7);
    _panel.Top().Add(element);
    // This pass is the first to resolve the width. The callback comes in a later one and so finds
    // 7.
    Step();
    EXPECT_THAT(runs, IsEmpty());
    Step();
    Step();
    EXPECT_THAT(runs, ElementsAre(7));

    // Four steps make 0.4 seconds, too few; the fifth reaches 0.5.
    item->Once(0.45);
    for (int i = 0; i < 4; ++i) Step();
    EXPECT_EQ(runs.size(), 1);
    Step();
    EXPECT_EQ(runs.size(), 2);
    item->EveryPass();
    // Three runs in four steps, as the first pass after the request does not run it yet.
    for (int i = 0; i < 4; ++i) Step();
    item->Pause();
    Step();
    EXPECT_EQ(runs.size(), 5);
}

TEST_F(PanelTest, AFailingCallbackStopsNobodyElse) {
    ExpectedFailures failures;
    const auto element = Add("");
    int runs = 0;
    // The failing callbacks are registered first, so that the counting ones come after a failure.
    // Each kind adds one run.
    element->Schedule(*element, [] { throw std::runtime_error("no milk"); })->Once();
    element->Schedule(*element, [&] { ++runs; })->Once();
    element->On<ClickEvent>(*element, [](auto&) { throw std::runtime_error("no bread"); });
    element->On<ClickEvent>(*element, [&](auto&) { ++runs; });
    element->Send(ClickEvent());
    Step();
    Step();
    EXPECT_EQ(runs, 2);
    EXPECT_THAT(failures.Take(),
                ElementsAre("A listener of ClickEvent failed: no bread", "A scheduled callback failed: no milk"));
}

TEST_F(PanelTest, GeometryHandlersMayChangeTheLayoutOfTheSameFrame) {
    const auto first = Add("first"), second = Add("second");
    first->Set<&Style::Height>(30);
    // One Step has to be enough: a height set by the handler is laid out before the pass ends, 2 *
    // 30 = 60.
    first->On<GeometryChangedEvent>(*first,
                                    [&](GeometryChangedEvent& event) { second->Set<&Style::Height>(event.After.Height * 2); });
    Step();
    EXPECT_EQ(second->Bounds().Height, 60);
}

TEST_F(PanelTest, SheetsSelectByClassTypeNameStateAndAncestor) {
    Sheet(R"(
        Label { font-size: 1px; }
        .a.b { font-size: 2px; }
        .outer .a { font-size: 3px; }
        .outer #named { font-size: 4px; }
        .outer Label:disabled { font-size: 5px; }
        .dark { --size: 6px; }
        .light { --size: 7px; }
        .sized { font-size: var(--size); }
    )");
    const auto outer = Add(""), middle = Add("", outer.get());
    const auto label = Add<LabelElement>("", middle.get());
    const auto size = [&] {
        Step();
        return int(label->Resolved().FontSize);
    };
    // From here on each change brings in a stronger rule. The name beats the disabled rule
    // although it stands earlier in the sheet.
    EXPECT_EQ(size(), 1);
    label->AddClass("a");
    label->AddClass("b");
    EXPECT_EQ(size(), 2);
    label->RemoveClass("b");
    outer->AddClass("outer");
    EXPECT_EQ(size(), 3);
    outer->SetEnabled(false);
    EXPECT_EQ(size(), 5);
    label->SetName("named");
    EXPECT_EQ(size(), 4);
    // Without this class the rules for 3, 4 and 5 no longer match, and .sized wins over the plain
    // type.
    outer->RemoveClass("outer");
    label->AddClass("sized");
    // The variable is set on an ancestor, so a class changed at the top must reach a label far
    // below it.
    _panel.Top().AddClass("dark");
    EXPECT_EQ(size(), 6);
    _panel.Top().RemoveClass("dark");
    _panel.Top().AddClass("light");
    EXPECT_EQ(size(), 7);
}

TEST_F(PanelTest, AProgressBarsFillFollowsAtOnce) {
    // Not on a panel and without a Step: the fill's inline style is set within SetRange. 10 of 50
    // leaves 80% free at the right, and 70 is held at the end of the range.
    ProgressBarElement bar;
    const auto fill = bar.FindByClass(ProgressBarElement::FillClass);
    bar.SetRange(0, 50, 10);
    EXPECT_EQ(fill->Inline<&Style::Right>(), Percent(80));
    bar.SetRange(0, 50, 70);
    EXPECT_EQ(fill->Inline<&Style::Right>(), Percent(0));
}

TEST(ElementTemplateTest, MakesTreesAndNamesTheLineOfAMistake) {
    const ElementTypes types;
    const auto row = ElementTemplate::Parse("<Element class='a b'>\n<Button name='go' text='Ir'/>\n</Element>", "Row.xml");
    const auto made = row->Make(types);
    EXPECT_TRUE(made->HasClass("b"));
    EXPECT_EQ(made->Find<ButtonElement>("go")->Text(), "Ir");
    EXPECT_EQ(made->Find<LabelElement>("go"), nullptr);

    const auto mistake = [&](const std::string& text) -> std::string {
        try {
            // Parses and makes, because some mistakes show up while reading the text and others
            // may when the elements are made.
            ElementTemplate::Parse(text, "Row.xml")->Make(types);
        } catch (const std::runtime_error& error) { return error.what(); }
        return "none";
    };
    EXPECT_EQ(mistake("<Element>\n<Buton/></Element>"), "Row.xml:2: no element type 'Buton'");
    // Checks just the file and line, leaving the wording of the rest open.
    EXPECT_THAT(mistake("<Element>\n\n<Label></Element>"), testing::StartsWith("Row.xml:3: "));
}

TEST(StyleSheetTest, MistakesNameLineAndExpectation) {
    const auto mistake = [](std::string_view text) -> std::string {
        try {
            StyleSheet::Parse(text, "Test.css");
        } catch (const std::runtime_error& error) { return error.what(); }
        return "none";
    };
    EXPECT_EQ(mistake(".a {\n  colr: red;\n}"), "Test.css:2: unknown property 'colr'");
    EXPECT_EQ(mistake(".a {\n\n  width: wide; }"), "Test.css:3: 'wide' is no value for width");
    // The text ends right after the value, with neither a semicolon nor a closing brace.
    EXPECT_EQ(mistake(".a { width: 1px"), "Test.css:1: expected ';' after a value");
    EXPECT_EQ(mistake(".a > .b { }"), "Test.css:1: can't read the selector '>'");
}

}  // namespace
