#pragma once
#include "Activity/ShowUpgradableChestScreenConfig.h"
#include "Activity/UpgradableChestScreenConfig.h"
#include "Assets/Asset.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"
#include "Tweens/Tween.h"

#include <array>

class ChestAnimationController;
class ChestProgressAnimationController;
class EngioBridge;
class GradientImage;
class Image;
class RectTransform;
class TextLabel;
class Tweens;

// The chest's screen: three taps that may each raise the tier, a fourth that opens the chest and ends the session.
class UpgradableChestController final : public Component, public IUpdate {
public:
    // What a tap finds the chest at, before and after.
    struct InputStage {
        static constexpr int UpgradeStage1 = 1, UpgradeStage2 = 2, UpgradeStage3 = 3, FinalAdvance = 4, Open = 5;
    };

    void Construct(EngioBridge& bridge) { _bridge = &bridge; }

    // Ends when the widgets have loaded and taps count.
    Task<> Enter(ShowUpgradableChestScreenConfig payload, CancelToken cancellationToken);

    // The learner has earned what is in an opened chest, so the host hears of it now if it hasn't yet.
    void Leave();

    void Update() override;

private:
    using Distribution = std::array<bool, InputStage::UpgradeStage3>;
    static Distribution DrawUpgrades(std::int64_t count);

    bool AreWidgetsLoaded() const;
    void OnTap();
    void Advance();
    void AdvanceFinally();
    void Open();
    void TryUpgrade();
    void SetTier(int tier);

    void FadeOut(TextLabel& label);
    void EnterCallToAction();
    void SweepGradient();
    Task<> EndSession();
    void CompleteSession();

    template <class Visit>
    void EachMarker(Visit&& visit) const;

    EngioBridge* _bridge = nullptr;
    Asset<UpgradableChestScreenConfig> _upgradableChestScreenConfig;
    Ref<Image> _background, _overlayBackground;
    Ref<RectTransform> _gradientTransform;
    Ref<GradientImage> _gradient, _subGradient;
    Ref<ChestAnimationController> _chestAnimationController;
    std::vector<Ref<ChestProgressAnimationController>> _chestProgressAnimationControllers;
    Ref<TextLabel> _tierText, _callToActionText;

    bool _enableInput = false;
    bool _isOpening = false;  // and the host has yet to hear that the session is completed
    int _currentStage = InputStage::UpgradeStage1;
    int _currentTier = ChestTier::Common;
    Distribution _upgradeDistribution{};
    ShowUpgradableChestScreenConfig _activityConfig;
    Tween _callToActionEntrance;

public:
    using Serialised = Members<UpgradableChestController, &UpgradableChestController::_upgradableChestScreenConfig,
                               &UpgradableChestController::_background, &UpgradableChestController::_overlayBackground,
                               &UpgradableChestController::_gradientTransform, &UpgradableChestController::_gradient,
                               &UpgradableChestController::_subGradient, &UpgradableChestController::_chestAnimationController,
                               &UpgradableChestController::_chestProgressAnimationControllers,
                               &UpgradableChestController::_tierText, &UpgradableChestController::_callToActionText>;
};
