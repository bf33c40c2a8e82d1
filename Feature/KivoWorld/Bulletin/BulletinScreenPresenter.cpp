/*
 * Runs a visit to a board: it fetches the eligible notices for a key, shows one page at a time and
 * waits for the view to report an action. RunAsync prepares the view and hides it at the end, and
 * LeafThroughAsync holds the loop in between. The members that start with _open keep what is on
 * show, so that ShowNextNoticeStyle can draw the same page again. A board without notices shows a
 * fallback line instead.
 */
#include "Bulletin/BulletinScreenPresenter.h"

#include "Audio/ISfxManager.h"
#include "Dialogue/IDialogueLineLookup.h"
#include "Dialogue/IDialogueManager.h"
#include "Dialogue/ProjectCategory.h"
#include "Maths/IListExtensions.h"
#include "Tasks/Finally.h"

namespace {

constexpr ProjectCategory BulletinSection{.Header = BulletinTags::BulletinSectionHeader,
                                          .LineIdPrefix = BulletinTags::SectionNameLineIdPrefix,
                                          .Surface = "Bulletin",
                                          .Noun = "section",
                                          .FullNoun = "bulletin section",
                                          .LineNoun = "Bulletin section"};

}  // namespace

BulletinScreenPresenter::BulletinScreenPresenter(IDialogueManager& dialogues, IDialogueLineLookup& lines,
                                                 const INarrelProjectRegistry& projects, const IHintManager& hints,
                                                 ISfxManager& sfx, Named<"pageChangeSfx", Asset<SfxAsset>> pageChangeSfx)
    : _dialogues(dialogues), _lines(lines), _projects(projects), _hints(hints), _sfx(sfx), _pageChangeSfx(pageChangeSfx.Value) {
    IListExtensions::Shuffle(_styles);
}

Task<> BulletinScreenPresenter::RunAsync(Ref<IBulletinScreenView> view, std::string bulletinKey, CancelToken token) {
    const auto notices = _dialogues.GetEligibleBulletinEntryNodes(bulletinKey);
    // Runs whichever way the coroutine ends, so that _openView doesn't outlast the visit. The view
    // itself may be gone by then.
    const Finally close([&] {
        _openView = nullptr;
        if (view) view->Hide();
    });
    // The code below needs at least one notice: for none, size() - 1 would wrap round and the
    // remainder in LeafThroughAsync would divide by zero.
    if (notices.empty()) {
        view->ShowMessage(_lines.GetLocalizedLine(BulletinTags::BulletinFallbackLineId).Text);
        // Any action closes the message, since there is nothing to leaf through.
        co_await view->WaitForActionAsync(token);
        co_return;
    }
    // Leafing wraps round, so the last notice lies before the first. With seven notices that is
    // index 6, which gets _styles[6 % 5], or _styles[1].
    view->SetNeighborStyles(StyleOf(notices.size() - 1), StyleOf(1));
    view->Show();
    _openView = view;
    co_await LeafThroughAsync(view, notices, token);
}

Task<> BulletinScreenPresenter::LeafThroughAsync(Ref<IBulletinScreenView> view, std::vector<BulletinEntryNode> notices,
                                                 CancelToken token) {
    for (std::size_t index = 0;;) {
        // Read anew at each turn, so leafing back to a notice starts another dialogue session for
        // it.
        _openPage = ReadPage(notices[index]);
        _openSectionName = BulletinSection.ResolveName(notices[index].NodeName, _projects, _lines);
        _openStyle = StyleOf(index);
        view->ShowPage(_openPage, _openSectionName, _openStyle);

        const auto action = co_await view->WaitForActionAsync(token);
        if (action == BulletinScreenAction::Exit) co_return;
        // Adding size() - 1 steps back without going below zero. With four notices, Previous at 0
        // gives (0 + 3) % 4 = 3, and Next at 3 gives 4 % 4 = 0.
        index = (index + (action == BulletinScreenAction::Next ? 1 : notices.size() - 1)) % notices.size();
        _sfx.Play(_pageChangeSfx);
    }
}

BulletinPage BulletinScreenPresenter::ReadPage(const BulletinEntryNode& notice) {
    DialogueSession session = _dialogues.StartBulletinDialogue(notice);
    BulletinPage page;
    page.BodyLines = DocumentReader::Read(session, _hints, "Bulletin", {{BulletinTags::BulletinTitleTag, &page.Title}});
    return page;
}

void BulletinScreenPresenter::ShowNextNoticeStyle() {
    if (!_openView) return;
    // Follows the order of the enum, not the shuffled one: Jagged is 4, and (4 + 1) % 5 leads back
    // to Note. The size of _styles stands for the number of styles here, so a new style has to go
    // into both. The choice lasts until the next page turn, which sets the style again.
    _openStyle = BulletinNoticeStyle((std::size_t(_openStyle) + 1) % _styles.size());
    _openView->ShowPage(_openPage, _openSectionName, _openStyle);
}
