/*
 * Shows the level bar, the gem counter, the back button and the guidance arrow, and animates the
 * first two. Bind looks up the elements, so public methods call EnsureBound before they touch
 * them. Every value of the level bar goes through SetWorldScoreBar, either directly or as the goal
 * of a glide in AnimateProgressBarTo. A direct score restarts _worldScoreSnapshot, which makes a
 * running glide give way. Gem gains gather in _gemTarget until the counter has slid in and shows
 * them.
 */
#include "UI/Hud/KivoWorldHudView.h"

#include "Elements/Documents.h"
#include "Elements/LabelElement.h"
#include "Elements/ProgressBarElement.h"
#include "Foundation/Extensions.h"
#include "Runtime/Engine.h"
#include "Tasks/Finally.h"
#include "Tweens/Tweens.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Guidance/VisualElementPointerAnchor.h"

#include <fmt/format.h>

namespace {

// The second class is also read back: its presence tells CountGemsUpAsync that the counter is
// already out.
constexpr auto LevelUpClass = "world-level-progress-bar--level-up", GemsOnScreenClass = "gem-tracker-container--onscreen";

}  // namespace

Curve KivoWorldHudView::DefaultBounceCurve() {
    return {{{0, 0, 0, 5.8383f, 0.3333f, 0.68f},
             {0.0856f, -0.6667f, -5.1155f, -5.1618f, 0.7f, 0.68f},
             {0.1882f, 0.3333f, 0, 0, 0.32f, 0.3f},
             {0.2651f, 0, 0, 0, 0.52f, 0.3333f},
             {0.3333f, 0, 0, 0, 0.3333f, 0.49f},
             {0.5297f, 1, 0, 0, 0.89f, 0.83f},
             {0.7436f, -0.5333f, 0, 0, 0.3f, 0.69f},
             {0.9144f, 0.0667f, 0, 0, 0.24f, 0.42f},
             {1, 0, 0, 0, 0.42f, 0.3333f}}};
}

void KivoWorldHudView::Bind(Element& root) {
    _topBar = MandatoryQ<MenuTopBar>(root, "top-hud-bar");
    _barGroup = MandatoryQ(root, "progress-bar-container");
    _bar = MandatoryQ<ProgressBarElement>(root, "world-level-progress-bar");
    _fill = _bar->FindByClass(ProgressBarElement::FillClass);
    _levelLabel = MandatoryQ<LabelElement>(root, "world-level");
    _heartContainer = MandatoryQ(root, "heart-container");
    _gemCounter = MandatoryQ(root, "gem-tracker-container");
    _gemLabel = MandatoryQ<LabelElement>(root, "gem-tracker-text");
    _pointer.emplace(root);

    // The order matters: first everything lets taps through to the town, then the back button
    // alone is made tappable again.
    SetPickingModeRecursive(root, PickingMode::Ignore);
    _topBar->BackButton()->SetPicking(PickingMode::Position);
    _topBar->BackClicked.Subscribe(*this, [this] { QuitClicked.Raise(); });
    // Listens at the top of the screen's elements and not at this view's root, so taps on hints in
    // other documents are heard too.
    _hintTaps = GetEngine().Get<Documents>().Screen().Top().On<HintTappedEvent>(
        *this, [this](HintTappedEvent& tap) { HintClicked.Raise(tap.Phrase); });
}

void KivoWorldHudView::SetBackNavigation(bool isBack) {
    EnsureBound();
    _topBar->SetBackButtonStyle(isBack ? "back" : "exit");
}

void KivoWorldHudView::SetWorldLevelBarVisible(bool visible) {
    EnsureBound();
    _worldLevelBarVisible = visible;
    // The bar stays hidden until a first score exists, even if it is allowed to show, so an empty
    // bar is never presented.
    _barGroup->EnableClass("progress-bar-container--hidden", !visible || !_hasWorldScore);
}

void KivoWorldHudView::SetDialogueActive(bool active, bool showWorldLevelBar) {
    Root().EnableClass("hud--dialogue", active);
    // A class of its own, apart from the one in SetWorldLevelBarVisible, so that the end of a
    // dialogue can't reveal a bar that is hidden for another reason.
    _barGroup->EnableClass("progress-bar-container--dialogue-hidden", active && !showWorldLevelBar);
}

void KivoWorldHudView::UpdateGems(std::int64_t gems) {
    EnsureBound();
    // With 40 on the label and a gain of 5, the target is 45. A learner state of 45 is then left
    // to the animation, while one of 60 drops the target and is written at once.
    if (_gemTarget == gems) return;  // the counter is on its way there
    _gemTarget.reset();
    _gemLabel->SetText(std::to_string(gems));
}

