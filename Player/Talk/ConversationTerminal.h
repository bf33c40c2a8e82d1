#pragma once
#include "Npc/NpcKey.h"
#include "Tasks/Living.h"

#include <optional>
#include <string>
#include <vector>

class IDialogueManager;
class IHintManager;
class Scope;
struct DialogueContent;
struct JournalChange;

// Shows conversations as lines of text. Options are answered by a person, or by numbers given beforehand.
class ConversationTerminal : public Living {
public:
    ConversationTerminal(Scope& world, std::optional<std::vector<int>> choices);

    void Talk(NpcKey character);
    // False when nobody is there any more.
    bool Ask(const std::string& question, std::string& answer) const;

private:
    std::optional<int> Choose(const DialogueContent& options);  // the id; none when the person has left
    std::string HintsOf(const std::string& lineId) const;
    void ShowChange(const JournalChange& change) const;

    IDialogueManager& _dialogue;
    const IHintManager& _hints;
    std::optional<std::vector<int>> _choices;
    std::size_t _nextChoice = 0;
};
