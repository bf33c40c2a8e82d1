/*
 * Shows bulletin notices on a document and turns presses into actions that a caller awaits through
 * WaitForActionAsync. Opening waits until the camera has nearly arrived, then adds a class whose
 * transitions do the rest; their end events hide the ghosts or, after Hide, the whole root. A page
 * change after a pagination press is a slide in steps: the slot leaves, the pending page is
 * rendered out of sight, and the slot comes in from the other side. Any other page is rendered at
 * once.
 */
#include "UI/Bulletin/BulletinScreenView.h"

#include "Camera/ICameraController.h"
#include "Elements/ScheduledItem.h"
#include "Elements/ScrollViewElement.h"
#include "Loop/Clocks.h"
#include "UI/Bulletin/BulletinNotice.h"
#include "UI/Components/JuicyButton.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Dialogue/HintPopup.h"

namespace {

constexpr std::string_view OpenClass = "bulletin--open";
constexpr std::string_view JumpClass = "bulletin-notice-slot--jump";

}  // namespace

void BulletinScreenView::Construct(const Clocks& clocks, const ICameraController* camera) {
    _clocks = &clocks;
    _camera = camera;
}

void BulletinScreenView::Bind(Element& root) {
    _noticeSlot = MandatoryQ(root, "bulletin-notice-slot");
    _notice = MandatoryQ<BulletinNotice>(root, "bulletin-notice");
    _previousGhost = MandatoryQ<BulletinNotice>(root, "bulletin-previous-ghost");
    _nextGhost = MandatoryQ<BulletinNotice>(root, "bulletin-next-ghost");
    _scroll = MandatoryQ<ScrollViewElement>(root, "bulletin-scroll");
    _title = MandatoryQ(root, "bulletin-title");
    _body = MandatoryQ(root, "bulletin-body");
    _paginationControls = MandatoryQ<PaginationControls>(root, "bulletin-pagination-controls");
    _hintPopup = MandatoryQ<HintPopup>(root, "hint-popup");
    _hintPopup->HideOnPressIn(root);
    _followCamera = _notice->Schedule(*this, [this] { FollowCamera(); });
    _returnSlot = _noticeSlot->Schedule(*this, [this] { ReturnSlot(); });

    root.SetPicking(PickingMode::Ignore);
    MandatoryQ(root, "bulletin-backdrop")->SetPicking(PickingMode::Position);
    root.On<TransitionEndEvent>(*this, [this](TransitionEndEvent& event) { HandleTransitionEnd(event); });
    const auto exit = [this] { _action.Resolve(BulletinScreenAction::Exit); };
    MandatoryQ<MenuTopBar>(root, "bulletin-top-bar")->BackClicked.Subscribe(*this, exit);
    MandatoryQ<JuicyButton>(root, "bulletin-done-button")->Clicked.Subscribe(*this, exit);
    _paginationControls->Pressed.Subscribe(*this, [this](PaginationDirection direction) { OnPaginationPressed(direction); });
    // The root is passed along because Root() isn't usable yet: EnsureBound stores it only after
    // Bind returns, and would call Bind again.
    HideImmediate(root);
}

void BulletinScreenView::Show() { Open(true); }

void BulletinScreenView::ShowMessage(const std::string& message) {
    EnsureBound();
    // An empty page clears the title and the lines of the last notice before the message goes in.
    RenderPage({});
    _body->AddNew<LabelElement>(message)->AddClass("bulletin-line");
    Open(false);
}

void BulletinScreenView::Open(bool hasNotices) {
    Root().EnableClass("bulletin-poster-fallback", !hasNotices);
    _hintPopup->Hide();
    _paginationControls->SetDisplayed(hasNotices);
    ShowGhosts(hasNotices);

    _followCamera->Pause();
    Root().SetDisplayed(true);
    // A view that is already visible, even one that is just closing, opens at once without waiting
    // for the camera again.
    if (std::exchange(_isVisible, true)) return Root().AddClass(OpenClass);
    _openStartedAt = _clocks->Real();
    _followCamera->EveryPass();
}

void BulletinScreenView::FollowCamera() {
    // Opens a little before the camera arrives. Without a camera, a delay of 0.5 and a lead of 0.2
    // open it once 0.3 seconds have passed.
    if (GetCameraSecondsRemaining(float(_clocks->Real() - _openStartedAt)) > _openLeadSeconds) return;
    _followCamera->Pause();
    Root().AddClass(OpenClass);
}

float BulletinScreenView::GetCameraSecondsRemaining(float elapsed) const {
    return _camera ? _camera->MoveSecondsRemaining(_minOpenDelaySeconds, elapsed) : _minOpenDelaySeconds - elapsed;
}

void BulletinScreenView::HandleTransitionEnd(const TransitionEndEvent& event) {
    // The root hears the ends of its descendants' transitions too, so the target decides.
    // EnterPendingPage empties _pendingPage, so another end event from the slot doesn't start the
    // entry twice.
    if (event.Target == _noticeSlot.get() && _pendingPage) return EnterPendingPage();
    if (event.Target != _notice.get()) return;
    // The same event ends both ways: with the open class the notice has arrived and covers the
    // need for ghosts, without it the notice has left.
    if (Root().HasClass(OpenClass))
        ShowGhosts(false);
    else
        HideImmediate(Root());
}