void KivoWorldHudView::DisplayGemsAcquired(std::int64_t gems) {
    EnsureBound();
    // Adds to a pending target if there is one, so gains of 5 and 10 on a label of 40 give 45 and
    // then 55. Otherwise it starts from the label, and text that isn't a number counts as 0.
    _gemTarget = _gemTarget.value_or(TryParseLong(_gemLabel->Text()).value_or(0)) + gems;
    // Ends the earlier run, which would otherwise slide the counter out in the middle of this one.
    _gemAnimation.Restart();
    CountGemsUpAsync(_gemAnimation).Forget();
}

Task<> KivoWorldHudView::CountGemsUpAsync(CancelToken token) {
    constexpr double slideTimeoutSeconds = 2, staySeconds = 2;
    if (!_gemCounter->HasClass(GemsOnScreenClass)) {
        _gemCounter->AddClass(GemsOnScreenClass);
        co_await AwaitTransitionAsync(_gemCounter, slideTimeoutSeconds, token);
    }
    // The target is emptied before the call, since UpdateGems would otherwise find it equal and
    // skip the text. It is already empty if a different total was written in the meantime.
    if (_gemTarget) UpdateGems(*std::exchange(_gemTarget, std::nullopt));
    co_await Delay(staySeconds, token);
    _gemCounter->RemoveClass(GemsOnScreenClass);
}

void KivoWorldHudView::UpdateWorldScoreBar(int worldLevel, float levelProgress, float levelRequirement) {
    EnsureBound();
    // Cancels a glide in progress, so that it can't write an older score over this one.
    _worldScoreSnapshot.Restart();
    SetWorldScoreBar(worldLevel, levelProgress, levelRequirement);
    _hasWorldScore = true;
    // Applies the stored wish again, now that _hasWorldScore lets the bar appear.
    SetWorldLevelBarVisible(_worldLevelBarVisible);
}

void KivoWorldHudView::SetWorldScoreBar(int level, float progress, float requirement) {
    _levelLabel->SetText(fmt::format("LEVEL {}", level));
    // A requirement of 0 would leave no range to fill, so the bar is shown as 1 of 1, which is
    // full.
    if (requirement <= 0) progress = requirement = 1;  // the top level
    _bar->SetRange(0, requirement, progress);
}

Task<> KivoWorldHudView::AnimateProgressBarAsync(int newLevel, float progress, float levelRequirement, ProgressSound playSound,
                                                 CancelToken token) {
    token.ThrowIfCancelled();
    EnsureBound();
    if (playSound) playSound(false);
    // False means a newer score has taken over the bar, and the write below must not replace it.
    // With a progress of 0 there is no glide and the bar is set directly.
    if (progress > 0 && !co_await TryFillAsync(newLevel, progress, levelRequirement, token)) co_return;
    SetWorldScoreBar(newLevel, progress, levelRequirement);
}

Task<> KivoWorldHudView::AnimateProgressBarLevelUpAsync(int prevLevel, int newLevel, CancelToken token) {
    constexpr float full = 100, nearlyFull = 99.95f;  // so that even a full bar moves, and its transition ends
    token.ThrowIfCancelled();
    EnsureBound();
    // Holds the token from before the loop, because after a restart the member stands for a fresh
    // one that isn't cancelled.
    const CancelToken snapshot = _worldScoreSnapshot;
    // From level 3 to 5 the bar fills twice, once labelled 4 and once labelled 5.
    for (int level = prevLevel + 1; level <= newLevel && !snapshot.IsCancelled(); ++level) {
        if (!co_await TryFillAsync(level, nearlyFull, full, token)) co_return;
        SetWorldScoreBar(level, full, full);
        EnableLevelUpState();
        if (level < newLevel) co_await NextFrame(token);  // the next transition starts from what was last shown
    }
}

Task<bool> KivoWorldHudView::TryFillAsync(int level, float progress, float requirement, CancelToken token) {
    const CancelSource filling({token, _worldScoreSnapshot});
    const bool hasArrived = co_await Quietly(AnimateProgressBarTo(level, progress, requirement, filling));
    // Quietly turns a cancellation into false. If it came from the caller's token it is thrown
    // again here, so a false result always means that a new score interrupted the glide.
    token.ThrowIfCancelled();
    co_return hasArrived;
}

