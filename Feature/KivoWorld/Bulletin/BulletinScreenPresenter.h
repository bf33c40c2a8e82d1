/*
 * Declares the presenter behind the bulletin screen and the interface its callers use. A caller
 * starts RunAsync with a view and a board's key, and the task goes on until the learner leaves or
 * the wait is cancelled. Meanwhile the presenter remembers the open view, page, section and style
 * for ShowNextNoticeStyle. There is room for one visit only, so two runs mustn't overlap.
 */
#pragma once
#include "Audio/AudioAssets.h"
#include "Bulletin/IBulletinScreenView.h"
#include "Injection/Named.h"

#include <array>

struct BulletinEntryNode;
class IDialogueLineLookup;
class IDialogueManager;
class INarrelProjectRegistry;
class ISfxManager;

struct BulletinTags {
    static constexpr auto BulletinTitleTag = "bulletin_title";
    static constexpr auto BulletinSectionHeader = "bulletin_section";
    static constexpr auto SectionNameLineIdPrefix = "bulletin_section_";
    // The line that is shown when a board has no eligible notice.
    static constexpr auto BulletinFallbackLineId = "bulletin_fallback";
};

// Lets the learner leaf through the notices of a board until they leave.
class IBulletinScreenPresenter {
public:
    virtual ~IBulletinScreenPresenter() = default;
    virtual Task<> RunAsync(Ref<IBulletinScreenView> view, std::string bulletinKey, CancelToken token) = 0;
    // Shows the open notice, if there is one, in the style that is declared after its own.
    virtual void ShowNextNoticeStyle() = 0;
};

class BulletinScreenPresenter final : public Living, public IBulletinScreenPresenter {
public:
    BulletinScreenPresenter(IDialogueManager& dialogues, IDialogueLineLookup& lines, const INarrelProjectRegistry& projects,
                            const IHintManager& hints, ISfxManager& sfx, Named<"pageChangeSfx", Asset<SfxAsset>> pageChangeSfx);

    Task<> RunAsync(Ref<IBulletinScreenView> view, std::string bulletinKey, CancelToken token) override;
    void ShowNextNoticeStyle() override;

private:
    // Takes the notices by value, so that they live in the coroutine across its waits.
    Task<> LeafThroughAsync(Ref<IBulletinScreenView> view, std::vector<BulletinEntryNode> notices, CancelToken token);
    BulletinPage ReadPage(const BulletinEntryNode& notice);
    // Styles repeat from the sixth notice on: index 5 gets _styles[0] again.
    BulletinNoticeStyle StyleOf(std::size_t index) const { return _styles[index % _styles.size()]; }

    // The services are held by reference and have to outlive the presenter.
    IDialogueManager& _dialogues;
    IDialogueLineLookup& _lines;
    const INarrelProjectRegistry& _projects;
    const IHintManager& _hints;
    ISfxManager& _sfx;
    Asset<SfxAsset> _pageChangeSfx;

    // Shuffled once, so that a notice keeps its look for the whole visit.
    std::array<BulletinNoticeStyle, 5> _styles{BulletinNoticeStyle::Note, BulletinNoticeStyle::Scrap,
                                               BulletinNoticeStyle::Organic, BulletinNoticeStyle::ArtDeco,
                                               BulletinNoticeStyle::Jagged};
    // Set only while notices are on show. It stays empty during the fallback message, so
    // ShowNextNoticeStyle does nothing then.
    Ref<IBulletinScreenView> _openView;
    BulletinPage _openPage;
    std::string _openSectionName;
    BulletinNoticeStyle _openStyle = BulletinNoticeStyle::Note;
};