void BulletinScreenView::ShowGhosts(bool areShown) {
    _previousGhost->SetDisplayed(areShown);
    _nextGhost->SetDisplayed(areShown);
}

void BulletinScreenView::Hide() {
    EnsureBound();
    // An action left over from this visit must not answer the first wait of the next one.
    _action.Clear();
    _hintPopup->Hide();
    // A slide that is under way is finished at once: its page is rendered, the slot goes back to
    // the middle and the direction is forgotten, so the next ShowPage doesn't slide.
    RenderPendingPage();
    ReturnSlot();
    _pendingSlideDirection = 0;
    _followCamera->Pause();
    if (!_isVisible) return;

    // A notice that can't be seen yet has no transition to wait for.
    if (_notice->Resolved().Opacity <= 0)
        HideImmediate(Root());
    else
        Root().RemoveClass(OpenClass);
}

void BulletinScreenView::HideImmediate(Element& root) {
    _isVisible = false;
    root.RemoveClass(OpenClass);
    root.SetDisplayed(false);
}

void BulletinScreenView::SetNeighborStyles(BulletinNoticeStyle previous, BulletinNoticeStyle next) {
    EnsureBound();
    _previousGhost->SetStyle(previous);
    _nextGhost->SetStyle(next);
}

Task<BulletinScreenAction> BulletinScreenView::WaitForActionAsync(CancelToken token) {
    EnsureBound();
    return _action.WaitAsync(token);
}

void BulletinScreenView::OnPaginationPressed(PaginationDirection direction) {
    // A press counts only while somebody waits for an action and the controls are fully visible.
    // Otherwise a direction could be left behind and make an unrelated page slide.
    if (!_action.IsAwaited() || _paginationControls->Resolved().Opacity < 1) return;
    if (direction != PaginationDirection::Left && direction != PaginationDirection::Right)
        throw std::out_of_range("Bulletin pagination controls does not accept direction " + std::to_string(int(direction)));
    const bool isNext = direction == PaginationDirection::Right;
    // Set before Resolve, which may let the waiting caller go on to ShowPage straight away.
    _pendingSlideDirection = isNext ? 1 : -1;
    _action.Resolve(isNext ? BulletinScreenAction::Next : BulletinScreenAction::Previous);
}

void BulletinScreenView::ShowPage(const BulletinPage& page, const std::string& sectionName, BulletinNoticeStyle style) {
    EnsureBound();
    _hintPopup->Hide();
    // A page still waiting for its slide is rendered first, so the slot never carries two pending
    // pages.
    RenderPendingPage();
    const int direction = std::exchange(_pendingSlideDirection, 0);
    if (direction == 0) return RenderPage({page, sectionName, style});
    _pendingPage = {page, sectionName, style};
    _slideDirection = direction;
    // For Next the direction is 1: the slot leaves to the left (-1), EnterPendingPage puts it on
    // the right (1), and ReturnSlot brings it back to 0. Previous is the mirror image.
    SetSlotOffstage(-direction);
}

// The slot has left on one side, and comes back from the other.
void BulletinScreenView::EnterPendingPage() {
    RenderPendingPage();
    SetSlotOffstage(_slideDirection);
    // The change of sides happens under the jump class. The scheduled ReturnSlot removes that and
    // the offstage class later, so that the jump and the way back are two separate changes of
    // style.
    _noticeSlot->AddClass(JumpClass);
    _returnSlot->Once();
}

void BulletinScreenView::SetSlotOffstage(int side) {
    _noticeSlot->EnableClass("bulletin-notice-slot--offstage-left", side < 0);
    _noticeSlot->EnableClass("bulletin-notice-slot--offstage-right", side > 0);
}

void BulletinScreenView::ReturnSlot() {
    _noticeSlot->RemoveClass(JumpClass);
    SetSlotOffstage(0);
}

void BulletinScreenView::RenderPendingPage() {
    // The exchange empties the pending page before rendering, so it is rendered once, whether the
    // slide, a new page or Hide gets here first.
    if (const auto page = std::exchange(_pendingPage, std::nullopt)) RenderPage(*page);
}

void BulletinScreenView::RenderPage(const Page& page) {
    _notice->SetStyle(page.Style);
    // The scroll position belongs to the previous notice, and a new one starts at its top.
    _scroll->SetOffset(0);
    _paginationControls->SetPageTitle(page.SectionName);

    _hintPopup->Fill(*_title, page.Text.Title, "text-h1");
    // Counted after Fill: a title that produced no elements marks the root as untitled.
    Root().EnableClass("bulletin-untitled", _title->ChildCount() == 0);
    _body->Clear();
    for (const auto& line : page.Text.BodyLines) {
        const auto row = _body->AddNew();
        row->AddClass("bulletin-line");
        _hintPopup->Fill(*row, line.HintSpannedTexts);
    }
}
