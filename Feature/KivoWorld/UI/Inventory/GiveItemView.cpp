/*
 * Turns pointer events on the item's picture into the end of an awaited gift. WaitForGiveAsync
 * puts a new completion in _give, and a tap or a long enough lift takes it out and completes it.
 * Any other drag springs back and starts the tutorial's delay again, while a touch stops the
 * tutorial.
 */
#include "UI/Inventory/GiveItemView.h"

#include "Elements/Document.h"
#include "Scene/SceneObject.h"
#include "Tasks/Finally.h"
#include "UI/Inventory/ItemPicture.h"
#include "UI/VisualElementExtensions.h"
#include "Widgets/GiveItemTutorialView.h"

namespace {

constexpr std::string_view DraggingClass = "give-item--dragging";  // the picture then follows without a transition

}  // namespace

void GiveItemView::OnCreated() {
    _root = Object().Find<Document>()->Root().shared_from_this();
    _root->SetPicking(PickingMode::Ignore);
    _root->SetDisplayed(false);
    _sprite = MandatoryQ<ImageElement>(*_root, "give-item-sprite");
    _sprite->On<PointerDownEvent>(*this, [this](PointerDownEvent& event) { OnPointerDown(event); });
    _sprite->On<PointerMoveEvent>(*this, [this](PointerMoveEvent& event) { OnPointerMove(event); });
    _sprite->On<PointerUpEvent>(*this, [this](PointerUpEvent& event) { OnPointerUp(event); });
    // OnPointerUp clears _dragging before it releases the pointer, so only a capture lost in
    // mid-drag springs back.
    _sprite->On<PointerCaptureLostEvent>(*this, [this](PointerCaptureLostEvent&) {
        if (_dragging) SpringBack();
    });
}

void GiveItemView::Show(InventorySpriteHandle itemSprite) {
    MoveSprite(0);
    SetItemPicture(*_sprite, itemSprite);
    _root->SetDisplayed(true);
}

void GiveItemView::Hide() {
    StopTutorial();
    // Dropped without being completed: a wait still under way then ends only through its token or
    // with the view.
    _give.reset();
    SetDragging(false);
    MoveSprite(0);
    SetItemPicture(*_sprite, nullptr);
    _root->SetDisplayed(false);
}

Task<> GiveItemView::WaitForGiveAsync(CancelToken token) {
    token.ThrowIfCancelled();
    // The local copy keeps the completion alive once OnPointerUp or Hide has emptied _give.
    const auto give = _give = std::make_shared<Completion<>>();
    RestartTutorialTimerIfWaiting();
    const Finally end([this, &give] {
        StopTutorial();
        if (_tutorialView) _tutorialView->Finish();
        // A later wait may have put its own completion here, which must stay.
        if (_give == give) _give.reset();
    });
    co_await give->Result().Until(CancelSource({token, Ended()}));
}

void GiveItemView::SetTutorial(GiveItemTutorialView* tutorialView) { _tutorialView = tutorialView; }

void GiveItemView::RestartTutorialTimerIfWaiting() {
    if (!_give) return;
    _tutorialDelay.Restart();
    PlayTutorialAfterDelayAsync(_tutorialDelay).Forget();
}

void GiveItemView::OnPointerDown(const PointerEvent& event) {
    StopTutorial();
    SetDragging(true);
    _pointerStart = event.Position;
    _sprite->CapturePointer(event.Pointer);
}

void GiveItemView::OnPointerMove(const PointerEvent& event) {
    // Only the height is followed, though the tap test measures travel in both directions.
    if (_dragging) MoveSprite(event.Position.y - _pointerStart.y);
}

void GiveItemView::OnPointerUp(const PointerEvent& event) {
    if (!_dragging) return;
    SetDragging(false);
    _sprite->ReleasePointer(event.Pointer);
    const bool isTap = glm::distance(event.Position, _pointerStart) <= _tapMaxTravelPx;
    // Positions grow downwards. With a threshold of 120, a drag from 500 to 380 gives the item,
    // and one from 500 to 400 springs back.
    const bool isLifted = _pointerStart.y - event.Position.y >= _giveThresholdPx;
    if (!isTap && !isLifted) return SpringBack();
    if (const auto give = std::exchange(_give, nullptr)) give->Complete();
}

void GiveItemView::SpringBack() {
    SetDragging(false);
    MoveSprite(0);
    RestartTutorialTimerIfWaiting();
}

void GiveItemView::SetDragging(bool isDragging) {
    _dragging = isDragging;
    _root->EnableClass(DraggingClass, isDragging);
}

void GiveItemView::MoveSprite(float y) { _sprite->Set<&Style::Translate>(Vector2(0, y)); }

Task<> GiveItemView::PlayTutorialAfterDelayAsync(CancelToken token) {
    co_await Delay(_tutorialDelaySeconds, token);
    if (_tutorialView) _tutorialView->Play();
}

void GiveItemView::StopTutorial() {
    _tutorialDelay.End();
    if (_tutorialView) _tutorialView->Hide();
}
