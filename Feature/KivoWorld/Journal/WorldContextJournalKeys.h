/*
 * Spells out the keys of the "$context" namespace in one place, so that the store that answers
 * them and other code agree on the names. All of them are built from one template.
 */
#pragma once
#include "Journal/JournalKeys.h"
#include "Npc/NpcKey.h"

// The facts about the world that scripts can read, such as $context__time_of_day.
struct WorldContextJournalKeys {
    // Must stay the first member, as the keys below are initialised from it in order.
    static inline const JournalKeyTemplate Template = JournalKeyTemplate::Prefixed("$context");

    static inline const std::string TimeOfDay = Template.For("time_of_day");  // "early", "day" or "late"
    static inline const std::string QuestsAvailable = Template.For("quests_available");
    static inline const std::string QuestsComplete = Template.For("quests_complete");
    static inline const std::string FlashcardsAvailable = Template.For("flashcards_available");
    static inline const std::string ThanksAny = Template.For("thanks_any");
    // ThanksAny starts with this too, so a reader must compare with ThanksAny before it takes the
    // rest of the key for an NPC's name.
    static inline const std::string ThanksPrefix = Template.For("thanks_");
    static inline const std::string TownRecentMart = Template.For("town_recent_mart");
    static inline const std::string TownRecentRestaurant = Template.For("town_recent_restaurant");
    static inline const std::string TownRecentTv = Template.For("town_recent_tv");
    static inline const std::string TownRecentPark = Template.For("town_recent_park");
    static inline const std::string TownRecentBulletinBoard = Template.For("town_recent_bulletin_board");

    static std::string Thanks(NpcKey npcKey) { return ThanksPrefix + NpcHelper::GetStringFromNpcKey(npcKey); }
};
