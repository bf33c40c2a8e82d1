#pragma once
#include "Quest/QuestSignals.h"
#include "Reading/Placement/IReadingPlacementManager.h"
#include "Scenes/ISceneCompositionManager.h"
#include "UI/Quests/QuestToastController.h"

// Reminds a learner who enters a place of what a quest wants them to find there: a note to read, or the mart's television.
class QuestPlaceReminder final : public Component {
public:
    void Construct(ISceneCompositionManager& scenes, IReadingPlacementManager& readings,
                   ISubscriber<QuestListChangedSignal>& questList);

protected:
    void OnStarted() override { RemindOnArrivalAsync().Forget(); }

private:
    Task<> RemindOnArrivalAsync();
    void TryRemind(const std::string& questKey);

    Ref<QuestToastController> _toasts;

    ISceneCompositionManager* _scenes = nullptr;
    IReadingPlacementManager* _readings = nullptr;

    std::optional<std::vector<QuestEntry>> _quests;
    SceneId _place = SceneId::None;
    // Quests that were at their gathering step on arrival, until they have had their reminder.
    std::set<std::string> _candidates;

public:
    using Serialised = Members<QuestPlaceReminder, &QuestPlaceReminder::_toasts>;
};
