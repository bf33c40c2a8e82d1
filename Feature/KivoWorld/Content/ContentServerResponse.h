#pragma once
#include "Content/NarrelPayload.h"
#include "Inventory/InventoryBank.h"
#include "Records/Json.h"
#include "Shop/ShopCatalog.h"

#include <cstdint>

struct ContentConfigPayload {
    std::int64_t Version = 0;
    std::string ContentHash;
    std::optional<InventoryBankJson> InventoryBank;
    std::optional<ShopCatalogJson> ShopCatalog;
};

// Where the picture of an item is.
struct ItemSprite {
    std::string ItemKey;
    std::string Descriptors;  // as in an item path; may be empty
    std::string Url;
};

struct QuestMetadata {
    std::string ResourceId;
    std::string QuestKey;  // also the name of its dialogue project
    std::string QuestInstanceId;
    std::string TitlePrefix;
    std::string Npc;
    std::string QuestType;
    std::string Reading;
    std::string CefrLevel;
    std::vector<std::string> Topics;
    std::vector<std::string> Items;
    OrderedMap<std::string, std::vector<std::string>> ItemDescriptors;
};

struct ShopMetadata {
    std::string ResourceId;
    std::string ShopKey;  // also the name of its dialogue project
    std::string TitlePrefix;
    std::string Shop;
    std::string Npc;
};

struct ContentProgress {
    std::int64_t ActiveDayCount = 0;
    std::int64_t TotalSessionCount = 0;
    std::int64_t TotalQuestCompletionCount = 0;
    std::string TemplateId;
    std::string TemplateContentHash;
    int DailyQuestCount = 0;
};

// One day of the world, as the backend sends it.
struct ContentServerResponse {
    std::string Date;
    std::optional<ContentConfigPayload> ContentConfig;
    std::vector<ItemSprite> ItemSprites;
    std::vector<QuestMetadata> SelectedQuests;
    std::optional<::ContentProgress> ContentProgress;
    Json OnboardingFlow;
    std::vector<ShopMetadata> Shops;
    OrderedMap<std::string, std::vector<std::string>> TvImages;
    std::optional<NarrelPayload> NarrelProject{std::in_place};
};

struct ContentDayAdvanceResponse {
    std::int64_t ActiveDayCount = 0;
    std::string ActiveLocalDate;
};
