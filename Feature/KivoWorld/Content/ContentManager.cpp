/*
 * Turns loaded dialogue projects into quests, shopkeepers, speaking context and needed shop items,
 * and undoes this when a project goes. Track reads a project once and keeps the result in
 * _contents, so that removal can release just what was registered. Quest definitions wait in the
 * pending lists until the registry reports a change, while the other services are told at once.
 * Server metadata is looked up only while a project is being tracked, so it has to be set before
 * the project arrives.
 */
#include "Content/ContentManager.h"

#include "Foundation/KivoWorldLog.h"
#include "Journal/IJournalManager.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Quest/IQuestManager.h"
#include "Shop/IShopkeeperDirectory.h"

#include <algorithm>

namespace {

// The first entry with a key wins and later ones are logged. An entry with an empty key is dropped
// without a log, as the empty key never gets into the map.
template <class Metadata>
OrderedMap<std::string, Metadata> ByKey(const std::vector<Metadata>& entries, std::string Metadata::* key,
                                        const std::string& kind) {
    OrderedMap<std::string, Metadata> map;
    for (const auto& entry : entries) {
        if (map.contains(entry.*key))
            KivoWorldLog.Error("Encountered duplicate server " + kind + " metadata (" + entry.*key + ")");
        else if (!(entry.*key).empty())
            map[entry.*key] = entry;
    }
    return map;
}

}  // namespace

ContentManager::ContentManager(INarrelProjectRegistry& registry, IJournalManager& journal, IQuestManager& quests,
                               IDialogueNodeSpeakingInfoIndex& speakingInfo, IShopManager& shops,
                               IShopkeeperDirectory& shopkeepers, ISubscriber<NarrelProjectAddedSignal>& added,
                               ISubscriber<NarrelProjectRemovedSignal>& removed,
                               ISubscriber<NarrelProjectRegistryChangedSignal>& changed)
    : _registry(registry),
      _journal(journal),
      _quests(quests),
      _speakingInfo(speakingInfo),
      _shops(shops),
      _shopkeepers(shopkeepers),
      _added(added),
      _removed(removed),
      _changed(changed) {}

void ContentManager::SetServerQuestMetadata(const std::vector<QuestMetadata>& quests) {
    _serverQuests = ByKey(quests, &QuestMetadata::QuestKey, "quest");
}

void ContentManager::SetServerShopMetadata(const std::vector<ShopMetadata>& shops) {
    _serverShops = ByKey(shops, &ShopMetadata::ShopKey, "shop");
}

void ContentManager::ClearServerMetadata() {
    _serverQuests.clear();
    _serverShops.clear();
}

void ContentManager::Start() {
    std::vector<QuestItemRequirement> requirements;
    // Loops over a copy of the list, so the loop stays valid even if the registry's own list
    // changes meanwhile.
    for (const auto& project : auto(_registry.Projects())) std::ranges::move(Track(project), std::back_inserter(requirements));
    // Taking the additions also empties the pending list; otherwise the first registry change
    // would add these quests a second time.
    _quests.Initialize(TakePendingAdditions());
    EnsureQuestItems(requirements);

    // Subscribes only after the existing projects have been tracked and the quest manager has its
    // first definitions, so these handlers work on top of a finished start.
    _added.Subscribe(*this, [this](const auto& signal) { EnsureQuestItems(Track(signal.Project)); });
    _removed.Subscribe(*this, [this](const auto& signal) { OnProjectRemoved(signal.Project); });
    _changed.Subscribe(*this, [this](const auto&) { OnRegistryChanged(); });
}

std::vector<QuestItemRequirement> ContentManager::Track(const NarrelProjectRef& project) {
    // A second Track of the same project must stop here: it would queue the project twice, and its
    // quests would then be added twice. The empty result means that no items are requested again.
    if (_contents.contains(project)) {
        KivoWorldLog.Error("Encountered duplicate project in registry (" + project->Name + ")");
        return {};
    }
    _journal.SeedDeclaredVariables(*project->Program);
    const auto content = ProjectContent::Read(*project, _serverQuests.Find(project->Name), _serverShops.Find(project->Name));
    // Stored before the project is queued, because TakePendingAdditions looks up each queued
    // project in _contents.
    _contents[project] = content;
    _pendingAdditions.push_back(project);

    if (content.SpeakingInfo) {
        std::vector<std::string> nodeNames;
        for (const auto& node : project->Program->Nodes) nodeNames.push_back(node->Name);
        _speakingInfo.SetQuest(*content.SpeakingInfo, nodeNames);
    }
    for (const auto& [shop, shopkeeper] : content.Shopkeepers) _shopkeepers.SetShopkeeper(shop, shopkeeper);
    return content.Requirements;
}

void ContentManager::EnsureQuestItems(const std::vector<QuestItemRequirement>& requirements) {
    // Called straight away, not held back for the registry's change signal as the quest
    // definitions are.
    if (!requirements.empty()) _shops.EnsureQuestItems(requirements);
}

void ContentManager::OnProjectRemoved(const NarrelProjectRef& project) {
    // Takes the entry out of the map but keeps it alive in the local handle, so the content can
    // still be read below.
    const auto tracked = _contents.extract(project);
    if (!tracked) return KivoWorldLog.Error("Encountered untracked project removal (" + project->Name + ")");
    const auto& content = tracked.mapped();
    // A project that is still pending was never handed to the quest manager, so dropping it from
    // the queue is enough. Without the erase, TakePendingAdditions would look for content that is
    // gone, and at() would throw.
    const bool wasPending = std::erase(_pendingAdditions, project) > 0;
    if (!wasPending) std::ranges::copy(content.Quests, std::back_inserter(_pendingRemovals));
    _speakingInfo.RemoveQuest(content.ResourceId);
    if (!content.Requirements.empty()) _shops.ReleaseQuestItems(content.Requirements);
    for (const auto& [shop, shopkeeper] : content.Shopkeepers) _shopkeepers.ClearShopkeeper(shop);
}

// Removals first: a reloaded day brings the same keys again.
void ContentManager::OnRegistryChanged() {
    // The list is swapped for an empty one before the call, so a definition is handed over for
    // removal once only.
    if (!_pendingRemovals.empty()) _quests.RemoveDefinitions(std::exchange(_pendingRemovals, {}));
    if (const auto added = TakePendingAdditions(); !added.empty()) _quests.AddDefinitions(added);
}

std::vector<QuestDefinition> ContentManager::TakePendingAdditions() {
    std::vector<QuestDefinition> definitions;
    // Empties the queue first, then gathers the quests in the order in which their projects were
    // tracked.
    for (const auto& project : std::exchange(_pendingAdditions, {}))
        std::ranges::copy(_contents.at(project).Quests, std::back_inserter(definitions));
    return definitions;
}
