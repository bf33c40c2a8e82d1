#pragma once
#include "Content/ContentServerResponse.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Injection/Named.h"
#include "Language/LanguageCode.h"
#include "Tasks/Task.h"

class IContentManager;
class IContentService;
class IHintManager;
class IInventorySpriteCatalog;
class ITtsCatalog;
class ITvImageCatalog;
class IVocabularyDeckSource;
class OnboardingFlowDefinition;
template <class... T>
class IServiceRequest;
struct RuntimeNarrelProjects;

// What the last load brought.
struct ContentAssignmentDetails {
    std::string Date;
    std::vector<QuestMetadata> SelectedQuests;
    std::optional<::ContentProgress> ContentProgress;
    std::shared_ptr<const OnboardingFlowDefinition> OnboardingFlow;
};

class IDailyContentLoader {
public:
    virtual ~IDailyContentLoader() = default;
    virtual const ContentAssignmentDetails* LoadedContent() const = 0;
    virtual Event<>& ContentLoaded() = 0;
    // For debugging: moves the learner on to the next day, and reloads.
    virtual Task<bool> AdvanceDayAsync(std::string courseId, CancelToken cancellation) = 0;
    // The nodes that may open the welcome conversation.
    virtual const std::vector<std::string>& WelcomeDialogueNodeNames() const = 0;
    virtual bool HasOnboardingContent() const = 0;
    // Fails when the day can't be fetched, since nobody in the world would speak. What is wrong with its content is only logged.
    virtual Task<> LoadAsync(CancelToken cancellation) = 0;
    // Replaces the whole day's content. On any failure the present content stays, and the answer is false.
    virtual Task<bool> ReloadAsync(LanguageCode learningLanguage, LanguageCode fromLanguage, CancelToken cancellation,
                                   std::vector<std::string> forcedQuestKeys) = 0;
};

// Fetches the day's content and hands it to all who live by it.
class DailyContentLoader final : public IDailyContentLoader, public Living {
public:
    using Projects = std::vector<NarrelProjectRef>;
    using Keywords = OrderedMap<std::string, KeywordPayload>;

    DailyContentLoader(IContentService& contentService, INarrelProjectRegistry& registry, IHintManager& hints, ITtsCatalog& tts,
                       InventoryBank& inventoryBank, ShopCatalog& shopCatalog, IContentManager& contentManager,
                       IVocabularyDeckSource& vocabulary, IInventorySpriteCatalog& sprites, ITvImageCatalog& tvImages,
                       Named<"localProjects", Projects> localProjects,
                       Named<"localOnboardingProjects", Projects> localOnboardingProjects,
                       Named<"localWelcomeEntryNodeNames", std::vector<std::string>> localWelcomeEntryNodeNames,
                       Named<"localKeywords", Keywords> localKeywords, Named<"forceLocalContent", bool> forceLocalContent);

    const ContentAssignmentDetails* LoadedContent() const override { return _loadedContent ? &*_loadedContent : nullptr; }
    Event<>& ContentLoaded() override { return _contentLoaded; }
    const std::vector<std::string>& WelcomeDialogueNodeNames() const override { return _welcomeDialogueNodeNames; }
    bool HasOnboardingContent() const override { return _hasOnboardingContent; }
    Task<> LoadAsync(CancelToken cancellation) override;
    Task<bool> ReloadAsync(LanguageCode learningLanguage, LanguageCode fromLanguage, CancelToken cancellation,
                           std::vector<std::string> forcedQuestKeys) override;
    Task<bool> AdvanceDayAsync(std::string courseId, CancelToken cancellation) override;

private:
    // What the registry and the content manager have been given.
    struct Registered {
        Projects All;
        std::vector<QuestMetadata> Quests;
        std::vector<ShopMetadata> Shops;
    };

    bool TryApplyConfig(const std::optional<ContentConfigPayload>& payload);
    void LoadLocalPreview();
    void Apply(const ContentServerResponse& response);
    Task<bool> ReloadFrom(std::shared_ptr<IServiceRequest<ContentServerResponse>> request, CancelToken cancellation);
    bool TryReplace(const ContentServerResponse& response);
    void Swap(const Projects& removed, const Registered& added);
    void RestoreInPlaceOf(const Projects& rejected);
    void SetMetadata(const Registered& content);
    void SetCatalogs(const ContentServerResponse& response);
    void Announce(const ContentServerResponse& response, const RuntimeNarrelProjects& projects,
                  std::shared_ptr<const OnboardingFlowDefinition> flow);

    IContentService& _contentService;
    INarrelProjectRegistry& _registry;
    IHintManager& _hints;
    ITtsCatalog& _tts;
    InventoryBank& _inventoryBank;
    ShopCatalog& _shopCatalog;
    IContentManager& _contentManager;
    IVocabularyDeckSource& _vocabulary;
    IInventorySpriteCatalog& _sprites;
    ITvImageCatalog& _tvImages;
    const Projects _localProjects;
    const Projects _localOnboardingProjects;
    const std::vector<std::string> _localWelcomeEntryNodeNames;
    const Keywords _localKeywords;
    const bool _forceLocalContent;

    Registered _registered;
    std::int64_t _advanceFromDay = 0;
    std::string _advanceSessionId;  // the same for each attempt to leave that day
    std::optional<ContentAssignmentDetails> _loadedContent;
    Event<> _contentLoaded;
    std::vector<std::string> _welcomeDialogueNodeNames;
    bool _hasOnboardingContent = false;
};
