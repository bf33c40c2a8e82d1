/*
 * Runs the text commands of dialogue scripts through a table of handlers that the constructor
 * fills. Execute splits the text into words, finds the handler by the first one, converts the
 * others to the types its parameters declare, and calls it. Handlers made by Add publish one
 * signal and return no task, while flashcard_round returns one for the conversation to wait on.
 * Handlers read their arguments by position and type without checks of their own, relying on the
 * conversion in Execute.
 */
#include "Dialogue/DialogueCommandDispatcher.h"

#include "Flashcards/IFlashcardDrillController.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Narrel/NarrelText.h"
#include "Records/TextCase.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

using Parameter = DialogueCommandParameter;
using Arguments = DialogueCommandHandler::Arguments;

// Throws if the index is out of range or the value is not a string, so it must match the
// parameters declared for the command.
std::string Text(const Arguments& arguments, std::size_t index = 0) { return std::get<std::string>(arguments.at(index)); }

// Shows just the first argument, which is enough to tell calls apart in the log.
std::string Describe(const Arguments& arguments) {
    const auto toText = [](const auto& value) { return fmt::to_string(value); };
    return arguments.empty() ? "" : std::visit(toText, arguments.front());
}

// The word as the parameter's kind of value; a flag may also be given by its name.
std::optional<Parameter::Value> Convert(const Parameter& parameter, const std::string& word) {
    const auto value = [](auto parsed) { return parsed ? std::optional<Parameter::Value>(*parsed) : std::nullopt; };
    // The type held by the default picks the conversion. A string takes the word unchanged and so
    // can't fail.
    if (std::holds_alternative<std::string>(parameter.Default)) return word;
    if (std::holds_alternative<int>(parameter.Default)) return value(TryParseInt(word));
    // This makes "flashcard_round translate" mean true, in upper or lower case alike. Other words
    // must parse as a boolean.
    if (EqualAnyCase(word, parameter.Name)) return true;
    return value(TryParseBool(Trimmed(word)));
}

}  // namespace

template <class Signal, class MakeSignal>
void DialogueCommandDispatcher::Add(const char* name, IPublisher<Signal>* publisher, std::vector<Parameter> parameters,
                                    MakeSignal makeSignal) {
    // The lambda stays in the handler table after Add returns, so it captures by value. The
    // publisher is a bare pointer and must live as long as commands can run. When it is null the
    // call is logged, yet Execute still returns true, because nothing was thrown.
    const auto run = [name, publisher, makeSignal](const Arguments& arguments, const CancelToken&) -> std::optional<Task<>> {
        if (publisher)
            publisher->Publish(makeSignal(arguments));
        else
            KivoWorldLog.Error(fmt::format("{} ({}) called, but nobody listens to it.", name, Describe(arguments)));
        return {};
    };
    // emplace keeps an existing handler, so the first command added under a name wins.
    _handlers.emplace(name, DialogueCommandHandler{std::move(parameters), run});
}

