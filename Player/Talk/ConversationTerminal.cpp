/*
 * Plays dialogue sessions on standard input and output. Talk opens a session by name, and Play
 * prints its lines and moves it on until it ends or no choice is made. Choices come from a list
 * given beforehand or from a person by way of Ask. Journal changes and dialogue commands are
 * printed from subscriptions made in the constructor, so they appear among the lines as they
 * happen.
 */
#include "Talk/ConversationTerminal.h"

#include "Dialogue/DialogueCommandDispatcher.h"
#include "Dialogue/HintManager.h"
#include "Dialogue/IDialogueManager.h"
#include "Foundation/Extensions.h"
#include "Injection/Scope.h"
#include "Journal/IJournalManager.h"
#include "Npc/NpcKey.h"

#include <algorithm>
#include <iostream>

#include <fmt/format.h>
#include <unistd.h>

namespace {

// Beside the text rather than part of it.
std::string Quiet(const std::string& text) {
    // Escape codes are left out when the output goes to a file or a pipe. This is found out once,
    // at the first use.
    static const bool hasColors = isatty(STDOUT_FILENO) != 0;
    return hasColors ? "\x1b[2m" + text + "\x1b[0m" : text;
}

}  // namespace

ConversationTerminal::ConversationTerminal(Scope& world, std::optional<std::vector<int>> choices)
    : _dialogue(world.Get<IDialogueManager>()), _hints(world.Get<IHintManager>()), _choices(std::move(choices)) {
    world.Get<IJournalManager>().Subscribe(*this, [this](const JournalChange& change) { ShowChange(change); });
    world.Get<DialogueCommandDispatcher>().Executing.Subscribe(
        *this, [](const std::string& command) { std::cout << Quiet("     <<" + command + ">>") << '\n'; });
}

bool ConversationTerminal::Talk(const std::string& name) {
    const auto character = NpcHelper::GetNpcKeyFromString(name);
    if (character == NpcKey::None && !_dialogue.HasNode(name)) {
        std::cerr << "No character and no node is called " << name << ".\n";
        return false;
    }
    std::cout << '\n';
    // A character takes precedence over a node of the same name.
    auto session = character == NpcKey::None ? _dialogue.StartDialogueSequence({name}) : _dialogue.StartNpcDialogue(character);
    if (session.Current().IsEnd()) std::cout << Quiet(name + " has nothing to say.") << '\n';
    Play(session);
    return true;
}

void ConversationTerminal::Play(DialogueSession& session) {
    while (!session.Current().IsEnd()) {
        const auto& content = session.Current();
        if (content.IsOptions()) {
            const auto id = Choose(content);
            // Leaves the session where it stands. Talk still returns true, because the name was
            // found.
            if (!id) return;
            session.Choose(*id);
            continue;
        }
        if (content.IsLine()) {
            const auto& line = content.Line;
            std::cout << (line.Speaker ? *line.Speaker + ": " : "") << line.Text << '\n' << HintsOf(line.LineId);
        }
        // Content that is neither a line nor options is passed over here without any output.
        session.Advance();  // nothing that a terminal conversation waits for takes time
    }
}

std::optional<int> ConversationTerminal::Choose(const DialogueContent& content) {
    std::vector<DialogueOption> options;
    // Numbers count only the available options: if the second of three isn't available, the third
    // is shown as 2. That is why the option's id is returned and not its number.
    std::ranges::copy_if(content.Options, std::back_inserter(options), &DialogueOption::IsAvailable);
    if (options.empty()) {
        std::cout << Quiet("     None of the options is available, so the conversation can't go on.") << '\n';
        return {};
    }
    for (std::size_t i = 0; i < options.size(); ++i)
        std::cout << fmt::format("  {}. {}\n", i + 1, options[i].Text) << HintsOf(options[i].LineId);

    const auto isValid = [&](int number) { return number >= 1 && number <= std::ssize(options); };
    if (_choices) {
        // When the list runs out, 0 stands in, which is never valid, so a missing number and a
        // wrong one end in the same error.
        const int number = _nextChoice < _choices->size() ? (*_choices)[_nextChoice] : 0;
        // Counted before the check, so the message gives the place from 1: a bad first number is
        // "in place 1". The count goes on across conversations, so one list serves all the names
        // of a command.
        ++_nextChoice;
        if (!isValid(number))
            throw std::runtime_error(
                fmt::format("--choices: expected a number from 1 to {} in place {}", options.size(), _nextChoice));
        std::cout << "> " << options[number - 1].Text << '\n';
        return options[number - 1].Id;
    }
    // Empty at first, so only "> " is shown. An answer that isn't a valid number changes the
    // question and asks again, and the end of the input leaves the loop without a choice.
    std::string question;
    for (std::string answer; Ask(question, answer); question = fmt::format("A number from 1 to {}, please", options.size()))
        if (const int number = TryParseInt(answer).value_or(0); isValid(number)) return options[number - 1].Id;
    return {};
}

bool ConversationTerminal::Ask(const std::string& question, std::string& answer) const {
    // Flushed because the prompt doesn't end its line and should be seen before the input is read.
    std::cout << (question.empty() ? "" : question + " ") << "> " << std::flush;
    if (std::getline(std::cin, answer)) return true;
    // The input ended without a line break, so this keeps later output off the prompt's line.
    std::cout << '\n';
    return false;
}

std::string ConversationTerminal::HintsOf(const std::string& lineId) const {
    HintPayload hints;
    // Empty without a line break, so callers can append the result to any line without checking
    // it.
    if (!_hints.TryGetHintsForLine(lineId, hints) || hints.Tokens.empty()) return {};
    std::vector<std::string> words;
    for (const auto& token : hints.Tokens) {
        const auto word =
            token.Token + (token.Romanization.empty() ? "" : " [" + token.Romanization + "]") + " = " + token.Translation;
        // A token that occurs twice with the same reading and translation is shown once, at its
        // first place.
        if (std::ranges::find(words, word) == words.end()) words.push_back(word);
    }
    return Quiet(fmt::format("     {}", fmt::join(words, ", "))) + '\n';
}

void ConversationTerminal::ShowChange(const JournalChange& change) const {
    // A removed entry is shown with nothing after the equals sign, like one whose new value has no
    // text.
    const auto value = change.Removed ? "" : change.NewValue.ToString().value_or("");
    std::cout << Quiet(fmt::format("     [{} = {}]", change.Key, value)) << '\n';
}
