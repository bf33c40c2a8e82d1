#pragma once
#include "Tasks/Living.h"

#include <optional>
#include <string>
#include <vector>

class DialogueSession;
class IDialogueManager;
class IHintManager;
class Scope;
struct DialogueContent;
struct JournalChange;

// Shows conversations as lines of text. Options are answered by a person, or by numbers given beforehand.
class ConversationTerminal : public Living {
public:
    ConversationTerminal(Scope& world, std::optional<std::vector<int>> choices);

    // Plays a character's conversation, or the node of that name. False if there is neither.
    bool Talk(const std::string& name);
    // False at the end of the input.
    bool Ask(const std::string& question, std::string& answer) const;

private:
    void Play(DialogueSession& session);
    std::optional<int> Choose(const DialogueContent& options);  // the option's id; none if no choice was made
    std::string HintsOf(const std::string& lineId) const;
    void ShowChange(const JournalChange& change) const;

    IDialogueManager& _dialogue;
    const IHintManager& _hints;
    std::optional<std::vector<int>> _choices;
    std::size_t _nextChoice = 0;
};
