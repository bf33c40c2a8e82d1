/*
 * Looks up speaking info by node name, with a second map from resource to nodes that serves
 * replacement and removal.
 */
#pragma once
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"

#include <map>

class DialogueNodeSpeakingInfoIndex final : public IDialogueNodeSpeakingInfoIndex {
public:
    std::optional<DialogueNodeSpeakingInfo> TryGetForNode(const std::string& nodeName) const override;
    void SetQuest(const DialogueNodeSpeakingInfo& info, const std::vector<std::string>& nodeNames) override;
    void RemoveQuest(const std::string& resourceId) override;

private:
    std::map<std::string, DialogueNodeSpeakingInfo> _infoByNode;
    /* Holds the names as they were given, empty ones included. */
    std::map<std::string, std::vector<std::string>> _nodesByResource;
};
