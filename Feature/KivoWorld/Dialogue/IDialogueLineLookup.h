#pragma once
#include <string>
#include <vector>

struct LocalizedDialogueLine {
    std::string Text;
    std::vector<std::string> Metadata;  // the line's tags
};

// The text of a line as the learner should see it. Ids may come with or without "line:".
class IDialogueLineLookup {
public:
    virtual ~IDialogueLineLookup() = default;
    virtual LocalizedDialogueLine GetLocalizedLine(const std::string& lineId) = 0;  // empty, and logged, when there is none
    virtual bool TryGetLocalizedLine(const std::string& lineId, LocalizedDialogueLine& line) = 0;
};
