/*
 * Turns pointer events, selection, the group's permission and its own flag into one state, and
 * shows that state as a tint on a graphic. The handlers update their flag and then call
 * Transition, which asks State and, while the component is active, passes the answer to
 * DoStateTransition. Enabling shows the state without a fade; disabling clears the flags and the
 * tint.
 */
#include "Canvas/Selectable.h"

#include "Canvas/CanvasGroup.h"
#include "Canvas/Canvases.h"
#include "Canvas/Graphic.h"
#include "Runtime/Engine.h"

void Selectable::OnCreated() {
    if (!_targetGraphic) _targetGraphic = Object().Find<Graphic>();
}

void Selectable::OnEnabled() {
    _groupAllows = CanvasGroup::AllowInteraction(Object());
    Transition(true);
}

void Selectable::OnDisabled() {
    if (_isSelected) GetEngine().Get<Canvases>().Select(nullptr);
    InstantClearState();
}

void Selectable::SetInteractable(bool interactable) {
    if (std::exchange(_interactable, interactable) != interactable) Transition();
}

void Selectable::OnGroupChanged() {
    const bool allows = CanvasGroup::AllowInteraction(Object());
    if (std::exchange(_groupAllows, allows) != allows) Transition();
}

void Selectable::SetColors(const SelectableColors& colors) {
    _colors = colors;
    Transition(true);
}

void Selectable::SetTargetGraphic(Graphic* graphic) {
    _targetGraphic = graphic;
    Transition(true);
}

// The first match wins: one that is held, selected and under the pointer is Pressed, but without
// permission it is Disabled.
SelectionState Selectable::State() const {
    if (!IsInteractable()) return SelectionState::Disabled;
    if (_isPointerDown) return SelectionState::Pressed;
    if (_isSelected) return SelectionState::Selected;
    return _isPointerInside ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::Transition(bool instant) {
    if (IsActive()) DoStateTransition(State(), instant);
}

void Selectable::DoStateTransition(SelectionState state, bool instant) {
    const auto graphic = _targetGraphic.Lock();
    if (!graphic || !_showsState) return;
    // Indexed by SelectionState, so the order must be that of the enum: Pressed is 2 and picks the
    // third color.
    const Color tints[] = {_colors.Normal, _colors.Highlighted, _colors.Pressed, _colors.Selected, _colors.Disabled};
    graphic->FadeTint(tints[int(state)], instant ? 0 : _colors.FadeSeconds);
}

void Selectable::InstantClearState() {
    _isPointerDown = _isPointerInside = _isSelected = false;
    // Tints are multiplied with the graphic's own color, so white shows that color unchanged.
    if (const auto graphic = _targetGraphic.Lock(); graphic && _showsState) graphic->FadeTint(Color::White, 0);
}

void Selectable::OnPointerDown(const CanvasPointer&) {
    if (IsInteractable()) GetEngine().Get<Canvases>().Select(this);
    // Noted even while it isn't interactable: State still gives Disabled then, but Pressed if
    // permission returns during the press.
    _isPointerDown = true;
    Transition();
}

void Selectable::OnPointerUp(const CanvasPointer&) {
    _isPointerDown = false;
    Transition();
}

void Selectable::OnPointerEnter(const CanvasPointer&) {
    _isPointerInside = true;
    Transition();
}

void Selectable::OnPointerExit(const CanvasPointer&) {
    _isPointerInside = false;
    Transition();
}

void Selectable::OnSelected(bool selected) {
    _isSelected = selected;
    Transition();
}
