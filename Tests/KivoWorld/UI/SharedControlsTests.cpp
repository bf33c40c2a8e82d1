/*
 * The shared interface controls are opened from small pieces of markup, then tapped and stepped as
 * a player would, and judged by their classes, inline styles and events. The later tests do the
 * same for timed motions, where each step moves the clock by a known amount so that values in
 * between can be worked out by hand. A change to a control generally needs a step before a tap or
 * a check can see it.
 */
#include "KivoWorld/UI/InterfaceFixture.h"
#include "Messaging/SignalRows.h"
#include "UI/Components/AnimatedTitle.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Components/PaginationControls.h"
#include "UI/Components/PointingCard.h"
#include "UI/GestureInputBlocker.h"
#include "UI/Motion/UiTKTransition.h"
#include "UI/VisualElementExtensions.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Listening : Living {};

class SharedControlsTest : public InterfaceFixture {
protected:
    // Handed to Subscribe as the listener by the tests that hear a control's events.
    Listening _listener;
};

// The label lies two levels down and is still found. Asked for as a button it counts as missing,
// since an element of the wrong type is no match, and the message gives both the wanted name and
// "hud".
TEST_F(SharedControlsTest, AMissingElementIsNamed) {
    auto& root = Open("<Element name='hud'><Element><Label name='title'/></Element></Element>").Root();
    EXPECT_EQ(MandatoryQ(root, "title"), root.Find("title"));
    try {
        MandatoryQ<ButtonElement>(root, "title");
        FAIL();
    } catch (const MissingReference& error) {
        EXPECT_STREQ(error.what(), "Failed to find required UI element with name 'title' in hud");
    }
}

TEST_F(SharedControlsTest, MarkersStandOnWholePixels) {
    auto& root = Open("<Element/>").Root();  // two pixels a unit
    // With two pixels to a unit, 10.25 is pixel 20.5 and goes to 20, which is 10 units, while
    // 10.75 is pixel 21.5 and goes to 22, which is 11. Halves thus go to the even pixel, and 0.25,
    // pixel 0.5, goes to 0. 3.5 is pixel 7 already and stays.
    for (const auto& [wanted, placed] : {std::pair(Vector2(10.25f, 3.5f), Vector2(10, 3.5f)), {{10.75f, 0.25f}, {11, 0}}}) {
        SetPixelAlignedPosition(root, wanted);
        EXPECT_EQ(root.Inline<&Style::Translate>(), StylePoint(placed));
    }
}

TEST_F(SharedControlsTest, ButtonsOfBarsAndPages) {
    auto& root =
        Open("<Element><MenuTopBar name='bar' back-button-style='Exit'/><PaginationControls name='pages'/></Element>").Root();
    const auto bar = MandatoryQ<MenuTopBar>(root, "bar");
    // The markup says 'Exit' with a capital, which doesn't bring the class. The lower-case "exit"
    // below does.
    EXPECT_FALSE(bar->BackButton()->HasClass("menu-top-bar__back-button--exit"));
    bar->SetBackButtonStyle("exit");
    EXPECT_TRUE(bar->BackButton()->HasClass("menu-top-bar__back-button--exit"));

    std::vector<std::string> heard;
    bar->BackClicked.Subscribe(_listener, [&] { heard.push_back("back"); });
    const auto pages = MandatoryQ<PaginationControls>(root, "pages");
    pages->Pressed.Subscribe(
        _listener, [&](PaginationDirection side) { heard.push_back(side == PaginationDirection::Left ? "left" : "right"); });
    const auto left = pages->FindByClass("pagination-controls__button-left"),
               right = pages->FindByClass("pagination-controls__button-right");
    // The cast gives the three pointers one type, which a braced list in a loop needs. Right is
    // tapped before left, so that swapped sides would show in the order heard.
    for (const auto& button : {std::static_pointer_cast<Element>(bar->BackButton()), right, left})
        Tap(button->WorldBounds().Centre());
    EXPECT_THAT(heard, ElementsAre("back", "right", "left"));
    pages->SetPaginationControlsVisible(false);
    // The hiding gets a step to take effect before the same spot is tapped again, and heard must
    // stay at three.
    App.Step();
    Tap(left->WorldBounds().Centre());
    EXPECT_EQ(heard.size(), 3);
}

