#pragma once
#include "Content/ContentServerResponse.h"
#include "Content/IContentManager.h"
#include "Content/ProjectContent.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Injection/EntryPoints.h"

class IDialogueNodeSpeakingInfoIndex;
class IJournalManager;
class IQuestManager;
class IShopkeeperDirectory;

// Keeps the quests, the shops and the speaking context in step with the loaded dialogue projects. The quest manager hears of
// a batch of projects at once, when the registry says that it is complete.
class ContentManager final : public IContentManager, public IStartable, public Living {
public:
    ContentManager(INarrelProjectRegistry& registry, IJournalManager& journal, IQuestManager& quests,
                   IDialogueNodeSpeakingInfoIndex& speakingInfo, IShopManager& shops, IShopkeeperDirectory& shopkeepers,
                   ISubscriber<NarrelProjectAddedSignal>& added, ISubscriber<NarrelProjectRemovedSignal>& removed,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& changed);

    void Start() override;
    void SetServerQuestMetadata(const std::vector<QuestMetadata>& quests) override;
    void SetServerShopMetadata(const std::vector<ShopMetadata>& shops) override;
    void ClearServerMetadata() override;

private:
    // Returns the items that the project's quests need.
    std::vector<QuestItemRequirement> Track(const NarrelProjectRef& project);
    void EnsureQuestItems(const std::vector<QuestItemRequirement>& requirements);
    void OnProjectRemoved(const NarrelProjectRef& project);
    void OnRegistryChanged();
    std::vector<QuestDefinition> TakePendingAdditions();

    INarrelProjectRegistry& _registry;
    IJournalManager& _journal;
    IQuestManager& _quests;
    IDialogueNodeSpeakingInfoIndex& _speakingInfo;
    IShopManager& _shops;
    IShopkeeperDirectory& _shopkeepers;
    ISubscriber<NarrelProjectAddedSignal>& _added;
    ISubscriber<NarrelProjectRemovedSignal>& _removed;
    ISubscriber<NarrelProjectRegistryChangedSignal>& _changed;

    std::map<NarrelProjectRef, ProjectContent> _contents;
    std::vector<NarrelProjectRef> _pendingAdditions;
    std::vector<QuestDefinition> _pendingRemovals;
    // A project is named like its quest or shop.
    OrderedMap<std::string, QuestMetadata> _serverQuests;
    OrderedMap<std::string, ShopMetadata> _serverShops;
};
