// The shape of a day's JSON files. Members that nothing here looks into are passed on to the world as they are written.
#pragma once
#include "Records/Json.h"

#include <map>

struct DayOutline {
    struct Descriptor {
        std::string Key;
        std::vector<std::string> Values;
    };
    struct Item {
        std::string Key;
        std::vector<Descriptor> Descriptors;
    };
    struct Bank {
        std::vector<Item> Items;
    };
    struct Stock {
        std::string Key;
        std::vector<std::string> Items;
    };
    struct Catalog {
        std::vector<Stock> Shops;
    };
    struct Config {
        std::int64_t Version = 0;
        std::string ContentHash;
        Bank InventoryBank;
        Catalog ShopCatalog;
    };
    struct Quest {
        std::string ResourceId, QuestKey, TitlePrefix, Npc, QuestType, Reading, CefrLevel;
        std::vector<std::string> Topics, Items;
        std::vector<std::string> Needs;  // unlocks without which it isn't served
        std::map<std::string, std::vector<std::string>> ItemDescriptors;
    };
    struct OpenShop {
        std::string ResourceId, ShopKey, TitlePrefix, Shop, Npc;
    };
    struct Dialogue {
        std::vector<std::string> WelcomeEntryNodeNames;
        Json Localization;
    };

    Config ContentConfig;
    std::vector<Quest> SelectedQuests;
    std::vector<OpenShop> Shops;
    Dialogue NarrelProject;
    Json ItemSprites, ContentProgress, OnboardingFlow, TvImages;
};

// The shape of PlayerState.json, which is the same for all days.
struct LearnerOutline {
    struct Person {
        std::string Username, Name, FromLanguage, LearningLanguage;
    };
    struct Unlock {
        std::string UnlockId;
        int UnlockType = 0, CurrencyAmount = 0;
        std::string UnlockLineId;  // its name on the card of the new level
    };
    struct Level {
        int Level = 0, RequiredWorldScore = 0;
        std::vector<Unlock> Unlocks;
    };

    Person Profile;
    Json LearnerState, LanguageCourseProgression;
    std::vector<Level> WorldLevels;
};