TEST_F(SharedControlsTest, APointingCardIsOneButtonAroundItsContent) {
    auto& root = Open("<Element><PointingCard name='card'><Label name='inside' text='Hola'/></PointingCard></Element>").Root();
    const auto card = MandatoryQ<PointingCard>(root, "card");
    EXPECT_TRUE(MandatoryQ(root, "inside")->Parent()->HasClass("pointing-card__content"));
    int clicks = 0;
    card->OnClick(root, [&] { ++clicks; });
    Tap(card->WorldBounds().Centre());
    EXPECT_EQ(clicks, 1);
    card->SetCardDirection(PointingCardDirection::EAST);
    // Turning from EAST to SOUTH leaves the base class alone, so the old direction's class is
    // taken off and SOUTH adds none.
    card->SetCardDirection(PointingCardDirection::SOUTH);
    EXPECT_THAT(card->Classes(), ElementsAre("pointing-card"));
}

// The text is split into words and these into letters. A word keeps the space after it, so "¡Ó "
// has three pieces and the emoji with its space has two.
TEST_F(SharedControlsTest, ATitlesLettersComeOneByOneAndPopTogether) {
    auto& root = Open("<Element><AnimatedTitle name='title'/></Element>").Root();
    const auto title = MandatoryQ<AnimatedTitle>(root, "title");
    title->SetText("¡O\u0301 👩‍👧 va!");  // letters with marks and joined emoji are one each
    const auto fill = title->ChildAt(2);
    ASSERT_EQ(fill->ChildCount(), 3);
    EXPECT_EQ(fill->ChildAt(0)->ChildCount(), 3);
    EXPECT_EQ(fill->ChildAt(1)->ChildCount(), 2);
    // Reads the style anew at each call, because the phase changes it. Three pieces come before
    // the emoji, so it waits 3 * 0.02 = 0.06 seconds.
    const auto delay = [&] { return fill->ChildAt(1)->ChildAt(0)->Inline<&Style::TransitionDelay>(); };
    EXPECT_THAT(delay().value(), ElementsAre(testing::FloatEq(3 * 0.02f)));

    int pops = 0;
    title->PopAnimationEnded.Subscribe(_listener, [&] { ++pops; });
    App.Step();
    title->SetPhase(AnimatedTitle::Phase::Entering);
    Run(1);
    EXPECT_TRUE(fill->ChildAt(2)->ChildAt(0)->HasClass("animated-title__text--settled"));
    title->SetPhase(AnimatedTitle::Phase::Popping);
    // Without delays all letters pop at the same time, and the end is announced once for the whole
    // title, not once a letter.
    EXPECT_EQ(delay(), std::nullopt);
    Run(1);
    EXPECT_EQ(pops, 1);
}

TEST_F(SharedControlsTest, AGestureCoversTheDocument) {
    // A scope of its own under the app's, so the drag and pinch signals published here are the
    // ones that the blocker is injected with.
    const auto scope = Scope::New(&App.GetScope());
    AddSignals<InputDragEvent, InputPinchEvent>(*scope);
    auto& drags = scope->Get<IPublisher<InputDragEvent>>();
    auto& pinches = scope->Get<IPublisher<InputPinchEvent>>();

    auto& document = Open("<Element><Button name='button' class='button-outline' text='Ir'/></Element>");
    // The document sleeps while the blocker is added and injected, so that the blocker has its
    // signals before it first becomes active.
    document.Object().SetActive(false);
    document.Object().Add<GestureInputBlocker>();
    document.Object().Inject(*scope);
    document.Object().SetActive(true);
    int clicks = 0;
    const auto button = MandatoryQ(document.Root(), "button");
    button->OnClick(*button, [&] { ++clicks; });
    // Steps first, so that the last signal has taken effect, then taps once and resets the count
    // for the next call.
    const auto clicksNow = [&] {
        App.Step();
        Tap(button->WorldBounds().Centre());
        return std::exchange(clicks, 0);
    };
    drags.Publish({.Phase = DragPhase::Begin});
    EXPECT_EQ(clicksNow(), 0);
    // A cancelled drag has to uncover the document too, or the button would stay dead after it.
    drags.Publish({.Phase = DragPhase::Cancel});
    EXPECT_EQ(clicksNow(), 1);
    pinches.Publish({.Phase = PinchPhase::Begin});
    EXPECT_EQ(clicksNow(), 0);
}

