#pragma once
#include "Dialogue/DialogueEntryNodes.h"
#include "Dialogue/DialogueSession.h"
#include "Npc/NpcKey.h"

// The world's one dialogue runtime. Each start ends the conversation before it and gives a session that holds the first content.
class IDialogueManager {
public:
    virtual ~IDialogueManager() = default;

    virtual bool IsActive() const = 0;
    virtual bool HasNode(const std::string& nodeName) const = 0;
    virtual DialogueSession StartDialogueSequence(const std::vector<std::string>& nodeNames) = 0;
    virtual DialogueSession StartNpcDialogue(NpcKey npcKey) = 0;
    virtual std::vector<TvEntryNode> GetEligibleTvEntryNodes(const std::string& tvKey) = 0;
    virtual DialogueSession StartTvDialogue(const TvEntryNode& entryNode) = 0;
    virtual DialogueSession StartReadingDialogue(const std::string& readingKey) = 0;
    virtual std::vector<BulletinEntryNode> GetEligibleBulletinEntryNodes(const std::string& bulletinKey) = 0;
    virtual DialogueSession StartBulletinDialogue(const BulletinEntryNode& entryNode) = 0;
};
