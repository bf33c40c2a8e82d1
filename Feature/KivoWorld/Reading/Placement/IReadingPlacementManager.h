#pragma once
#include "Foundation/SceneId.h"
#include "Messaging/Event.h"
#include "Quest/QuestEntry.h"

class ReadingLocatorCollection;

// Puts the note, sign or letter of each Read quest into the world.
class IReadingPlacementManager {
public:
    virtual ~IReadingPlacementManager() = default;

    Event<std::string> ReadingPlaced;  // with the quest's key
    virtual bool IsReadingPlacedInScene(const std::string& questKey, SceneId sceneId) const = 0;

    virtual void ReconcileReadingsForLocators(ReadingLocatorCollection& locatorCollection,
                                              const std::vector<QuestEntry>& quests) = 0;
    virtual void UnregisterReadingsForLocators(ReadingLocatorCollection& locatorCollection) = 0;
};