TEST(SegmentedMotionTest, TheLatestBegunPieceCounts) {
    // A piece is start, end, first value and last value, and they needn't be in order. At 1.5 the
    // piece from 1 to 3 is a quarter done: 10 + 10 / 4 = 12.5. The piece that starts at 2 has an
    // end before its start, so it jumps to -4 at once and keeps that at 9, though the other piece
    // ends later, at 3.
    const SegmentedMotion motion({{0.5f, 1, 0, 10}, {2, 1, 0, -4}, {1, 3, 10, 20}});
    EXPECT_EQ(motion.EndSeconds(), 3);
    for (const auto& [seconds, value] : {std::pair(0.0f, 0.0f), {0.75f, 5}, {1.5f, 12.5f}, {2, -4}, {9, -4}})
        EXPECT_FLOAT_EQ(motion.Evaluate(seconds), value) << seconds;
}

// The members are initialised in the order they are declared, so the document has to stay ahead of
// the card and the transition that are made from it.
class MotionTest : public InterfaceFixture {
protected:
    ScreenDocument& _document = Open("<Element><Element name='card'/></Element>");
    std::shared_ptr<Element> _card = MandatoryQ(_document.Root(), "card");
    UiTKTransition _transition{_document};
    // Lasts one second after a delay of half a second.
    const UiTKMotion _motion{1, 0.5f, Ease::Linear};
};

TEST_F(MotionTest, HandsTheElementBackToItsSheetsAtTheEnd) {
    // With the world's time stopped, the motion still has to run, so it can't depend on the time
    // scale.
    App.Get<Loop>().Time().TimeScale = 0;
    _transition.Begin().Opacity(_motion, _card, 0, 1).Translate(_motion, _card, {0, 10}, {0, 20}).Play();
    const auto waiting = _transition.ToTaskora();
    App.Step(0.25);
    EXPECT_EQ(_card->Inline<&Style::Opacity>(), 0) << "the delay";
    // One second in all, less the delay of 0.5, is half way: opacity 0.5, and 15 between 10 and
    // 20.
    App.Step(0.75);
    EXPECT_FLOAT_EQ(*_card->Inline<&Style::Opacity>(), 0.5f);
    EXPECT_FLOAT_EQ(_card->Inline<&Style::Translate>()->Y.Pixels, 15);
    // Now two seconds, past the end at 1.5. The inline values are removed rather than left at
    // their last value, so the style sheets rule again.
    App.Step(1);
    EXPECT_EQ(_card->Inline<&Style::Opacity>(), std::nullopt);
    EXPECT_EQ(_card->Inline<&Style::Translate>(), std::nullopt);
    // The waiting task is checked one step after the motion's end. A task asked for when nothing
    // plays is done from the start.
    App.Step();
    EXPECT_TRUE(waiting.IsDone());
    EXPECT_FALSE(_transition.IsPlaying());
    EXPECT_TRUE(_transition.ToTaskora().IsDone());
}

TEST_F(MotionTest, StaysWhereItWasCancelled) {
    // Motions can only be added after Begin.
    EXPECT_THROW(_transition.Opacity(_motion, _card, 0, 1), std::logic_error);
    _transition.Begin().Scale(UiTKMotion(1, 0, Ease::Linear), UiTKMotion(2, 0, Ease::Linear), _card, 0, 1).Play();
    const auto waiting = _transition.ToTaskora();
    App.Step(0.5);
    // Beginning anew cancels the motion that runs. After 0.5 seconds x is at 0.5 / 1 and y at 0.5
    // / 2, and the next step must not move them. Unlike a motion that ends by itself, this one
    // keeps its inline values.
    _transition.Begin();
    App.Step(1);
    EXPECT_TRUE(waiting.IsDone());
    EXPECT_EQ(_card->Inline<&Style::Scale>(), Vector2(0.5f, 0.25f)) << "each axis at its own pace";
}

}  // namespace
