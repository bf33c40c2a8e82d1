#include "Bulletin/BulletinScreenPresenter.h"
#include "Bulletin/BulletinScreenRequest.h"
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "KivoWorld/Tv/TvFixture.h"
#include "Npc/INpcDialogueRequestQueue.h"
#include "Reading/ReadingScreenPresenter.h"
#include "Reading/ReadingScreenRequest.h"
#include "Shop/IShopUIPresenter.h"
#include "Shop/ShopMenuRequestQueue.h"
#include "Support/ExpectedFailures.h"
#include "Tasks/Finally.h"
#include "Tv/ITvScreenPresenter.h"
#include "UI/Dialogue/Screen/INpcDialogueRunner.h"

namespace {

enum class Fault { None, ListenerOfTheStart, Presenter, PresenterWithoutReason, CleanUp, ListenerOfTheEnd };

// What every screen runs here: it lasts until it is left or cancelled, and has the fault that the test asks for once.
struct FaultyPresenters final : Living,
                                IReadingScreenPresenter,
                                IBulletinScreenPresenter,
                                IShopUIPresenter,
                                ITvScreenPresenter,
                                INpcDialogueRunner {
    // The fault still to come. FailAt resets it, so an armed fault strikes one time and the next
    // request meets none.
    Fault Next = Fault::None;
    int Showing = 0;
    bool IsLeft = false;

    // Throws only at the armed place, and disarms before throwing, because nothing after the throw
    // would run.
    void FailAt(Fault place) {
        if (Next != place) return;
        Next = Fault::None;
        // An int isn't a std::exception, so a handler that catches only std::exception would let
        // this one through.
        if (place == Fault::PresenterWithoutReason) throw 7;
        throw std::runtime_error("torn");
    }
    // The presenter faults come before the count is raised and the clean-up exists, so a screen
    // that fails to open leaves Showing as it was.
    Task<> Show(CancelToken token) {
        FailAt(Fault::Presenter);
        FailAt(Fault::PresenterWithoutReason);
        ++Showing;
        // Runs when the wait ends, whether by leaving or by cancelling. The count drops before the
        // fault can throw, so Showing stays right even when cleaning up fails.
        const Finally cleanUp([this] {
            --Showing;
            FailAt(Fault::CleanUp);
        });
        // Reading the flag also clears it, so one IsLeft closes one screen and the screen that
        // follows stays open.
        co_await WaitUntil([this] { return std::exchange(IsLeft, false); }, token);
    }

    Task<> RunAsync(Ref<IReadingScreenView>, std::string, CancelToken token) override { return Show(token); }
    Task<> RunAsync(Ref<IBulletinScreenView>, std::string, CancelToken token) override { return Show(token); }
    Task<> RunAsync(Ref<IShopUIView>, std::string, CancelToken token) override { return Show(token); }
    Task<> RunAsync(Ref<ITvScreenView>, std::string, CancelToken token) override { return Show(token); }
    Task<bool> RunAsync(DialogueSession, NpcDialogueViews, CancelToken token) override {
        co_await Show(token);
        co_return false;
    }
    void ShowNextNoticeStyle() override {}
    Event<std::string>& RestingShowChanged() override { return _restingShowChanged; }
    TvImageUrls TryGetRestingImageUrls(const std::string&) override { return nullptr; }

private:
    Event<std::string> _restingShowChanged;
};

struct ScreenTurnTest : TvFixture {
    struct Screen {
        const char* Name;
        std::function<void()> Ask;
    };
    // Both tests walk this list, so a kind of screen added here is tested for faults and against
    // each other kind.
    const std::vector<Screen> Screens{
        {"dialogue",
         [this] { Get<INpcDialogueRequestQueue>().Request(NpcDialogueRequest::ForNodes(NpcKey::Bramwell, {"chat"})); }},
        {"TV", [this] { TvFixture::Ask(); }},
        {"reading", [this] { Get<IReadingScreenRequestQueue>().Request({"menu"}); }},
        {"bulletin board", [this] { Get<IBulletinScreenRequestQueue>().Request({"yard"}); }},
        {"shop menu", [this] { Get<IShopMenuRequestQueue>().Request("cafe"); }},
    };
    std::string Announced;  // "(" for each start and ")" for each end

