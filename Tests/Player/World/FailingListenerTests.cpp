// A quest from its offer to the celebration, in which a listener of each of ten signals fails whenever it hears them. Many are
// sent while something cleans up.
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/PostDialogueSignals.h"
#include "Npc/NpcSignals.h"
#include "Player/Playthrough.h"
#include "Quest/QuestToastSignals.h"
#include "Records/TypeName.h"
#include "Scenes/SceneSignals.h"
#include "Support/ExpectedFailures.h"
#include "UI/Guidance/UiElement.h"

#include <gmock/gmock.h>

namespace {

// What the host heard of the evening, in its order.
std::vector<std::string> PlayEvening(Playthrough& game, const std::function<void()>& prepare) {
    // The day is set up before prepare runs, so listeners added there hear nothing of the setup
    // but everything from the first tap on.
    game.BeginDayWith({"ducks_for_tobbin"});
    prepare();
    game.Tap("Tobbin");
    game.Choose("No lo sé*");
    game.Continue();
    game.Until("TASK ACCEPTED");
    game.Tap("quest-toast");
    game.Tap("Television");
    game.Until("Canal Cocina");
    game.Tap("pagination-controls__button-right");
    game.Until("Y los patos comen maíz*");
    game.Tap("menu-top-bar__back-button--exit");
    game.UntilGone("tv-backdrop");
    game.Tap("menu-top-bar__back-button");
    game.Until("Overworld");
    game.Tap("Tobbin");
    game.Choose("Comen maíz.");
    game.Continue();
    game.Until("session-completion-title");
    // Leaves time for calls to the host that come after the title is shown, so both runs are
    // compared to the same point.
    game.Wait(10);

    std::vector<std::string> heard;
    for (const Json& call : game.Host.App().Calls()) {
        const Json& first = call["arguments"].At(0);
        // Log records are left out, since the comparison is about what the host is told of the
        // evening and not about what was logged on the way.
        if (call["call"].Text() == "onRecordLog") continue;
        // A call is noted by its name and the type of its first argument, or the argument's own
        // text if it has no type. Values inside a message therefore don't count in the comparison,
        // only the kinds of messages and their order.
        heard.push_back(call["call"].Text() + " " + (first["type"].HasValue() ? first["type"].Text() : first.Text()));
    }
    return heard;
}

// Fails on each of these signals, and counts how often.
struct Saboteur final : Living {
    // The fold over the comma operator makes one subscription for each signal type in the list,
    // from left to right.
    template <class... Signals>
    void FailOn(Playthrough& game) {
        (game.Service<ISubscriber<Signals>>().Subscribe(*this,
                                                        [this](const Signals&) {
                                                            // Counts before it throws, so the number tells how
                                                            // often the signal arrived and not how often the
                                                            // listener finished.
                                                            ++Failures[std::string(ShortTypeName<Signals>())];
                                                            throw std::runtime_error("slipped");
                                                        }),
         ...);
    }
    std::map<std::string, int> Failures;
};

}  // namespace

TEST(FailingListenerTests, CostALogLineEachAndNothingElse) {
    const std::string options = "world --from veteran";
    // The undisturbed game lives only inside this lambda and is gone before the second one starts.
    const auto expected = [&] {
        Playthrough quiet(options);
        return PlayEvening(quiet, [] {});
    }();

    ExpectedFailures reported;
    Playthrough game(options);
    Saboteur saboteur;
    const auto sabotage = [&] {
        saboteur.FailOn<DialogueStartedSignal, DialogueCompletedSignal, DialogueCanceledSignal, SceneActivatedSignal,
                        SceneUnloadingSignal, QuestToastShowingSignal, PostDialogueQuestAcceptedSignal,
                        PostDialogueQuestCompletedSignal, NpcCelebrationChangedSignal, UiVisibilityChangedSignal>(game);
    };
    EXPECT_EQ(PlayEvening(game, sabotage), expected);
    // Each of the ten must have been heard at least once. A signal that never came would otherwise
    // pass without having been tested.
    EXPECT_EQ(saboteur.Failures.size(), 10u);

    std::map<std::string, int> lines;
    for (const std::string& line : game.TakeErrors()) ++lines[line];
    for (const auto& [signal, count] : saboteur.Failures)
        EXPECT_EQ(lines["A listener of Event<" + signal + "> failed: slipped"], count) << signal;
    // With the counts matched above, equal sizes mean that no other error was logged. A signal
    // heard three times gives one key with the count 3, and any further kind of line would be a
    // key too many.
    EXPECT_EQ(lines.size(), saboteur.Failures.size());
    reported.Take();
}
