#pragma once
#include "Locators/AbstractLocatorCollection.h"
#include "Messaging/MessageChannel.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcLocator.h"
#include "WorldLevel/WorldLevelSignals.h"

// The spots of one place. Has them filled when the place loads, and again whenever the cast may have changed.
class NpcLocatorCollection final : public AbstractLocatorCollection<NpcLocator> {
public:
    void Construct(INpcManager& npcManager, IWorldLevelUnlocks& unlocks);

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OnWorldScoreChanged(const WorldScoreChangedSignal& signal);

    INpcManager* _npcManager = nullptr;
    std::optional<int> _lastReconciledLevel;
};
