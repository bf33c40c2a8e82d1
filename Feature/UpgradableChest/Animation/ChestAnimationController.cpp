/*
 * Passes the chest's tier, dark mode and other inputs on to the animated widget, and answers the
 * widget's events with sound and haptics. The inputs exist only once the widget reports that it
 * has loaded; until then the setters just keep their values in fields, which OnStatusChanged then
 * hands over. Enabling subscribes to the widget, and disabling ends the subscriptions, the sound
 * and the haptics.
 */
#include "Animation/ChestAnimationController.h"

#include "Activity/ChestTier.h"
#include "Audio/AudioSource.h"

void ChestAnimationController::OnEnabled() {
    const auto widget = _vectaWidget.Lock();
    if (!widget) return;
    _statusChanged = widget->StatusChanged.Subscribe(*this, [this] { OnStatusChanged(); });
    _eventReported = widget->EventReported.Subscribe(*this, [this](const std::string& event) { OnEventReported(event); });
}

void ChestAnimationController::OnDisabled() {
    _statusChanged.Dispose();
    _eventReported.Dispose();
    if (const auto source = _audioSource.Lock()) source->Stop();
    if (_haptics) _haptics->StopHaptic(_lastHapticInfo);
}

void ChestAnimationController::OnStatusChanged() {
    const auto widget = _vectaWidget.Lock();
    // Other changes of status are ignored, as the state machine is read only after loading.
    if (!widget || widget->Status() != VectaStatus::Loaded) return;
    const VectaProperties& inputs = *widget->StateMachine();
    _tierNumberInput = inputs.GetNumber(TierNum);
    _suitsRevealInput = inputs.GetBool(SuitsReveal);
    _darkmodeInput = inputs.GetBool(DarkMode);
    _legendaryShadowInput = inputs.GetNumber(LegendaryShadowNum);
    _advance = inputs.GetTrigger(AdvanceTrigger);
    _finalAdvance = inputs.GetTrigger(FinalAdvanceTrigger);
    _open = inputs.GetTrigger(OpenTrigger);
    _megaBurst = inputs.GetTrigger(MegaBurstTrigger);
    _epicBurst = inputs.GetTrigger(EpicBurstTrigger);
    _rareBurst = inputs.GetTrigger(RareBurstTrigger);
    _exitAllBurst = inputs.GetTrigger(ExitAllBurstTrigger);

    _tierNumberInput->Set(float(_tierNumber));
    _suitsRevealInput->Set(_suitsReveal);
    _darkmodeInput->Set(_darkmode);
    _legendaryShadowInput->Set(float(_legendaryShadow));
    _isLoaded = true;
}

void ChestAnimationController::SetTier(int tier) {
    _tierNumber = tier;
    // Before loading, the tier is only kept; OnStatusChanged applies it later, without a burst.
    if (!_tierNumberInput) return;
    _tierNumberInput->Set(float(tier));
    // The number goes first, so the input already holds the new tier when the burst fires.
    PlayBurstTrigger(tier);
}

void ChestAnimationController::SetDarkMode(bool isDarkMode) {
    _darkmode = isDarkMode;
    if (_darkmodeInput) _darkmodeInput->Set(isDarkMode);
}

// Common has no burst, so it fires nothing. The triggers are null until the widget has loaded.
void ChestAnimationController::PlayBurstTrigger(int tier) {
    if (tier == ChestTier::Rare) _rareBurst->Fire();
    if (tier == ChestTier::Epic) _epicBurst->Fire();
    if (tier == ChestTier::Mega) _megaBurst->Fire();
}

void ChestAnimationController::OnEventReported(const std::string& event) {
    const VectaEventReation* reaction = _vectaEventMap ? _vectaEventMap->GetReaction(event) : nullptr;
    if (!reaction) return;
    if (const auto source = _audioSource.Lock(); source && reaction->AudioResource) {
        source->SetClip(reaction->AudioResource.Share());
        source->Play();
    }
    if (reaction->HapticAsset && _haptics) {
        // Ends the haptic of the previous event, so that two don't overlap.
        _haptics->StopHaptic(_lastHapticInfo);
        _lastHapticInfo = _haptics->PlayTremorclip(Tremorclip{*reaction->HapticAsset});
    }
}
