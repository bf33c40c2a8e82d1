#pragma once
#include "Quest/DialogueNodeSpeakingInfo.h"
#include "Quest/QuestDefinition.h"
#include "Records/OrderedMap.h"
#include "Shop/IShopManager.h"

#include <optional>

struct NarrelProject;
struct QuestMetadata;
struct ShopMetadata;

// What one dialogue project brings to the world beside its dialogue.
struct ProjectContent {
    // The backend's metadata decides where there is some, and the headers of the project's nodes otherwise. A mistake in
    // either is logged, and costs only its own quest or shop.
    static ProjectContent Read(const NarrelProject& project, const QuestMetadata* quest, const ShopMetadata* shop);

    std::string ResourceId;
    std::vector<QuestDefinition> Quests;
    std::vector<QuestItemRequirement> Requirements;
    OrderedMap<std::string, std::string> Shopkeepers;      // by shop
    std::optional<DialogueNodeSpeakingInfo> SpeakingInfo;  // of all its nodes
};
