/*
 * The tests borrow one widget from the screen panel and check both sides of the loan: the panel is
 * active only while it lasts, and the widget is bound from its start. They go on to show that
 * observers of a trigger belong to the view, not to the view model that is bound at the moment.
 */
#include "KivoWorld/Fixture/WorldFixture.h"
#include "Widgets/GiveItemTutorialView.h"
#include "Widgets/IScreenVectaPanelProvider.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ScreenVectaPanelTest : WorldFixture {
    ScreenVectaPanelTest() { Launch(); }
    IScreenVectaPanelProvider& Panel() { return Get<IScreenVectaPanelProvider>(); }
    GiveItemTutorialView* Acquire() { return Panel().TryAcquireWidget<GiveItemTutorialView>(); }
    bool IsPanelActive() { return FindObject("ScreenVectaPanel") != nullptr; }
};

TEST_F(ScreenVectaPanelTest, AWidgetIsReadyWhenItIsLentAndThePanelIsActiveOnlyMeanwhile) {
    EXPECT_FALSE(IsPanelActive());
    auto* hand = Acquire();
    ASSERT_TRUE(hand && hand->IsBound());
    EXPECT_FALSE(hand->Widget()->IsEnabled());
    // The widget is lent to one borrower at a time; a second request gets null rather than the
    // same pointer.
    EXPECT_EQ(Acquire(), nullptr);

    hand->Play();
    EXPECT_TRUE(hand->Widget()->IsActive());
    EXPECT_TRUE(hand->GetBool("tutorial_db_bool")->Get());
    Panel().ReleaseWidget(hand);
    // A second release of the same widget must neither log an error nor spoil the next loan.
    Panel().ReleaseWidget(hand);
    EXPECT_FALSE(hand->GetBool("tutorial_db_bool")->Get());
    EXPECT_FALSE(IsPanelActive());

    // The widget is kept and lent again, so the pointer is the same as before.
    EXPECT_EQ(Acquire(), hand);
    EXPECT_EQ(Acquire(), nullptr);
    GoTo(SceneId::Cafe);  // ends the loan
    EXPECT_FALSE(IsPanelActive());
    EXPECT_EQ(Acquire(), hand);
    EXPECT_THAT(Log.TakeErrors(), IsEmpty());
}

TEST_F(ScreenVectaPanelTest, ObservedTriggersMoveToANewViewModel) {
    auto& hand = *Acquire();
    // The callbacks hold this by reference, so it has to exist for as long as they can be called.
    std::string heard;
    hand.ObserveTrigger("tap_hide_db_trig", [&] { heard += "first "; });
    hand.ObserveTrigger("tap_hide_db_trig", [&] { heard += "second "; });
    hand.VectaTriggered.Subscribe(World(), [&](const std::string&) { heard += "event "; });
    // The trigger of the first view model is kept to show that it has lost its observers after the
    // reload.
    const auto earlier = hand.GetTrigger("tap_hide_db_trig");

    hand.EnableWidget(true);
    hand.Widget()->Load("GiveItemTutorial");
    Step(2);
    earlier->Fire();
    hand.SetTrigger("tap_hide_db_trig");
    // Had the earlier trigger still been observed, the words would appear twice. Both observers
    // are heard in the order in which they were added, and the event after them.
    EXPECT_EQ(heard, "first second event ");

    // A name that the view model lacks is logged, and doesn't throw.
    hand.ObserveTrigger("wave");
    EXPECT_THAT(Log.TakeErrors(), ElementsAre("GiveItemTutorial: no trigger property 'wave' on the bound view model."));
    End();
}

}  // namespace
