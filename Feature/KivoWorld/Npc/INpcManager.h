#pragma once
#include "Foundation/SceneId.h"
#include "Maths/Vector.h"
#include "Messaging/Event.h"
#include "Npc/NpcKey.h"
#include "Tasks/Task.h"

class NpcController;
class NpcLocator;
class NpcLocatorCollection;

struct NpcPlacement {
    ::SceneId SceneId = ::SceneId::None;
    Vector3 Position{0};
};

// Puts the characters at their spots, and knows where each one is.
class INpcManager {
public:
    virtual ~INpcManager() = default;

    // Starts loading the bodies of those who will appear there.
    virtual void PreloadForScene(SceneId sceneId) = 0;
    // Removes who may no longer be shown at these spots, and starts spawning who belongs there.
    virtual void ReconcileNpcsForLocators(NpcLocatorCollection& locatorCollection) = 0;
    // Waits no longer than that much real time.
    virtual Task<> WaitForPendingSpawnsAsync(SceneId sceneId, float maxWaitSeconds, CancelToken token) = 0;
    virtual void UnregisterNpcsForLocators(NpcLocatorCollection& locatorCollection) = 0;

    // Nothing for a character that isn't spawned.
    virtual NpcController* TryGetNpcControllerForKey(NpcKey npcKey) const = 0;
    virtual std::optional<NpcPlacement> TryGetNpcPlacement(NpcKey npcKey) const = 0;

    // True when the character was placed.
    virtual Task<bool> SpawnNpcAtLocatorAsync(NpcKey npcKey, Ref<NpcLocator> locator) = 0;
    // A spawn that is under way counts.
    virtual bool IsLocatorOccupied(const std::string& locatorKey) const = 0;

    // Neither spawns or removes anybody at that moment.
    virtual void SuppressHomeSpawn(NpcKey npcKey) = 0;
    virtual void ReleaseHomeSpawn(NpcKey npcKey) = 0;

    virtual void SuppressQuestIndicator(NpcKey npcKey) = 0;
    virtual void ReleaseQuestIndicator(NpcKey npcKey) = 0;
    virtual bool IsQuestIndicatorSuppressed(NpcKey npcKey) const = 0;
    virtual Event<NpcKey>& QuestIndicatorReleased() = 0;
};
