/*
 * Runs the speech bubble of a greeting between Initialize and Deinitialize. A non-null _marker
 * means that the elements are bound. Show sets the text and starts a task that waits until
 * SetHidden has displayed the bubble, then adds the class that pops it in.
 */
#include "UI/Greeting/GreetingIndicatorView.h"

#include "Elements/Document.h"
#include "Elements/LabelElement.h"
#include "Scene/SceneObject.h"
#include "UI/Components/PointingCard.h"
#include "UI/Hud/FreeArea.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr std::string_view ShownClass = "greeting-indicator--shown";

}  // namespace

void GreetingIndicatorView::Initialize() {
    if (_marker) return;
    Element& root = Object().Find<Document>()->Root();
    root.SetPicking(PickingMode::Ignore);
    _text = MandatoryQ<LabelElement>(root, "greeting-indicator-text");
    _card = MandatoryQ<PointingCard>(root, "greeting-indicator-card");
    _use.Restart();
    _card->OnClick(_use, [this] { Tapped.Raise(); });
    // Set last, so that a missing text or card leaves the view uninitialised.
    _marker = MandatoryQ(root, "greeting-indicator");
}

void GreetingIndicatorView::Deinitialize() {
    if (!_marker) return;
    // Ended before the marker is let go, because the task still uses it after its waits.
    _popIn.End();
    _use.End();
    _isVisible = false;
    _card = nullptr;
    std::exchange(_marker, nullptr)->RemoveClass(ShownClass);
    std::exchange(_text, nullptr)->SetText("");
}

void GreetingIndicatorView::Show(const std::string& text) {
    _text->SetText(text);
    // Takes the bubble back to its state before the pop, so that a second greeting pops in too.
    // Needs Initialize to have run.
    _marker->RemoveClass(ShownClass);
    _popIn.Restart();
    PopInAsync(_popIn).Forget();
}

// A transition needs a frame in which the bubble was displayed without the class.
Task<> GreetingIndicatorView::PopInAsync(CancelToken token) {
    co_await WaitUntil([this] { return _isVisible; }, token);
    co_await NextFrame(token);
    _marker->AddClass(ShownClass);
}

void GreetingIndicatorView::SetHidden(bool isHidden) {
    if (!_marker) return;
    _isVisible = !isHidden;
    _marker->SetDisplayed(_isVisible);
}

void GreetingIndicatorView::SetScreenPosition(Vector2 panelPosition) {
    if (!_marker) return;
    SetPixelAlignedPosition(*_marker, panelPosition);
    // On a low screen the HUD would cover a bubble over the head.
    const Vector2 size = _card->Bounds().Size();
    // The body lies centred above the point, and a positive shift means that it sticks out at the
    // top. With a card of 200 by 80, a point at y 60 and a free area from y 8, the shift is 8 - 60
    // + 80 = 28, so the card goes beside the head.
    const bool isBeside = _freeArea->ShiftIntoSight(panelPosition, {-size.x / 2, -size.y, size.x, size.y}).y > 0;
    _marker->EnableClass("greeting-indicator--beside", isBeside);
    _card->SetCardDirection(isBeside ? PointingCardDirection::EAST : PointingCardDirection::SOUTH);
}

Panel* GreetingIndicatorView::GetPanel() const { return _marker ? _marker->GetPanel() : nullptr; }
