/*
 * Runs the chest's screen from the host's config to the report that the session is completed.
 * Enter stores the config, draws in advance which taps raise the tier, and lets Update pass taps
 * on once the widgets have loaded. OnTap drives the rest through one stage counter: two taps
 * advance the markers, the third makes the last upgrade, the fourth opens the chest, and later
 * ones start nothing. Opening begins a timed ending that Leave can cut short, and a shared flag
 * lets whichever comes first make the report.
 */
#include "Activity/UpgradableChestController.h"

#include "Animation/ChestAnimationController.h"
#include "Animation/ChestProgressAnimationController.h"
#include "Bridge/EngioBridge.h"
#include "Canvas/Image.h"
#include "Canvas/TextLabel.h"
#include "Display/Display.h"
#include "Input/Input.h"
#include "Maths/Random.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"
#include "UI/GradientImage.h"

namespace {

constexpr double FadeSeconds = 0.333;
constexpr double SweepSeconds = 1.8;
constexpr double SessionEndSeconds = 1.8;
constexpr int FarthestTier = 100;  // beyond it nothing looks different, and within it no sum overflows

// From 0 to 1, with these slopes at its ends.
Curve Rise(float start, float end) { return {{{0, 0, 0, start, {}, {}}, {1, 1, end, 0, {}, {}}}}; }
const Curve SweepCurve = Rise(0.84f, 0.87f), EntranceCurve = Rise(0.19f, 0.06f), SettlingCurve = Rise(0.26f, 0.59f);

// The tween works on the label through references, so the label has to live as long as the tween
// runs.
Tween MoveAlpha(Tweens& tweens, TextLabel& label, float alpha, double seconds) {
    return tweens.PlayFrom(
        label, [&label] { return label.Alpha(); }, alpha, seconds, [&label](float value) { label.SetAlpha(value); });
}

Tween MoveY(Tweens& tweens, RectTransform& rect, float y, double seconds, const Curve& curve) {
    return tweens.PlayFrom(
        rect, [&rect] { return rect.AnchoredPosition().y; }, y, seconds,
        [&rect](float value) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, value}); }, curve);
}

// Without a text for it, a label keeps the one that it has.
void Show(TextLabel& label, const std::vector<std::string>& texts, int index) {
    // A negative index becomes a huge unsigned one, so it finds no text either.
    if (std::size_t(index) < texts.size()) label.SetText(texts[std::size_t(index)]);
}

}  // namespace

template <class Visit>
void UpgradableChestController::EachMarker(Visit&& visit) const {
    int index = 0;
    for (const auto& marker : _chestProgressAnimationControllers) visit(*marker, index++);
}

Task<> UpgradableChestController::Enter(ShowUpgradableChestScreenConfig payload, CancelToken cancellationToken) {
    // Stored first, because SetTier reads the texts and the dark mode from it.
    _activityConfig = std::move(payload);
    // Subtracted in 64 bits, since two extreme tiers from the host would overflow an int.
    _upgradeDistribution = DrawUpgrades(std::int64_t(_activityConfig.FinalTier) - _activityConfig.StartingTier);
    SetTier(std::clamp(_activityConfig.StartingTier, -FarthestTier, FarthestTier));
    Show(*_callToActionText, _activityConfig.CallToActionText, 0);
    _chestAnimationController->SetDarkMode(_activityConfig.IsDarkMode);
    EachMarker([&](auto& marker, int) { marker.SetDarkMode(_activityConfig.IsDarkMode); });

    co_await WaitUntil([this] { return AreWidgetsLoaded(); }, cancellationToken);
    _enableInput = true;
}

// Which of the three taps raise the tier. If any does, the last one does.
UpgradableChestController::Distribution UpgradableChestController::DrawUpgrades(std::int64_t count) {
    Distribution upgrades;
    const int last = int(upgrades.size()) - 1;
    // From tier 1 to tier 3 the count is 2, which gives true, true, false before the shuffle. A
    // count of zero or less gives no upgrades, and one above three gives three.
    for (int i = 0; i <= last; ++i) upgrades[std::size_t(i)] = i < count;
    for (int i = last; i > 0; --i) std::swap(upgrades[std::size_t(i)], upgrades[std::size_t(Random::Shared().Between(0, i))]);
    // Moves an upgrade to the end without changing how many there are: true, true, false becomes
    // false, true, true. If the last is an upgrade already, nothing changes.
    if (const auto first = std::ranges::find(upgrades, true); first != upgrades.end()) std::swap(*first, upgrades.back());
    return upgrades;
}

bool UpgradableChestController::AreWidgetsLoaded() const {
    bool areLoaded = _chestAnimationController->IsLoaded();
    EachMarker([&](const auto& marker, int) { areLoaded &= marker.IsLoaded(); });
    return areLoaded;
}

void UpgradableChestController::Update() {
    if (!_enableInput) return;
    const auto& input = GetEngine().Get<Input>();
    const auto isNew = [](const Touch& touch) { return touch.Phase == TouchPhase::Began; };
    // Several fingers that land in the same frame make one tap.
    if (input.WentDown() || std::ranges::any_of(input.Touches(), isNew)) OnTap();
}

void UpgradableChestController::OnTap() {
    // Taken before the stage moves on. With three markers, the four taps ask for texts 1, 2, 3 and
    // 3, as Enter has shown text 0.
    const int textIndex = std::min(_currentStage, int(_chestProgressAnimationControllers.size()));
    ++_currentStage;
    Show(*_callToActionText, _activityConfig.CallToActionText, textIndex);
    if (_currentStage <= InputStage::UpgradeStage3) Advance();
    if (_currentStage == InputStage::FinalAdvance) AdvanceFinally();
    if (_currentStage == InputStage::Open) Open();
}

