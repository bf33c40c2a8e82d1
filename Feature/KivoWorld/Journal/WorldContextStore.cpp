/*
 * Works out world facts from quests, levels, flashcards and the clock, and stores none of them. A
 * read first tries the time of day, then the town unlocks, then the quest facts; a key that none
 * of them knows counts as missing. GetAll builds the list of known keys itself and asks the same
 * helpers, so a new fact must be added both there and to the reading path.
 */
#include "Journal/WorldContextStore.h"

#include "Flashcards/IVocabularyDeckSource.h"
#include "Loop/Clocks.h"
#include "Quest/IQuestManager.h"
#include "Records/EnumNames.h"
#include "WorldLevel/IWorldLevels.h"
#include "WorldLevel/IWorldScoreManager.h"

#include <algorithm>
#include <ctime>

namespace {

using ContextKeys = WorldContextJournalKeys;

// Hours 0 to 6 are "early", 7 to 18 "day" and 19 to 23 "late".
constexpr int FirstDayHour = 7, FirstLateHour = 19;

// Read by both ReadBool and GetAll, so a new row here is enough to add an unlock fact.
const std::pair<const std::string&, std::string_view> TownRecentUnlocks[] = {
    {ContextKeys::TownRecentMart, WorldLevelUnlockIds::KivoMart},
    {ContextKeys::TownRecentRestaurant, WorldLevelUnlockIds::Restaurant},
    {ContextKeys::TownRecentTv, WorldLevelUnlockIds::Tv},
    {ContextKeys::TownRecentPark, WorldLevelUnlockIds::Park},
    {ContextKeys::TownRecentBulletinBoard, WorldLevelUnlockIds::BulletinBoard},
};

int LocalHour(std::chrono::system_clock::time_point now) {
    const std::time_t time = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    // Fills the caller's own buffer, where plain localtime would share one between threads.
    localtime_r(&time, &local);
    return local.tm_hour;
}

}  // namespace

bool WorldContextStore::Contains(const std::string& key) const {
    JournalValue value;
    return TryRead(key, value);
}

bool WorldContextStore::TryRead(const std::string& key, JournalValue& value) const {
    value = {};
    if (key == ContextKeys::TimeOfDay)
        value = JournalValue::String(TimeOfDay());
    else if (const auto fact = ReadBool(key))
        value = JournalValue::Bool(*fact);
    // A fact that is false is still found, since its type is Bool; only an unknown key leaves
    // None.
    return value.Type != JournalValueType::None;
}

JournalEntries WorldContextStore::GetAll() const {
    std::vector keys{ContextKeys::QuestsAvailable, ContextKeys::QuestsComplete, ContextKeys::FlashcardsAvailable,
                     ContextKeys::ThanksAny};
    for (const auto& [key, unlockId] : TownRecentUnlocks) keys.push_back(key);
    // One fact for each NPC; None is left out because ReadQuestFact treats it as no giver.
    for (const NpcKey npcKey : EnumValues<NpcKey>())
        if (npcKey != NpcKey::None) keys.push_back(ContextKeys::Thanks(npcKey));

    JournalEntries entries;
    for (const auto& key : keys) entries.Bools[key] = ReadBool(key).value_or(false);
    entries.Strings[ContextKeys::TimeOfDay] = TimeOfDay();
    return entries;
}

std::string WorldContextStore::TimeOfDay() const {
    // 0 is a valid override and means midnight, so switching the override off takes a value such
    // as -1.
    const int hour = _hourOverride >= 0 && _hourOverride <= 23 ? _hourOverride : LocalHour(_clocks.Now());
    if (hour < FirstDayHour) return "early";
    return hour < FirstLateHour ? "day" : "late";
}

std::optional<bool> WorldContextStore::ReadBool(const std::string& key) const {
    for (const auto& [recentKey, unlockId] : TownRecentUnlocks)
        if (key == recentKey) return CameWithCurrentLevel(unlockId);
    return ReadQuestFact(key);
}

std::optional<bool> WorldContextStore::ReadQuestFact(const std::string& key) const {
    const int all = _quests.GetQuestCount(), completed = _quests.GetQuestCount(QuestState::Completed);
    if (key == ContextKeys::QuestsAvailable)
        return _quests.GetQuestCount(QuestState::Acquired) + _quests.GetQuestCount(QuestState::Accepted) > 1;
    // Without any quests this is false, though 0 of 0 are completed.
    if (key == ContextKeys::QuestsComplete) return all > 0 && completed == all;
    // Needs at least one word pair and a quest still to complete, so it turns false once all
    // quests are done.
    if (key == ContextKeys::FlashcardsAvailable) return !_vocabulary.Pairs().empty() && completed < all;
    if (key == ContextKeys::ThanksAny) return completed > 0;
    if (!key.starts_with(ContextKeys::ThanksPrefix)) return std::nullopt;

    // What follows the prefix names the giver. An unknown name makes the key missing, not false.
    const NpcKey giver = NpcHelper::GetNpcKeyFromString(key.substr(ContextKeys::ThanksPrefix.size()));
    if (giver == NpcKey::None) return std::nullopt;
    return _quests.GetQuestCount(QuestState::Completed, giver) > 0;
}

bool WorldContextStore::CameWithCurrentLevel(std::string_view unlockId) const {
    if (!_levels.HasLevels()) return false;  // the journal is also read before the player state has come
    // Looks at the unlocks of the current level alone, so the fact ends when the player reaches a
    // level that doesn't list this unlock.
    return std::ranges::any_of(_levels.GetUnlocksAtLevel(_score.GetCurrentLevel()),
                               [&](const UnlockDefinition& unlock) { return unlock.UnlockId == unlockId; });
}
