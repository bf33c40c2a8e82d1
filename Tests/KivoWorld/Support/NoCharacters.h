/*
 * Answers the NPC manager's calls with nothing: lookups come back null or empty, spawns report
 * false, and the wait ends without waiting. Suppression is not remembered either, so
 * IsQuestIndicatorSuppressed stays false even after SuppressQuestIndicator.
 */
#pragma once
#include "Npc/INpcManager.h"

// For a stage on which nobody lives.
struct NoCharacters final : Living, INpcManager {
    void PreloadForScene(SceneId) override {}
    void ReconcileNpcsForLocators(NpcLocatorCollection&) override {}
    Task<> WaitForPendingSpawnsAsync(SceneId, float, CancelToken) override { co_return; }
    void UnregisterNpcsForLocators(NpcLocatorCollection&) override {}
    NpcController* TryGetNpcControllerForKey(NpcKey) const override { return nullptr; }
    std::optional<NpcPlacement> TryGetNpcPlacement(NpcKey) const override { return {}; }
    Task<bool> SpawnNpcAtLocatorAsync(NpcKey, Ref<NpcLocator>) override { co_return false; }
    bool IsLocatorOccupied(const std::string&) const override { return false; }
    void SuppressHomeSpawn(NpcKey) override {}
    void ReleaseHomeSpawn(NpcKey) override {}
    void SuppressQuestIndicator(NpcKey) override {}
    void ReleaseQuestIndicator(NpcKey) override {}
    bool IsQuestIndicatorSuppressed(NpcKey) const override { return false; }
    Event<NpcKey>& QuestIndicatorReleased() override { return Released; }

    // Nothing here raises it; it exists so that QuestIndicatorReleased can return a reference that
    // lasts as long as the object.
    Event<NpcKey> Released;
};
