/*
 * Works out which quests, item requirements, shopkeepers and speaking info a dialogue project
 * brings. Backend metadata takes precedence: when it is given for a quest or a shop, the node
 * headers are not read for that kind, and otherwise each node is searched in turn. Both routes to
 * a quest go through the same validation, so an entry refused there adds neither a quest nor
 * requirements.
 */
#include "Content/ProjectContent.h"

#include "Content/ContentServerResponse.h"
#include "Foundation/Extensions.h"
#include "Foundation/KivoWorldLog.h"
#include "Inventory/InventoryConstants.h"
#include "Inventory/InventoryDsl.h"
#include "Narrel/NarrelProject.h"
#include "Quest/QuestConstants.h"

namespace {

std::string TrimmedHeader(const NarrelNode& node, std::string_view name) {
    const auto* value = node.FindHeader(name);
    return value ? std::string(Trimmed(*value)) : "";
}

// A bad key or a missing NPC refuses the quest. An unknown type does not: it is logged and becomes
// None, while an empty type becomes None without a message.
std::optional<QuestDefinition> CreateDefinition(const QuestMetadata& quest) {
    const auto& key = quest.QuestKey;
    if (key.empty() || key.starts_with('$')) {
        KivoWorldLog.Error("Encountered quest with invalid quest_key ('" + key +
                           "'); expected a bare key with no journal namespace prefix");
        return {};
    }
    if (quest.Npc.empty()) {
        KivoWorldLog.Error("Encountered quest with no NPC (" + key + ")");
        return {};
    }
    const auto type = TryParseEnum<QuestType>(quest.QuestType);
    if (!type && !quest.QuestType.empty())
        KivoWorldLog.Error("Encountered quest with unknown quest_type '" + quest.QuestType + "' (" + key + ")");

    QuestDefinition definition{key, quest.Npc, type.value_or(QuestType::None), quest.QuestInstanceId, quest.Reading, {}};
    for (const auto& item : quest.Items)
        if (!IsBlank(item)) definition.ItemKeys.emplace_back(Trimmed(item));
    return definition;
}

void AddQuestFromMetadata(ProjectContent& content, const QuestMetadata& quest) {
    const auto definition = CreateDefinition(quest);
    if (!definition) return;
    content.Quests.push_back(*definition);
    // Looks descriptors up by the trimmed key, so " apple " in the metadata is sought as "apple".
    // An item without an entry still becomes a requirement, with an empty descriptor list.
    for (const auto& item : definition->ItemKeys) {
        const auto* descriptors = quest.ItemDescriptors.Find(item);
        content.Requirements.push_back({item, descriptors ? *descriptors : std::vector<std::string>()});
    }
    // Keeps the quest type as the backend wrote it, even where the definition fell back to None.
    content.SpeakingInfo = {content.ResourceId, quest.QuestType, quest.Npc,
                            quest.CefrLevel,    quest.QuestKey,  quest.QuestInstanceId};
}

// A node qualifies with an npc header plus either a quest type header or a name starting with
// "Shop_". "Shop_Bakery" with an NPC and no quest type is reported as "shop". The instance id
// stays empty here.
std::optional<DialogueNodeSpeakingInfo> SpeakingInfoOf(const NarrelNode& node, const std::string& resourceId) {
    const bool hasType = node.FindHeader(QuestConstants::QuestTypeHeader) != nullptr;
    if (!node.FindHeader("npc") || !(hasType || node.Name.starts_with("Shop_"))) return {};
    return DialogueNodeSpeakingInfo{resourceId,
                                    hasType ? TrimmedHeader(node, QuestConstants::QuestTypeHeader) : "shop",
                                    TrimmedHeader(node, "npc"),
                                    TrimmedHeader(node, QuestConstants::CefrLevelHeader),
                                    TrimmedHeader(node, QuestConstants::QuestKeyHeader),
                                    ""};
}

void AddQuestFromHeaders(ProjectContent& content, const NarrelNode& node) {
    // Comes before the quest key check so that shop nodes, which may have no key, can supply it
    // too. The first node that qualifies wins.
    if (!content.SpeakingInfo) content.SpeakingInfo = SpeakingInfoOf(node, content.ResourceId);
    if (!node.FindHeader(QuestConstants::QuestKeyHeader)) return;

    QuestMetadata quest;
    quest.QuestKey = TrimmedHeader(node, QuestConstants::QuestKeyHeader);
    quest.Npc = TrimmedHeader(node, "npc");
    quest.QuestType = TrimmedHeader(node, QuestConstants::QuestTypeHeader);
    quest.Reading = TrimmedHeader(node, "reading");
    // Collected apart from the content and appended only once the definition is accepted, so a
    // refused quest leaves no requirements behind.
    std::vector<QuestItemRequirement> requirements;
    for (const auto& path : InventoryDsl::SplitItemPaths(TrimmedHeader(node, InventoryConstants::ItemsHeader))) {
        const auto item = InventoryDsl::TryParseItemPath(path);
        if (!item) continue;
        quest.Items.push_back(item->BaseKey);
        requirements.push_back({item->BaseKey, {}});
        // Only the descriptor keys are kept as requirements; their values are dropped.
        for (const auto& [key, value] : item->Descriptors) requirements.back().DescriptorKeys.push_back(key);
    }

    const auto definition = CreateDefinition(quest);
    if (!definition) return;
    content.Quests.push_back(*definition);
    content.Requirements.insert(content.Requirements.end(), requirements.begin(), requirements.end());
}

void AddShopFromMetadata(ProjectContent& content, const ShopMetadata& shop) {
    if (shop.Shop.empty()) return KivoWorldLog.Error("Shop '" + shop.ShopKey + "' names no shop to serve");
    if (shop.Npc.empty()) return KivoWorldLog.Error("Shop '" + shop.ShopKey + "' names no NPC to serve it");
    content.Shopkeepers[shop.Shop] = shop.Npc;
}

// The first node to name a shop decides its keeper; later nodes with the same shop are passed
// over.
void AddShopFromHeaders(ProjectContent& content, const NarrelNode& node) {
    const auto shop = TrimmedHeader(node, "shop");
    if (shop.empty() || content.Shopkeepers.contains(shop)) return;
    if (!node.FindHeader("npc"))
        return KivoWorldLog.Error("Node '" + node.Name + "' declares shop '" + shop + "' but names no NPC to serve it");
    content.Shopkeepers[shop] = TrimmedHeader(node, "npc");
}

}  // namespace

// The project must have a program, as it is dereferenced unchecked.
ProjectContent ProjectContent::Read(const NarrelProject& project, const QuestMetadata* quest, const ShopMetadata* shop) {
    ProjectContent content;
    // With both kinds of metadata the quest's id is used, and if that is empty the project name
    // steps in, not the shop's id.
    content.ResourceId = quest ? quest->ResourceId : shop ? shop->ResourceId : "";
    if (content.ResourceId.empty()) content.ResourceId = project.Name;
    if (quest) AddQuestFromMetadata(content, *quest);
    if (shop) AddShopFromMetadata(content, *shop);
    for (const auto& node : project.Program->Nodes) {
        // Tests whether metadata was given, not whether it was accepted, so a quest refused above
        // is not read again from the headers. The two kinds are independent: a project with quest
        // metadata can still declare shops in its headers.
        if (!quest) AddQuestFromHeaders(content, *node);
        if (!shop) AddShopFromHeaders(content, *node);
    }
    return content;
}