    ScreenTurnTest() {
        // One object stands behind all five interfaces, which is why Showing counts the screens of
        // all kinds together.
        Overrides = [](Scope& world) {
            world.Register<FaultyPresenters>()
                .As<IReadingScreenPresenter, IBulletinScreenPresenter, IShopUIPresenter, ITvScreenPresenter,
                    INpcDialogueRunner>();
        };
        LaunchWithTv();
        // Gives the node "chat" that the dialogue request asks for.
        Get<INarrelProjectRegistry>().Add(ScriptProject("test", "[chat]\n\nBramwell: Hola\n"));
        // Each listener notes its sign before it may fail, so a start or end still counts when its
        // listener throws.
        Get<ISubscriber<DialogueStartedSignal>>().Subscribe(World(), [this](const auto&) {
            Announced += '(';
            Presenters().FailAt(Fault::ListenerOfTheStart);
        });
        Get<ISubscriber<DialogueCanceledSignal>>().Subscribe(World(), [this](const auto&) {
            Announced += ')';
            Presenters().FailAt(Fault::ListenerOfTheEnd);
        });
    }
    // Called while Announced still exists, since the listeners write to it. In the base's
    // destructor the members of this struct would be gone.
    ~ScreenTurnTest() override { End(); }

    FaultyPresenters& Presenters() { return Get<FaultyPresenters>(); }
    void Close() {
        Publish(DialogueCancelRequestedSignal{});
        Run(2);
    }
};

// Five screens with five faults make 25 rounds in one world, so damage left by one round would
// also show in the next.
TEST_F(ScreenTurnTest, WhateverFailsTheWorldIsFreeAgainAndTheNextRequestWorks) {
    ExpectedFailures reported;
    for (const auto& screen : Screens)
        for (const Fault fault : {Fault::ListenerOfTheStart, Fault::Presenter, Fault::PresenterWithoutReason, Fault::CleanUp,
                                  Fault::ListenerOfTheEnd}) {
            SCOPED_TRACE(testing::Message() << screen.Name << ", fault " << int(fault));
            Presenters().Next = fault;
            screen.Ask();
            Run(2);
            // CleanUp and ListenerOfTheEnd can only strike once the screen ends, which this brings
            // about. After a presenter that failed to open, it must not add a second ")".
            Close();
            EXPECT_EQ(std::exchange(Announced, ""), "()");
            EXPECT_EQ(Log.TakeErrors().size(), 1u);
            reported.Take();

            // The fault is spent by now, so the same request has to open and close like any other.
            screen.Ask();
            Run(2);
            EXPECT_EQ(Presenters().Showing, 1);
            Close();
            EXPECT_EQ(std::exchange(Announced, ""), "()");
            EXPECT_FALSE(Get<IPostDialogueGate>().IsDialogueGateActive());
        }
}

// All 20 ordered pairs of different kinds are tried. Both requests are made before the world runs,
// so they really compete for the turn.
TEST_F(ScreenTurnTest, TwoScreensAreNeverOpenAtOnce) {
    for (const auto& first : Screens)
        for (const auto& second : Screens) {
            // Compares addresses, as a Screen has no equality of its own.
            if (&first == &second) continue;
            SCOPED_TRACE(testing::Message() << first.Name << ", then " << second.Name);
            first.Ask();
            second.Ask();
            Run(2);
            // Announced isn't emptied until the end of the pair, so it grows from "(" to "()(" to
            // "()()". An overlap would show as "((".
            EXPECT_EQ(Announced, "(");
            EXPECT_EQ(Presenters().Showing, 1);
            // Only the open screen uses this up. The waiting one then opens and stays until Close.
            Presenters().IsLeft = true;
            Run(2);
            EXPECT_EQ(Announced, "()(");
            EXPECT_EQ(Presenters().Showing, 1);
            Close();
            EXPECT_EQ(std::exchange(Announced, ""), "()()");
        }
}

}  // namespace
