#pragma once
#include "Quest/DialogueNodeSpeakingInfo.h"

#include <optional>
#include <vector>

// Tells the speaking exercise which quest or shop a dialogue node belongs to.
class IDialogueNodeSpeakingInfoIndex {
public:
    virtual ~IDialogueNodeSpeakingInfoIndex() = default;
    virtual std::optional<DialogueNodeSpeakingInfo> TryGetForNode(const std::string& nodeName) const = 0;
    // Replaces the nodes of the info's resource. A node of two resources belongs to the one that was set last.
    virtual void SetQuest(const DialogueNodeSpeakingInfo& info, const std::vector<std::string>& nodeNames) = 0;
    virtual void RemoveQuest(const std::string& resourceId) = 0;
};
