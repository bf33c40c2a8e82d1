#pragma once
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Widgets/VectaWidget.h"

// Leads one of the markers that show how many taps the chest still takes.
// Tier and dark mode may be set at any time; everything else needs a loaded widget.
class ChestProgressAnimationController final : public Component {
public:
    static constexpr std::string_view DarkMode = "darkmode_bool";
    static constexpr std::string_view Selected = "selected_bool";
    static constexpr std::string_view StateNum = "state_num";
    static constexpr std::string_view TierNum = "tier_color_num";
    static constexpr std::string_view FadeOut = "fade_out_trig";

    bool IsLoaded() const { return _isLoaded; }

    void SetSelected(bool selected) { _selectedInput->Set(selected); }
    void SetState(int state) { _stateInput->Set(float(state)); }
    void FadeOutTrigger() { _fadeOutTrigger->Fire(); }
    void SetTier(int tier);
    void SetDarkMode(bool isDarkMode);

protected:
    void OnEnabled() override;
    void OnDisabled() override { _statusChanged.Dispose(); }

private:
    void OnStatusChanged();

    Ref<VectaWidget> _vectaWidget;
    // What the widget starts with once it has loaded.
    bool _darkmode = false, _selected = false;
    int _state = 0, _tier = 0;
    bool _stayIdle = false;  // scenes may carry it; no artboard reads it

    std::shared_ptr<VectaBool> _darkmodeInput, _selectedInput;
    std::shared_ptr<VectaNumber> _stateInput, _tierInput;
    std::shared_ptr<VectaTrigger> _fadeOutTrigger;
    Subscription _statusChanged;
    bool _isLoaded = false;

public:
    using Serialised = Members<ChestProgressAnimationController, &ChestProgressAnimationController::_vectaWidget,
                               &ChestProgressAnimationController::_darkmode, &ChestProgressAnimationController::_selected,
                               &ChestProgressAnimationController::_state, &ChestProgressAnimationController::_tier,
                               &ChestProgressAnimationController::_stayIdle>;
};
