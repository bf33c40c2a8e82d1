/*
 * Declares the lookup of display names and its implementation, which asks the dialogue lines first
 * and the registry second.
 */
#pragma once
#include "Npc/NpcKey.h"

class IDialogueLineLookup;
struct NpcRegistry;

// Characters' names as learners see them.
class INpcDisplayNames {
public:
    virtual ~INpcDisplayNames() = default;
    virtual std::string GetDisplayName(NpcKey npcKey) = 0;  // empty for nobody
};

class NpcDisplayNames final : public INpcDisplayNames {
public:
    NpcDisplayNames(const NpcRegistry& registry, IDialogueLineLookup& lineLookup)
        : _registry(registry), _lineLookup(lineLookup) {}
    std::string GetDisplayName(NpcKey npcKey) override;

private:
    // Both are held by reference, so they must outlive this object.
    const NpcRegistry& _registry;
    IDialogueLineLookup& _lineLookup;
};
