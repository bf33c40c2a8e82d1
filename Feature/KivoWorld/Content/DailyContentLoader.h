#pragma once
#include "Content/ContentServerResponse.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Injection/Named.h"
#include "Tasks/Task.h"

class IContentManager;
class IContentService;
class IHintManager;
class IInventorySpriteCatalog;
class IOnboardingFlow;
class IOnboardingFlowReader;
class ITtsCatalog;
class ITvImageCatalog;
class IVocabularyDeckSource;

// What the last load brought.
struct ContentAssignmentDetails {
    std::string Date;
    std::vector<QuestMetadata> SelectedQuests;
    std::optional<::ContentProgress> ContentProgress;
    std::shared_ptr<const IOnboardingFlow> OnboardingFlow;
};

class IDailyContentLoader {
public:
    virtual ~IDailyContentLoader() = default;
    virtual const ContentAssignmentDetails* LoadedContent() const = 0;
    virtual Event<>& ContentLoaded() = 0;
    // The nodes that may open the welcome conversation.
    virtual const std::vector<std::string>& WelcomeDialogueNodeNames() const = 0;
    virtual bool HasOnboardingContent() const = 0;
    // Without content the world starts all the same; what went wrong is logged.
    virtual Task<> LoadAsync(CancelToken cancellation) = 0;
};

// Fetches the day's content and hands it to all who live by it.
class DailyContentLoader final : public IDailyContentLoader, public Living {
public:
    using Projects = std::vector<NarrelProjectRef>;
    using Keywords = OrderedMap<std::string, KeywordPayload>;

    DailyContentLoader(IContentService& contentService, INarrelProjectRegistry& registry, IHintManager& hints, ITtsCatalog& tts,
                       InventoryBank& inventoryBank, ShopCatalog& shopCatalog, IContentManager* contentManager,
                       IVocabularyDeckSource* vocabulary, IInventorySpriteCatalog* sprites, ITvImageCatalog* tvImages,
                       IOnboardingFlowReader* onboarding, Named<"localProjects", Projects> localProjects,
                       Named<"localOnboardingProjects", Projects> localOnboardingProjects,
                       Named<"localWelcomeEntryNodeNames", std::vector<std::string>> localWelcomeEntryNodeNames,
                       Named<"localKeywords", Keywords> localKeywords, Named<"forceLocalContent", bool> forceLocalContent);

    const ContentAssignmentDetails* LoadedContent() const override { return _loadedContent ? &*_loadedContent : nullptr; }
    Event<>& ContentLoaded() override { return _contentLoaded; }
    const std::vector<std::string>& WelcomeDialogueNodeNames() const override { return _welcomeDialogueNodeNames; }
    bool HasOnboardingContent() const override { return _hasOnboardingContent; }
    Task<> LoadAsync(CancelToken cancellation) override;

private:
    bool TryApplyConfig(const std::optional<ContentConfigPayload>& payload);
    void LoadLocalPreview();
    void Apply(const ContentServerResponse& response);
    std::shared_ptr<const IOnboardingFlow> ReadOnboardingFlow(const Json& manifest) const;

    IContentService& _contentService;
    INarrelProjectRegistry& _registry;
    IHintManager& _hints;
    ITtsCatalog& _tts;
    InventoryBank& _inventoryBank;
    ShopCatalog& _shopCatalog;
    IContentManager* _contentManager;
    IVocabularyDeckSource* _vocabulary;
    IInventorySpriteCatalog* _sprites;
    ITvImageCatalog* _tvImages;
    IOnboardingFlowReader* _onboarding;
    const Projects _localProjects;
    const Projects _localOnboardingProjects;
    const std::vector<std::string> _localWelcomeEntryNodeNames;
    const Keywords _localKeywords;
    const bool _forceLocalContent;

    std::optional<ContentAssignmentDetails> _loadedContent;
    Event<> _contentLoaded;
    std::vector<std::string> _welcomeDialogueNodeNames;
    bool _hasOnboardingContent = false;
};
