/*
 * Lays an invisible element over the whole document for as long as a gesture lasts. The drag and
 * pinch signals set one shared flag, and OnEnabled makes the element once and gives it the flag's
 * current value.
 */
#include "UI/GestureInputBlocker.h"

#include "Elements/Document.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

void GestureInputBlocker::Construct(ISubscriber<InputDragEvent>& drags, ISubscriber<InputPinchEvent>& pinches) {
    drags.Subscribe(*this, [this](const InputDragEvent& drag) {
        if (drag.Phase == DragPhase::Begin) Show();
        // A drag can also be cancelled, and the cover has to go then as well. Other phases change
        // nothing.
        if (drag.Phase == DragPhase::End || drag.Phase == DragPhase::Cancel) Hide();
    });
    pinches.Subscribe(*this, [this](const InputPinchEvent& pinch) {
        if (pinch.Phase == PinchPhase::Begin) Show();
        if (pinch.Phase == PinchPhase::End) Hide();
    });
}

void GestureInputBlocker::OnEnabled() {
    // Enabling the component again must not add a second cover.
    if (_blocker) return;
    auto* document = Object().Find<Document>();
    if (!document) throw MissingReference(Object().Name + ": a GestureInputBlocker needs a document beside it");
    Element& root = document->Root();
    root.SetPicking(PickingMode::Ignore);
    _blocker = root.AddNew();
    _blocker->SetName("gesture-input-blocker");
    _blocker->Set<&Style::Position>(PositionStyle::Absolute);
    _blocker->Set<&Style::Left>(0);
    _blocker->Set<&Style::Top>(0);
    _blocker->Set<&Style::Right>(0);
    _blocker->Set<&Style::Bottom>(0);
    // A gesture may have begun before the element existed.
    _blocker->SetDisplayed(_gestureActive);
}

void GestureInputBlocker::SetGestureActive(bool isActive) {
    _gestureActive = isActive;
    if (_blocker) _blocker->SetDisplayed(isActive);
}