// The first tap brings stage 2, which gives three markers the states 2, 1 and 0 and selects the
// second. The next tap gives them 3, 2 and 1 and selects the third.
void UpgradableChestController::Advance() {
    TryUpgrade();
    EachMarker([this](auto& marker, int index) {
        marker.SetSelected(_currentStage == index + 1);
        marker.SetState(std::max(0, _currentStage - index));
    });
    _chestAnimationController->PlayAdvanceTrigger();
}

void UpgradableChestController::AdvanceFinally() {
    TryUpgrade();
    _chestAnimationController->PlayFinalAdvanceTrigger();
    FadeOut(*_callToActionText);
    EnterCallToAction();
    EachMarker([](auto& marker, int) { marker.FadeOutTrigger(); });
}

// The entrance is cancelled before the label fades out, as both would otherwise set its alpha at
// the same time.
void UpgradableChestController::Open() {
    SweepGradient();
    FadeOut(*_tierText);
    _callToActionEntrance.Cancel();  // a quick learner taps before it has come to its end
    FadeOut(*_callToActionText);
    _chestAnimationController->Open();
    EndSession().Forget();
}

void UpgradableChestController::TryUpgrade() {
    // The first three taps bring stages 2, 3 and 4, which use entries 0, 1 and 2. A call at
    // another stage would read outside the array.
    const bool isUpgrade = _upgradeDistribution[std::size_t(_currentStage - InputStage::UpgradeStage2)];
    SetTier(isUpgrade ? _currentTier + 1 : _currentTier);
}

void UpgradableChestController::SetTier(int tier) {
    // Stored before the colors are looked up, because the lookup reads the current tier.
    const int previous = std::exchange(_currentTier, tier);
    const auto tierText = _tierText.Lock();
    Show(*tierText, _activityConfig.TierText, std::clamp(tier - 1, 0, int(_chestProgressAnimationControllers.size())));

    const auto color = [this](UpgradableChestScreenElement element) {
        return _upgradableChestScreenConfig->GetElementColor(element, _activityConfig.IsDarkMode, _currentTier);
    };
    tierText->SetColor(color(UpgradableChestScreenElement::TierText));
    _callToActionText->SetColor(color(UpgradableChestScreenElement::CallToActionText));
    _background->SetColor(color(UpgradableChestScreenElement::Background));

    // The chest and the markers hear only of a rise, while the text and the colors are set either
    // way. Before the first call the tier is Common, so a start at Common isn't passed on to them.
    if (tier <= previous) return;
    _chestAnimationController->SetTier(tier);
    EachMarker([tier](auto& marker, int) { marker.SetTier(tier); });
}

void UpgradableChestController::FadeOut(TextLabel& label) { MoveAlpha(GetEngine().Get<Tweens>(), label, 0, FadeSeconds); }

// The label is still fading out when this begins, so it waits for that.
void UpgradableChestController::EnterCallToAction() {
    auto& tweens = GetEngine().Get<Tweens>();
    const auto label = _callToActionText.Lock();
    RectTransform& rect = label->GetRectTransform();
    // Read before the label is moved, since this is where the entrance has to end.
    const Vector2 place = rect.AnchoredPosition();
    label->SetAlpha(0);
    rect.SetAnchoredPosition({place.x, place.y - 25});

    // After the pause the label fades in while it rises from 25 to 3.75 below its place, then
    // settles. All of it takes 0.966 seconds.
    const Sequence entrance = tweens.NewSequence(*this);
    entrance.AppendPause(FadeSeconds);
    entrance.Append(MoveAlpha(tweens, *label, 1, 0.2)).Join(MoveY(tweens, rect, place.y - 3.75f, 0.2, EntranceCurve));
    entrance.Append(MoveY(tweens, rect, place.y, 0.433, SettlingCurve));
    _callToActionEntrance = entrance;
}

// From above the screen to below it; what follows the gradient leaves everything in the color of a common chest.
void UpgradableChestController::SweepGradient() {
    const Color color = _upgradableChestScreenConfig->GetElementColor(UpgradableChestScreenElement::Background,
                                                                      _activityConfig.IsDarkMode, ChestTier::Common);
    // Clear at the bottom and opaque at the top, so the color comes in gradually as the gradients
    // move down.
    for (const auto& gradient : {_gradient.Lock(), _subGradient.Lock()}) {
        gradient->SetBottomColor(WithAlpha(color, 0));
        gradient->SetTopColor(WithAlpha(color, 1));
    }
    _overlayBackground->SetColor(color);

    const float height = GetEngine().Get<Display>().Size().y;
    RectTransform& rect = *_gradientTransform;
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, height});
    MoveY(GetEngine().Get<Tweens>(), rect, -1.5f * height, SweepSeconds, SweepCurve);
}

Task<> UpgradableChestController::EndSession() {
    // Set before the wait, so that a Leave during it makes the report at once.
    _isOpening = true;
    // As long as the sweep, so the chest isn't hidden before the gradient has passed.
    co_await Delay(SessionEndSeconds, Ended());
    _chestAnimationController->Object().SetActive(false);
    CompleteSession();
}

void UpgradableChestController::CompleteSession() {
    // Clearing the flag as it is read keeps the timer and Leave from both reporting the same
    // opening.
    if (std::exchange(_isOpening, false)) _bridge->Native().OnSessionCompleted(nullptr, nullptr);
}

// A chest that was never opened isn't reported, and with input off it can't be opened by a later
// tap.
void UpgradableChestController::Leave() {
    _enableInput = false;
    CompleteSession();
}
