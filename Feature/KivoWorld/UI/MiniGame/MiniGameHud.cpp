/*
 * Drives the overlay of a mini-game from signals: the configuration resets it, ticks and scores
 * rewrite their labels, a judged move flashes feedback, and the result opens the results overlay.
 * Two buttons lead back out, one cancelling the session and one publishing the dismissal. Elements
 * are looked up by name at each use, so the document must hold these names, and the "hidden" class
 * decides what is visible.
 */
#include "UI/MiniGame/MiniGameHud.h"

#include "Elements/Document.h"
#include "Elements/TextElement.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

#include <fmt/format.h>

namespace {

constexpr float FeedbackSeconds = 0.6f;

// 65 gives "1:05". Minutes don't roll over into hours, so 3600 gives "60:00".
std::string MinutesAndSeconds(int seconds) { return fmt::format("{}:{:02}", seconds / 60, seconds % 60); }

}  // namespace

// It listens from here on, since the game begins before components start.
void MiniGameHud::Construct(IMiniGameSessionManager& sessionManager, ISubscriber<MiniGameHudConfigSignal>& configs,
                            ISubscriber<MiniGameTimerTickSignal>& ticks, ISubscriber<MiniGameScoreChangedSignal>& scores,
                            ISubscriber<MiniGameFeedbackSignal>& feedback, ISubscriber<MiniGameResultReadySignal>& results,
                            IPublisher<MiniGameResultsDismissedSignal>& dismissals, ISfxManager& sfx) {
    _sfx = &sfx;
    _root = &Object().Find<Document>()->Root();
    // Just the root itself ignores picking, so the buttons in it still take taps. The feedback
    // overlay is switched off with all its children, so a flash can't block the game beneath.
    MandatoryQ(*_root, "hud-root")->SetPicking(PickingMode::Ignore);
    SetPickingModeRecursive(*MandatoryQ(*_root, "feedback-overlay"), PickingMode::Ignore);
    MandatoryQ(*_root, "quit-button")->OnClick(*this, [&sessionManager] { sessionManager.Cancel(); });
    MandatoryQ(*_root, "results-dismiss-button")->OnClick(*this, [&dismissals] { dismissals.Publish({}); });

    configs.Subscribe(*this, [this](const auto& config) { Configure(config.Settings); });
    ticks.Subscribe(*this, [this](const auto& tick) { ShowRemaining(tick.Remaining); });
    scores.Subscribe(*this, [this](const auto& score) { ShowScore(score.Score, score.MaxScore); });
    feedback.Subscribe(*this, [this](const auto& move) { FlashFeedback(move.IsCorrect).Forget(); });
    results.Subscribe(*this, [this](const auto& ready) { ShowResults(ready.Result); });
}

void MiniGameHud::Configure(const MiniGameSettings& settings) {
    SetShown("timer-label", settings.HasTimer());
    // "0 / 0" stands until the first score signal brings the real maximum.
    ShowScore(0, 0);
    SetShown("feedback-overlay", false);
    SetShown("results-overlay", false);
}

void MiniGameHud::ShowRemaining(float seconds) {
    // The fraction is cut off, so 59.9 and 59.2 both show "0:59", and the label is written once
    // for the two.
    if (std::exchange(_shownSeconds, int(seconds)) != int(seconds)) SetText("timer-label", MinutesAndSeconds(_shownSeconds));
}

void MiniGameHud::ShowScore(int score, int maxScore) { SetText("score-label", fmt::format("{} / {}", score, maxScore)); }

Task<> MiniGameHud::FlashFeedback(bool isCorrect) {
    const auto label = MandatoryQ<TextElement>(*_root, "feedback-label");
    label->SetText(isCorrect ? "Correct!" : "Try again");
    label->EnableClass("correct", isCorrect);
    label->EnableClass("incorrect", !isCorrect);
    SetShown("feedback-overlay", true);
    _sfx->Play(isCorrect ? _correctSfx : _incorrectSfx);
    _flash.Restart();  // an earlier flash must not end this one
    co_await Delay(FeedbackSeconds, _flash);
    SetShown("feedback-overlay", false);
}

void MiniGameHud::ShowResults(const MiniGameResult& result) {
    SetText("results-title", result.Success ? "Great job!" : "Nice try!");
    SetText("results-score", fmt::format("Score: {} / {}", result.Score, result.MaxScore));
    SetText("results-time", "Time: " + MinutesAndSeconds(int(result.TimeElapsed)));
    // Accuracy is a fraction of 1, and the percentage is cut, not rounded: 0.875 shows 87%.
    SetText("results-accuracy", fmt::format("Accuracy: {}%", int(result.Accuracy * 100)));
    SetShown("results-overlay", true);
    if (result.Success) _sfx->Play(_successSfx);
}

void MiniGameHud::SetText(std::string_view name, std::string text) {
    MandatoryQ<TextElement>(*_root, name)->SetText(std::move(text));
}

void MiniGameHud::SetShown(std::string_view name, bool isShown) { MandatoryQ(*_root, name)->EnableClass("hidden", !isShown); }