DialogueCommandDispatcher::DialogueCommandDispatcher(
    IPublisher<AcceptQuestDialogueSignal>* acceptQuest, IPublisher<CompleteOnboardingStepDialogueSignal>* completeOnboardingStep,
    IPublisher<CompleteQuestDialogueSignal>* completeQuest, IPublisher<EndSessionDialogueSignal>* endSession,
    IFlashcardDrillController* flashcards, IPublisher<GrantItemDialogueSignal>* grantItem,
    IPublisher<LoadSceneCompositionRequestSignal>* loadScene, IPublisher<PointAtDialogueSignal>* pointAt,
    IPublisher<PutAwayItemDialogueSignal>* putAwayItem, IPublisher<RetryQuestDialogueSignal>* retryQuest,
    IPublisher<RevokeItemDialogueSignal>* revokeItem, IPublisher<UiVisibilityDialogueSignal>* uiVisibility) {
    // Builds the list for commands that take exactly one required string.
    const auto text = [](const char* name) { return std::vector<Parameter>{{name, std::string()}}; };
    Add("accept_quest", acceptQuest, text("questKey"), [](const Arguments& a) { return AcceptQuestDialogueSignal{Text(a)}; });
    Add("complete_quest", completeQuest, {{"questKey", std::string()}, {"result", std::string()}},
        [](const Arguments& a) { return CompleteQuestDialogueSignal{Text(a, 0), Text(a, 1)}; });
    Add("retry_quest", retryQuest, text("questKey"), [](const Arguments& a) { return RetryQuestDialogueSignal{Text(a)}; });
    Add("complete_onboarding_step", completeOnboardingStep, text("step"),
        [](const Arguments& a) { return CompleteOnboardingStepDialogueSignal{Text(a)}; });
    Add("grant_item", grantItem, text("itemPath"), [](const Arguments& a) { return GrantItemDialogueSignal{Text(a)}; });
    Add("revoke_item", revokeItem, text("itemPath"), [](const Arguments& a) { return RevokeItemDialogueSignal{Text(a)}; });
    Add("put_away_item", putAwayItem, {}, [](const Arguments&) { return PutAwayItemDialogueSignal(); });
    Add("point_at", pointAt, text("element"), [](const Arguments& a) { return PointAtDialogueSignal{Text(a)}; });
    Add("show_ui", uiVisibility, text("element"), [](const Arguments& a) { return UiVisibilityDialogueSignal{Text(a), true}; });
    Add("hide_ui", uiVisibility, text("element"), [](const Arguments& a) { return UiVisibilityDialogueSignal{Text(a), false}; });
    // The 0 only marks the parameter as an int. It isn't optional, so the command is refused
    // without a number and 0 is never filled in.
    Add("load_scene", loadScene, {{"sceneId", 0}},
        [](const Arguments& a) { return LoadSceneCompositionRequestSignal{SceneId(std::get<int>(a[0]))}; });
    Add("end_session", endSession, {}, [](const Arguments&) { return EndSessionDialogueSignal(); });

    // The one parameter is optional and false by default. Without a controller the handler logs
    // and returns a task that does nothing, so the caller gets a task either way.
    _handlers["flashcard_round"] = {
        {{"translate", false, true}}, [flashcards](const Arguments& a, const CancelToken& cancellation) -> std::optional<Task<>> {
            if (flashcards) return flashcards->RunRoundAsync(std::get<bool>(a[0]), cancellation);
            KivoWorldLog.Error("flashcard_round called, but no flashcard drill controller is registered.");
            return [](this auto) -> Task<> { co_return; }();
        }};
}

bool DialogueCommandDispatcher::Execute(const std::string& commandText, const CancelToken& cancellation,
                                        std::optional<Task<>>& waitTask) {
    // Cleared first, so that a refused or failed command can't leave the task of an earlier one
    // behind.
    waitTask.reset();
    // Raised before any check, so listeners also hear of unknown and malformed commands.
    Executing.Raise(commandText);
    const auto refuse = [&](const std::string& why) {
        KivoWorldLog.Error(fmt::format("Cannot run <<{}>>: {}", commandText, why));
        return false;
    };
    const auto words = SplitCommand(commandText);
    if (words.empty()) return false;
    const auto found = _handlers.find(words.front());
    if (found == _handlers.end()) {
        KivoWorldLog.Error("No Narrel command handler registered for <<" + commandText + ">>.");
        return false;
    }
    const auto& parameters = found->second.Parameters;
    const std::size_t given = words.size() - 1, most = parameters.size();
    const auto required = static_cast<std::size_t>(std::ranges::count(parameters, false, &Parameter::IsOptional));
    // "complete_quest" with one word gives "expected 2 argument(s), got 1.", and "flashcard_round"
    // with two gives "expected 0-1 argument(s), got 2.".
    if (given < required || given > most)
        return refuse(fmt::format("expected {} argument(s), got {}.",
                                  most == required ? std::to_string(most) : fmt::format("{}-{}", required, most), given));

    Arguments arguments;
    // Words fill the parameters from the left and defaults fill the rest, so optional parameters
    // must come last.
    for (std::size_t i = 0; i < parameters.size(); ++i) {
        const auto value = i < given ? Convert(parameters[i], words[i + 1]) : parameters[i].Default;
        if (!value) {
            // The order must follow the alternatives of DialogueCommandParameter::Value, since the
            // variant's index selects the name. "load_scene abc" is refused with "argument 1
            // ('abc') cannot be converted to Int32.". Defaults always have a value, so words[i +
            // 1] exists here.
            constexpr const char* types[] = {"String", "Int32", "Boolean"};
            return refuse(fmt::format("argument {} ('{}') cannot be converted to {}.", i + 1, words[i + 1],
                                      types[parameters[i].Default.index()]));
        }
        arguments.push_back(*value);
    }
    // Covers only the call itself. The returned task is awaited by the caller, outside this try.
    try {
        waitTask = found->second.Method(arguments, cancellation);
        return true;
    } catch (const std::exception& error) {
        KivoWorldLog.Error(fmt::format("Command <<{}>> failed: {}", commandText, error.what()));
        return false;
    }
}
