#pragma once
#include "Maths/Curve.h"
#include "Messaging/Event.h"
#include "UI/AbstractDocumentView.h"
#include "UI/Guidance/IUiPointer.h"
#include "UI/Hud/GuidancePointerView.h"
#include "UI/Hud/IWorldLevelProgressAnchor.h"

class LabelElement;
class MenuTopBar;
class ProgressBarElement;

// The top of the screen: the way out, the world-level bar, the gem counter; and the guidance pointer.
class KivoWorldHudView final : public AbstractDocumentView, public IWorldLevelProgressAnchor {
public:
    using ProgressSound = std::function<void(bool isNewLevel)>;

    Event<> QuitClicked;
    Event<std::string> HintClicked;  // anywhere on the screen, with the hinted phrase

    void ShowHud() { Root().SetDisplayed(true); }
    void HideHud() { Root().SetDisplayed(false); }
    void SetBackNavigation(bool isBack);
    void SetWorldLevelBarVisible(bool visible);
    void SetDialogueActive(bool active, bool showWorldLevelBar);

    void UpdateGems(std::int64_t gems);
    // Slides the counter in, adds to it, and slides it out again.
    void DisplayGemsAcquired(std::int64_t gems);

    // At once. A bar animation that is under way ends quietly.
    void UpdateWorldScoreBar(int worldLevel, float levelProgress, float levelRequirement);
    Task<> AnimateProgressBarAsync(int newLevel, float progress, float levelRequirement, ProgressSound playSound,
                                   CancelToken token);
    // Fills the bar once for each level gained, and leaves it full.
    Task<> AnimateProgressBarLevelUpAsync(int prevLevel, int newLevel, CancelToken token);
    Task<> AnimateProgressBarBounceAsync(CancelToken token);
    void EnableLevelUpState();
    void DisableLevelUpState();

    // In screen pixels from the bottom left; nothing hides the pointer.
    void SetPointerTarget(const std::optional<Rect>& targetScreenRect, bool forcePointUp);
    // For the back button and the level bar; null for all others.
    std::shared_ptr<IUiPointerAnchor> TryGetPointerAnchor(UiElement element);

    std::optional<Vector2> TryGetEndScreenPosition() const override;

protected:
    void Bind(Element& root) override;
    void OnDestroyed() override { _hintTaps.Dispose(); }

private:
    static Curve DefaultBounceCurve();

    void SetWorldScoreBar(int level, float progress, float requirement);
    Task<> AnimateProgressBarTo(int level, float progress, float requirement, CancelToken token);
    // False when a newer snapshot has cut the fill short.
    Task<bool> TryFillAsync(int level, float progress, float requirement, CancelToken token);
    Task<> CountGemsUpAsync(CancelToken token);
    Task<> AwaitTransitionAsync(std::shared_ptr<Element> element, double timeoutSeconds, CancelToken token);

    float _worldLevelProgressBarIncreaseDuration = 2;
    Curve _levelUpProgressBarGroupScaleCurve = DefaultBounceCurve();

    std::shared_ptr<MenuTopBar> _topBar;
    std::shared_ptr<ProgressBarElement> _bar;
    std::shared_ptr<LabelElement> _levelLabel, _gemLabel;
    std::shared_ptr<Element> _barGroup, _fill, _heartContainer, _gemCounter;
    std::optional<GuidancePointerView> _pointer;
    ElementSubscription _hintTaps;

    bool _hasWorldScore = false, _worldLevelBarVisible = true;
    Lifetime _worldScoreSnapshot{*this}, _gemAnimation{*this};
    std::optional<std::int64_t> _gemTarget;  // until the label shows it

public:
    using Serialised = Members<KivoWorldHudView, &KivoWorldHudView::_worldLevelProgressBarIncreaseDuration,
                               &KivoWorldHudView::_levelUpProgressBarGroupScaleCurve>;
};
