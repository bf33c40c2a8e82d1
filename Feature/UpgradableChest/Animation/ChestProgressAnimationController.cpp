/*
 * Passes tier, dark mode, selection and state on to a progress marker's widget. OnStatusChanged
 * fetches the inputs after loading and fills them from the fields, where SetTier and SetDarkMode
 * keep values that come earlier.
 */
#include "Animation/ChestProgressAnimationController.h"

void ChestProgressAnimationController::OnEnabled() {
    if (const auto widget = _vectaWidget.Lock())
        _statusChanged = widget->StatusChanged.Subscribe(*this, [this] { OnStatusChanged(); });
}

void ChestProgressAnimationController::OnStatusChanged() {
    const auto widget = _vectaWidget.Lock();
    if (!widget || widget->Status() != VectaStatus::Loaded) return;
    const VectaProperties& inputs = *widget->StateMachine();
    _darkmodeInput = inputs.GetBool(DarkMode);
    _selectedInput = inputs.GetBool(Selected);
    _stateInput = inputs.GetNumber(StateNum);
    _tierInput = inputs.GetNumber(TierNum);
    _fadeOutTrigger = inputs.GetTrigger(FadeOut);

    _darkmodeInput->Set(_darkmode);
    // SetSelected and SetState write to the inputs alone, so another load starts again from the
    // serialised values.
    _selectedInput->Set(_selected);
    _stateInput->Set(float(_state));
    _tierInput->Set(float(_tier));
    _isLoaded = true;
}

void ChestProgressAnimationController::SetTier(int tier) {
    _tier = tier;
    if (_tierInput) _tierInput->Set(float(tier));
}

void ChestProgressAnimationController::SetDarkMode(bool isDarkMode) {
    _darkmode = isDarkMode;
    if (_darkmodeInput) _darkmodeInput->Set(isDarkMode);
}