Task<> KivoWorldHudView::AnimateProgressBarTo(int level, float progress, float requirement, CancelToken token) {
    token.ThrowIfCancelled();
    const float seconds = _worldLevelProgressBarIncreaseDuration;
    _fill->Set<&Style::TransitionDuration>({seconds});
    _fill->Set<&Style::TransitionProperty>({PropertyOf<&Style::Right>()});
    // Also runs on cancellation. Without it, later direct writes to the bar would glide as well.
    const Finally stopGliding([this] {
        _fill->Clear<&Style::TransitionDuration>();
        _fill->Set<&Style::TransitionProperty>({});
    });

    const auto before = _fill->Inline<&Style::Right>();
    SetWorldScoreBar(level, progress, requirement);
    // If the fill's edge is where it was, no transition starts and no end event comes, so the same
    // time is simply waited out.
    if (_fill->Inline<&Style::Right>() == before)
        co_await Delay(seconds, token, Clock::Real);
    else
        co_await AwaitTransitionAsync(_fill, 2 * seconds, token);
}

// Nothing moves while the HUD is hidden, so the time-out counts as the transition's end.
Task<> KivoWorldHudView::AwaitTransitionAsync(std::shared_ptr<Element> element, double timeoutSeconds, CancelToken token) {
    bool hasEnded = false;
    auto listening = element->On<TransitionEndEvent>(*this, [&hasEnded](auto&) { hasEnded = true; });
    // The listener writes to a local variable, so it has to be gone before this coroutine's frame
    // is.
    const Finally stopListening([&listening] { listening.Dispose(); });

    const Clocks& clocks = GetEngine().Get<Loop>().Time();
    const double due = clocks.Game() + timeoutSeconds;
    co_await WaitUntil([&] { return hasEnded || Clocks::HasReached(due, clocks.Game()); }, token);
}

Task<> KivoWorldHudView::AnimateProgressBarBounceAsync(CancelToken token) {
    constexpr float squeezedScale = 0.85f;
    constexpr double bounceSeconds = 1.95, pauseSeconds = 0.5;
    {
        // The inner block ends before the pause, so the inline scale is cleared first, even if the
        // bounce is cancelled half-way.
        const Finally settle([this] { _barGroup->Clear<&Style::Scale>(); });
        const auto setScale = [this](float scale) { _barGroup->Set<&Style::Scale>(Vector2(scale)); };
        // The curve blends between the two scales: 0 gives 1, 0.5 gives 0.925 and 1 gives 0.85.
        co_await GetEngine()
            .Get<Tweens>()
            .Play(*this, 1.0f, squeezedScale, bounceSeconds, setScale, _levelUpProgressBarGroupScaleCurve)
            .IgnoreTimeScale()
            .Ended(token);
    }
    co_await Delay(pauseSeconds, token);
}

void KivoWorldHudView::EnableLevelUpState() { _bar->AddClass(LevelUpClass); }

void KivoWorldHudView::DisableLevelUpState() {
    // A release can come before the view was ever bound, when there is no bar to change.
    if (IsBound()) _bar->RemoveClass(LevelUpClass);
}

void KivoWorldHudView::SetPointerTarget(const std::optional<Rect>& targetScreenRect, bool forcePointUp) {
    EnsureBound();
    _pointer->SetTarget(targetScreenRect, forcePointUp, GetEngine().Get<Loop>().Time().Unscaled());
}

std::shared_ptr<IUiPointerAnchor> KivoWorldHudView::TryGetPointerAnchor(UiElement element) {
    EnsureBound();
    if (element == UiElement::BackButton) return MakeShared<VisualElementPointerAnchor>(*this, _topBar->BackButton());
    if (element == UiElement::WorldLevelBar) return MakeShared<VisualElementPointerAnchor>(*this, _barGroup);
    // Callers that ask for another element have to expect null.
    return nullptr;
}

std::optional<Vector2> KivoWorldHudView::TryGetEndScreenPosition() const {
    // A bar that isn't bound, shown or visible gives hearts nowhere to land.
    if (!IsBound() || !_barGroup->IsShown() || _barGroup->Resolved().Visibility == VisibilityStyle::Hidden) return {};
    const Panel& panel = *_heartContainer->GetPanel();
    const Vector2 centre = _heartContainer->WorldBounds().Centre();
    if (!std::isfinite(centre.x) || !std::isfinite(centre.y)) return {};
    // The panel measures y from the top, so it is flipped before scaling. In a panel 800 units
    // high at 2 pixels per unit, a centre of (100, 50) becomes (200, 1500).
    return Vector2(centre.x, panel.Size().y - centre.y) * panel.PixelsPerUnit();
}
