/*
 * Flips a flag on a click, if active and interactable, and fades a mark to match; SetIsOn raises
 * ValueChanged only when the flag changes.
 */
#include "Canvas/Toggle.h"

#include "Canvas/Graphic.h"

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    ShowMark(true);
}

void Toggle::SetIsOn(bool isOn) {
    if (isOn == _isOn) return;
    SetIsOnWithoutNotice(isOn);
    ValueChanged.Raise(isOn);
}

void Toggle::SetIsOnWithoutNotice(bool isOn) {
    _isOn = isOn;
    ShowMark(false);
}

void Toggle::SetMark(Graphic* mark) {
    _mark = mark;
    ShowMark(true);
}

void Toggle::ShowMark(bool instant) {
    // Only the alpha differs, so turning it off hides the mark without disabling its object.
    if (const auto mark = _mark.Lock()) mark->FadeTint({1, 1, 1, _isOn ? 1.0f : 0.0f}, instant ? 0 : 0.1f);
}

void Toggle::OnPointerClick(const CanvasPointer&) {
    if (IsActive() && IsInteractable()) SetIsOn(!_isOn);
}
