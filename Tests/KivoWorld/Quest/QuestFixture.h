// The world with quests that a test makes up, and a backend whose word on them the test gives.
#pragma once
#include "KivoWorld/Npc/CastFixture.h"
#include "PlayerState/QuestStateSnapshot.h"
#include "Quest/IQuestManager.h"
#include "Quest/QuestSignals.h"

#include <fmt/format.h>

struct QuestFixture : CastFixture {
    QuestFixture() { Backend.ServeFolders({"EveryDay", "Days/01-Bread"}); }

    // Without an instance id, so that nothing asks the backend for it.
    static QuestDefinition Quest(std::string key, std::string giver = "mirra", QuestType type = QuestType::Topical) {
        return {std::move(key), std::move(giver), type, "", "", {}};
    }
    IQuestManager& Quests() const { return Get<IQuestManager>(); }

    void Report(const std::string& questKey, const std::string& state, int retryCount = 0) {
        const QuestStateSnapshot patch{{{QuestStateEntry{questKey, "", state, state == "completed" ? "full" : "", retryCount}}}};
        Quests().TryApplyServerPatch(&patch, Quest(questKey), QuestState::None, 0, false);
    }

    std::vector<QuestEntry> List() { return Collect<QuestListChangedSignal>().back().Quests; }
    // "a Accepted, b Acquired"
    std::string Shown() {
        std::string text;
        for (const auto& quest : List())
            text += fmt::format("{}{} {}", text.empty() ? "" : ", ", quest.QuestKey, EnumName(quest.State));
        return text;
    }
};
