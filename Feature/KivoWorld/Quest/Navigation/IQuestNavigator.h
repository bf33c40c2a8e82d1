#pragma once
#include "Assets/Asset.h"
#include "Quest/Navigation/QuestDestination.h"
#include "Scene/Template.h"
#include "Tasks/Task.h"

// How far a trip goes: it shows the place, goes there, or also opens the target as a tap would.
enum class QuestNavigationLevel { Look, WalkIn, Talk };

// Takes the learner to where a quest continues.
class IQuestNavigator {
public:
    virtual ~IQuestNavigator() = default;

    // The level that the quest toasts navigate with.
    virtual QuestNavigationLevel Level() const = 0;
    virtual void SetLevel(QuestNavigationLevel level) = 0;

    // A new trip ends the one before. Neither that nor an unreachable target is a failure.
    virtual Task<> NavigateAsync(QuestDestination destination, QuestNavigationLevel level, Asset<Template> transition) = 0;
};
