/*
 * Checks the bridge between the sequencer's tween interface and the engine's own tweens. The
 * provider is one shared instance, yet it keeps a factory for each engine and picks it by the
 * current loop. Tests register a factory, have it make tweens and sequences, then step the engine
 * by hand and compare values and callbacks with the time that has passed.
 */
#include "AnimSequencer/Abstraction/TweenFactoryProvider.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryAdapterInitializer.h"
#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryFactory.h"
#include "Canvas/CanvasGroup.h"
#include "Common/Errors.h"
#include "Engine/Canvas/CanvasFixture.h"
#include "Support/KeptLog.h"
#include "Tweens/Tweens.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::StartsWith;

namespace {

struct Owner : Living {};

struct TweenLibraryAdapterTest : CanvasFixture {
    KeptLog log;
    Owner owner;
    TweenFactoryProvider& provider = TweenFactoryProvider::Instance();
};

TEST_F(TweenLibraryAdapterTest, RegistersOnceForEachEngine) {
    // The provider outlives a single test, but this engine is new and has no factory yet.
    EXPECT_FALSE(provider.HasFactory());
    try {
        provider.Factory();
        ADD_FAILURE();
    } catch (const InvalidOperation& error) {
        EXPECT_THAT(error.what(), StartsWith("No tween factory registered! Ensure a tween adapter"));
    }
    auto& tweens = App.Get<Tweens>();
    TweenLibraryAdapterInitializer::Initialize(tweens);
    auto* first = &provider.Factory();
    // Registering again for the same engine keeps the first factory and logs nothing more;
    // SetFactory below replaces it and warns.
    TweenLibraryAdapterInitializer::RegisterFactory(tweens);
    EXPECT_EQ(&provider.Factory(), first);
    EXPECT_EQ(log.Messages(LogLevel::Info).size(), 1u);

    provider.SetFactory(std::make_shared<TweenLibraryFactory>(tweens), tweens);
    EXPECT_NE(&provider.Factory(), first);
    EXPECT_THAT(log.Messages(LogLevel::Warning),
                ElementsAre("Tween factory already registered as TweenLibraryFactory. Overriding with TweenLibraryFactory."));
}

TEST_F(TweenLibraryAdapterTest, PlaysWhatTheFactoryMakes) {
    // Raises the limit for one frame, so that steps of 0.5 and 1 second count in full.
    App.Get<Clocks>().LongestFrame = 10;
    TweenLibraryAdapterInitializer::Initialize(App.Get<Tweens>());
    auto& factory = provider.Factory();
    auto& panel = App.Get<Scenes>().Create("Panel");
    panel.SetActive(false);  // there is no canvas to rearrange
    auto& group = panel.Add<CanvasGroup>();
    float value = -1;
    std::string calls;

    const auto fade = factory.DOFade(group, 0, 1);
    const auto sequence = factory.CreateSequence(owner);
    const auto number = factory.Virtual(owner, 0, 10, 1, [&](float to) { value = to; });
    // The tween now runs from 6 to 10. It sits at second 1 of the sequence, so after 1.5 seconds
    // it is half done and gives 8.
    number->ChangeStartValue(6);
    sequence->SetAutoKill(false)
        .SetUpdate(static_cast<AnimUpdateType>(9), false)
        .Insert(1, *number)
        .PrependCallback([&] { calls += "first "; })
        .SetLoops(2, static_cast<AnimLoopType>(7));
    const auto never = factory.DelayedCall(owner, 0.75f, [&] { calls += "never "; });
    factory.DelayedCall(owner, 0.75f, [&] { calls += "later "; });

    App.Step(0.5);
    EXPECT_EQ(group.Alpha(), 0.5f);
    // Killed at 0.5 seconds, before its delay of 0.75 is over, so its callback stays out of the
    // calls.
    never->Kill();
    App.Step(1);
    EXPECT_EQ(group.Alpha(), 0);
    EXPECT_EQ(value, 8);
    EXPECT_EQ(calls, "first later ");
    EXPECT_TRUE(fade->IsComplete());

    // One loop lasts 2 seconds, the insert at 1 plus the tween's 1. The next step goes from 1.5 to
    // 2.5, past the first loop but short of the end at 4.
    const auto loop = sequence->WaitForElapsedLoops(1), end = sequence->WaitForCompletion();
    App.Step(1);
    EXPECT_EQ(sequence->CompletedLoops(), 1);
    EXPECT_TRUE(loop.IsDone() && !end.IsDone());
    sequence->Complete(true);
    App.Step(0);
    EXPECT_TRUE(end.IsDone());
    // The sequence can still be asked for its position after its end because automatic killing was
    // turned off.
    EXPECT_EQ(sequence->FullPosition(), 4);
    EXPECT_FALSE(sequence->IsPlaying());
}

TEST(TweenFactoryProviderTest, EachEngineAnimatesWithItsOwnTweens) {
    const KeptLog log;
    Engine first, second;
    // Both engines are registered before either is used, so the second registration must not
    // displace the first.
    for (Engine* engine : {&first, &second}) TweenLibraryAdapterInitializer::RegisterFactory(engine->Get<Tweens>());
    for (Engine* engine : {&first, &second}) {
        const CurrentLoop current(engine->Get<Loop>());
        const Owner owner;
        float value = 0;
        TweenFactoryProvider::Instance().Factory().Virtual(owner, 0, 1, 0.1f, [&](float now) { value = now; });
        // The step is longer than the tween's 0.1 seconds, so the tween ends while the local value
        // it writes to still exists.
        engine->Step(0.2);
        EXPECT_EQ(value, 1);
    }
}

}  // namespace
