/*
 * Keeps two maps in step: one tells which info a node has, the other remembers a resource's nodes
 * so that RemoveQuest finds them without a search.
 */
#include "Quest/DialogueNodeSpeakingInfoIndex.h"

std::optional<DialogueNodeSpeakingInfo> DialogueNodeSpeakingInfoIndex::TryGetForNode(const std::string& nodeName) const {
    const auto found = _infoByNode.find(nodeName);
    if (found == _infoByNode.end()) return {};
    return found->second;
}

void DialogueNodeSpeakingInfoIndex::SetQuest(const DialogueNodeSpeakingInfo& info, const std::vector<std::string>& nodeNames) {
    // The old nodes go first, or those missing from the new list would still be found.
    RemoveQuest(info.ResourceId);
    for (const auto& name : nodeNames)
        if (!name.empty()) _infoByNode[name] = info;
    _nodesByResource[info.ResourceId] = nodeNames;
}

void DialogueNodeSpeakingInfoIndex::RemoveQuest(const std::string& resourceId) {
    if (resourceId.empty()) return;
    if (const auto removed = _nodesByResource.extract(resourceId))
        for (const auto& name : removed.mapped()) _infoByNode.erase(name);
}
