/*
 * Follow subscribes once to each new world and notes finished quests and opened gem boxes as the
 * game announces them. FindLost compares these notes with the saved progress and describes the
 * first one missing there.
 */
#include "Checks/Deeds.h"

#include "Gems/GemSignals.h"
#include "Look/SceneSearch.h"
#include "Messaging/MessageChannel.h"
#include "Network/WorldActionQueue.h"
#include "Quest/QuestSignals.h"

#include <algorithm>

#include <fmt/format.h>

void Deeds::Follow(Engine& engine) {
    // The reference ends with its world, so this passes again after the next launch.
    if (_world) return;
    auto* world = FindService<WorldActionQueue>(engine);
    if (!world) return;
    _world = world;
    // A new world has begun, so the boxes opened in the last one now have to be saved in full.
    _done->GemBoxes.merge(_done->OpenedNow);
    // The callbacks share the notes instead of holding this object, so they stay valid however
    // long the world lives.
    FindService<ISubscriber<QuestCompletionRequestedSignal>>(engine)->Subscribe(*world, [done = _done](const auto& quest) {
        done->Quests.emplace(quest.Definition.QuestKey, quest.Definition.QuestInstanceId);
    });
    FindService<ISubscriber<GemBoxAcquiredSignal>>(engine)->Subscribe(
        *world, [done = _done](const auto& box) { done->OpenedNow.insert(box.GemBoxId); });
}

std::string Deeds::FindLost(const LearnerProgress& saved) const {
    for (const auto& [key, instance] : _done->Quests) {
        const auto isDone = [&](const ServedQuest& quest) {
            return quest.QuestKey == key && quest.QuestInstanceId == instance && quest.State == QuestStage::Completed;
        };
        if (std::ranges::none_of(saved.Quests, isDone))
            return fmt::format("{} of {}, which was finished, as open", key, instance);
    }
    for (const auto& box : saved.GemBoxes)
        if (_done->GemBoxes.contains(box.GemBoxId) && box.GemsCollected < box.GemCount)
            return fmt::format("{} of the {} gems of {}", box.GemsCollected, box.GemCount, box.GemBoxId);
    return {};
}
