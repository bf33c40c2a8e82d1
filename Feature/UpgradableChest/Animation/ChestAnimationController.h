/*
 * Declares the component between the game and the chest's animated widget. Callers set tier and
 * dark mode whenever they like, and fire the advance, burst and open triggers once IsLoaded is
 * true. The serialised fields give the starting state, and the input pointers are filled when the
 * widget loads.
 */
#pragma once
#include "Animation/ChestVectaEventMap.h"
#include "Scene/Component.h"
#include "Tremorlux/TremorluxPlayer.h"
#include "Widgets/VectaWidget.h"

class AudioSource;

// Leads the animated chest, and lets its events be heard and felt.
// Tier and dark mode may be set at any time; the triggers need a loaded widget.
class ChestAnimationController final : public Component {
public:
    // These names have to match the inputs that the artboard adds, letter for letter.
    static constexpr std::string_view SuitsReveal = "suits_reveal_bool";
    static constexpr std::string_view DarkMode = "darkmode_bool";
    static constexpr std::string_view TierNum = "tier_num";
    static constexpr std::string_view LegendaryShadowNum = "legendary_shadow_num";
    static constexpr std::string_view AdvanceTrigger = "advance_trig";
    static constexpr std::string_view FinalAdvanceTrigger = "final_advance_trig";
    static constexpr std::string_view OpenTrigger = "open_trig";
    static constexpr std::string_view MegaBurstTrigger = "mega_burst_trig";
    static constexpr std::string_view EpicBurstTrigger = "epic_burst_trig";
    static constexpr std::string_view RareBurstTrigger = "rare_burst_trig";
    static constexpr std::string_view ExitAllBurstTrigger = "exit_all_burst_trig";

    // Keeps a plain pointer, so the player has to outlive its use here. Without this call, events
    // are still heard but not felt.
    void Construct(TremorluxPlayer& haptics) { _haptics = &haptics; }

    // Becomes true at the first load and isn't reset when the component is disabled.
    bool IsLoaded() const { return _isLoaded; }

    // The triggers are dereferenced unchecked, so wait for IsLoaded before calling this or the
    // next two.
    void PlayAdvanceTrigger() { _advance->Fire(); }
    void PlayFinalAdvanceTrigger() { _finalAdvance->Fire(); }
    void Open() { _open->Fire(); }
    void PlayBurstTrigger(int tier);
    void SetTier(int tier);
    void SetDarkMode(bool isDarkMode);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnStatusChanged();
    void OnEventReported(const std::string& event);

    Ref<VectaWidget> _vectaWidget;
    Ref<AudioSource> _audioSource;
    // What the widget starts with once it has loaded.
    bool _suitsReveal = false, _darkmode = false;
    int _tierNumber = 0, _legendaryShadow = 0;
    Asset<ChestVectaEventMap> _vectaEventMap;

    // Null until the widget has loaded, which is how SetTier and SetDarkMode tell whether there is
    // an input to write to.
    std::shared_ptr<VectaNumber> _tierNumberInput, _legendaryShadowInput;
    std::shared_ptr<VectaBool> _suitsRevealInput, _darkmodeInput;
    std::shared_ptr<VectaTrigger> _advance, _finalAdvance, _open, _megaBurst, _epicBurst, _rareBurst, _exitAllBurst;
    Subscription _statusChanged, _eventReported;
    TremorluxPlayer* _haptics = nullptr;
    // The haptic played last, kept so that the next event or OnDisabled can stop it.
    TremorluxPlayer::Haptic _lastHapticInfo;
    bool _isLoaded = false;

public:
    using Serialised = Members<ChestAnimationController, &ChestAnimationController::_vectaWidget,
                               &ChestAnimationController::_audioSource, &ChestAnimationController::_suitsReveal,
                               &ChestAnimationController::_darkmode, &ChestAnimationController::_tierNumber,
                               &ChestAnimationController::_legendaryShadow, &ChestAnimationController::_vectaEventMap>;
};
