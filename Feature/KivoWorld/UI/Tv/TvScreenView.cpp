/*
 * Lays the TV's controls over the stage and tells the stage where on the screen its picture
 * belongs. A visit runs from BeginVisit to EndVisit, and between them the content can be shown,
 * replaced by a message or hidden. Presses of the arrows and the back button become actions, which
 * the presenter awaits one at a time. An exit is remembered for the rest of the visit, so it isn't
 * lost when nobody is waiting.
 */
#include "UI/Tv/TvScreenView.h"

#include "Loop/Waits.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"
#include "Tv/TvScreenStage.h"
#include "UI/Components/MenuTopBar.h"

#include <fmt/format.h>

namespace {

constexpr const char* ContentHiddenClass = "tv-content-hidden";
constexpr const char* MessageClass = "tv-message";
// In game time, as passed to WithTimeout.
constexpr double FrameTimeoutSeconds = 2;

TvScreenAction ActionOf(PaginationDirection direction) {
    switch (direction) {
        case PaginationDirection::Left:
            return TvScreenAction::Previous;
        case PaginationDirection::Right:
            return TvScreenAction::Next;
    }
    throw std::out_of_range(fmt::format("TV does not support pagination in direction {}", std::to_underlying(direction)));
}

}  // namespace

void TvScreenView::Bind(Element& root) {
    const auto topBar = MandatoryQ<MenuTopBar>(root, "tv-top-bar");
    _slot = MandatoryQ(root, "tv-screen");
    _paginationControls = MandatoryQ<PaginationControls>(root, "tv-pagination-controls");
    _caption = MandatoryQ<LabelElement>(root, "tv-caption");
    // The root lets touches through and the backdrop takes them, so what lies behind is covered
    // only where the backdrop is.
    root.SetPicking(PickingMode::Ignore);
    MandatoryQ(root, "tv-backdrop")->SetPicking(PickingMode::Position);

    topBar->BackClicked.Subscribe(*this, [this] { OnExitClicked(); });
    _paginationControls->Pressed.Subscribe(*this,
                                           [this](PaginationDirection direction) { _action.Resolve(ActionOf(direction)); });
    // The frame is the slot's place relative to the root, so a change of either one moves it.
    for (Element* element : {_slot.get(), &root})
        element->On<GeometryChangedEvent>(*this, [this](GeometryChangedEvent&) { HandleGeometryChanged(); });
    root.SetDisplayed(false);
}

void TvScreenView::BeginVisit(Ref<TvScreenStage> stage) {
    // Set before the image is cleared below, because SetImage does nothing without a stage.
    _screenStage = std::move(stage);
    _exitRequested = false;
    Root().RemoveClass(MessageClass);
    // The view is displayed with its content hidden: the slot gets its layout while the camera is
    // still moving in.
    Root().AddClass(ContentHiddenClass);
    ClearCaption();
    SetTitle("");
    SetImage(nullptr);
    Root().SetDisplayed(true);
}

// The guard cancels the polling when the wait ends, so that after a timeout no task goes on asking
// for the frame.
Task<Rect> TvScreenView::WaitForFrameAsync(CancelToken token) {
    CancelSource polling({token});
    const Finally stop([&] { polling.Cancel(); });
    co_return co_await WithTimeout(PollFrameAsync(polling), FrameTimeoutSeconds, Clock::Game);
}

Task<Rect> TvScreenView::PollFrameAsync(CancelToken token) {
    co_await WaitUntil([this] { return TryGetFrame().has_value(); }, token);
    co_return *TryGetFrame();
}

// Drops the stage without clearing its picture; Hide does that and must come earlier, while the
// stage is still set.
void TvScreenView::EndVisit() {
    _action.Clear();
    _screenStage = nullptr;
    Root().SetDisplayed(false);
}

void TvScreenView::Show() {
    Root().RemoveClass(ContentHiddenClass);
    Root().RemoveClass(MessageClass);
}

// The message takes the caption's place and the title is emptied. Show removes the message style
// again.
void TvScreenView::ShowMessage(const std::string& message) {
    Root().RemoveClass(ContentHiddenClass);
    Root().AddClass(MessageClass);
    SetTitle("");
    SetCaption(message);
}

void TvScreenView::Hide() {
    _action.Clear();
    SetImage(nullptr);
    Root().AddClass(ContentHiddenClass);
}

void TvScreenView::SetShowNavigationEnabled(bool enabled) {
    EnsureBound();
    _paginationControls->SetPaginationControlsVisible(enabled);
}

void TvScreenView::SetTitle(const std::string& title) {
    EnsureBound();
    _paginationControls->SetPageTitle(title);
}

void TvScreenView::SetCaption(const std::string& text) {
    EnsureBound();
    _caption->SetText(text);
}

// Null clears the picture. Outside a visit there is no stage and the call has no effect.
void TvScreenView::SetImage(const Sprite* still) {
    if (!_screenStage) return;
    if (still)
        _screenStage->SetImage(*still);
    else
        _screenStage->ClearImage();
}

Task<TvScreenAction> TvScreenView::WaitForActionAsync(CancelToken token) {
    token.ThrowIfCancelled();
    // Answers at once if the exit was pressed between two waits.
    if (_exitRequested) co_return TvScreenAction::Exit;
    co_return co_await _action.WaitAsync(token);
}

// The interface counts downwards from the top, the stage upwards from the bottom.
std::optional<Rect> TvScreenView::TryGetFrame() {
    const Rect root = Root().WorldBounds(), slot = _slot->WorldBounds();
    // Before the first layout the sizes aren't positive, and dividing by them would give no usable
    // frame. Written as a negated test, it also turns away NaN.
    if (!(root.Width > 0 && root.Height > 0 && slot.Width > 0 && slot.Height > 0)) return std::nullopt;
    // Fractions of the root: in a root of 1000 by 500 at the origin, a slot at (100, 50) of 800 by
    // 300 gives x 0.1, y 1 - 350 / 500 = 0.3, width 0.8 and height 0.6.
    return Rect{(slot.X - root.X) / root.Width, 1 - (slot.Max().y - root.Y) / root.Height, slot.Width / root.Width,
                slot.Height / root.Height};
}

// Keeps the picture in place when the layout changes during a visit, such as on a resize. Changes
// before the stage is ready are passed over.
void TvScreenView::HandleGeometryChanged() {
    if (!_screenStage || !_screenStage->IsReady()) return;
    if (const auto frame = TryGetFrame()) _screenStage->Frame(*frame);
}

// The flag is set first, so a wait that begins in response to the steps below already finds the
// exit.
void TvScreenView::OnExitClicked() {
    _exitRequested = true;
    _action.Resolve(TvScreenAction::Exit);
    ExitClicked.Raise();
}
