/*
 * Animates the chest from moments in time: each trigger notes when it fired, and Pose, DrawnArea
 * and Draw work out the look from the time passed since. The constructor connects the triggers and
 * starts Rest, which repeats until the final tap sets _ready; Tremble then repeats until the chest
 * is opened. A new tier appears under the flash of a burst, for which Draw remembers the tier it
 * drew last and PlayBurst holds on to it.
 */
#include "Artboards/ChestArtboard.h"

#include "Activity/ChestTier.h"
#include "Artboards/ChestEffects.h"
#include "Artboards/ChestTreasure.h"
#include "Tweens/Ease.h"

namespace {

constexpr Vector2 Board{600, 600}, Ground{300, 452}, Middle{0, -130}, Mouth{0, -150};
constexpr float BurstDelay = 0.14f;  // on the way up, not while it is squashed
constexpr float OpenSeconds = 1.8f, LidDelay = 0.2f, VanishSeconds = 0.22f;
constexpr float TapSeconds = 1, BlinkSeconds = 0.16f, GlintSeconds = 0.6f;

// Flattened by a tap, then swinging until it is calm again.
float Squash(float seconds) { return seconds > 0 ? 0.26f * std::exp(-6 * seconds) * std::sin(24 * seconds) : 0; }

// From 0 to 1 and back while a jump lasts.
float Jump(float seconds) {
    // The jump lasts from 0.1 s to 0.44 s and peaks at 0.27 s, where part is 0.5 and the result 1.
    // The clamp keeps the chest on the ground before and after.
    const float part = Clamp01((seconds - 0.1f) / 0.34f);
    return 4 * part * (1 - part);
}

// Crouches while it gathers itself, shoots up as the lid gives way, and wobbles.
float OpeningSquash(float seconds) {
    if (seconds <= 0) return 0;
    if (seconds < LidDelay) return 0.22f * Eased(Ease::OutQuad, seconds / LidDelay);
    // Starts at 0.22, just where the crouch ends, so the two halves join without a jerk.
    return 0.22f * std::exp(-5.5f * (seconds - LidDelay)) * std::cos(26 * (seconds - LidDelay));
}

// The lid flies back against its hinges and bounces off them.
float LidSwing(float seconds) { return seconds > 0 ? 1 - std::exp(-9 * seconds) * std::abs(std::cos(13 * seconds)) : 0; }

// All white at 0, when one chest takes the place of another.
float Flash(float seconds) { return Clamp01(seconds < 0 ? 1 + seconds / 0.08f : 1 - seconds / 0.3f); }

}  // namespace

ChestArtboard::ChestArtboard() : VectaArtboard(Board) {
    Inputs().Add("advance_trig").Fired.Subscribe(*this, [this] {
        Start(_tapped, TapSeconds);
        Report("tap");
    });
    Inputs().Add("final_advance_trig").Fired.Subscribe(*this, [this] {
        Start(_tapped, TapSeconds);
        // Ends the resting for good: Rest stops at its next turn, and Pose shows the amazed face
        // once the tap is over.
        _ready = Time();
        Report("tap");
        // The happy face of a tap also lasts 0.9 s, so the trembling begins as it ends.
        After(0.9f, [this] { Tremble(); });
    });
    Inputs().Add("open_trig").Fired.Subscribe(*this, [this] {
        Start(_opened, OpenSeconds);
        Report("open");
    });
    AddBurst("rare_burst_trig", "rare_burst");
    AddBurst("epic_burst_trig", "epic_burst");
    AddBurst("mega_burst_trig", "mega_burst");
    // Forgetting the moment ends the flash and the confetti at once, and the current tier shows
    // without delay.
    Inputs().Add("exit_all_burst_trig").Fired.Subscribe(*this, [this] { _burst = Never; });
    Rest();
}

void ChestArtboard::AddBurst(const std::string& input, const std::string& event) {
    Inputs().Add(input).Fired.Subscribe(*this, [this, event] { PlayBurst(event); });
}

void ChestArtboard::PlayBurst(const std::string& event) {
    // The tier input may already hold the new value here, so the old one is taken from the last
    // drawing.
    _tierBefore = _drawnTier;
    Start(_burst, BurstDelay + ChestEffects::BurstSeconds);
    // The event is held back until the flash is brightest, so that what answers it falls together
    // with the change of tier.
    After(BurstDelay, [this, event] { Report(event); });
}

// Blinks and gleams now and then, and keeps still in between.
void ChestArtboard::Rest() {
    // Without this the rounds would go on beneath the trembling. One round lasts 7 s, with blinks
    // at 2.2 s and 5.6 s and a glint at 3.6 s.
    if (Passed(_ready) >= 0) return;
    for (const float delay : {2.2f, 5.6f}) After(delay, [this] { StartInSteps(_blinked, BlinkSeconds, 1); });
    After(3.6f, [this] { StartInSteps(_glinted, GlintSeconds, 15); });
    After(7.0f, [this] { Rest(); });
}

// Like Start, but drawn only so many times: a chest may rest for long, and shouldn't drain the battery meanwhile.
void ChestArtboard::StartInSteps(Moment& moment, float seconds, int steps) {
    moment = Time();
    // The extra millisecond puts the last drawing just past the end: a blink of 0.16 s is followed
    // by one at 0.161 s, which shows the eyes open again. A glint is drawn every 0.04 s.
    for (int step = 1; step <= steps; ++step) After(seconds * float(step) / float(steps) + 0.001f, [this] { Changed(); });
}

// It can hardly wait to be opened.
void ChestArtboard::Tremble() {
    // Opening breaks the chain; otherwise it would report "ready" every 1.6 s.
    if (Passed(_opened) >= 0) return;
    Start(_trembled, 0.7f);
    Report("ready");
    After(1.6f, [this] { Tremble(); });
}

bool ChestArtboard::IsBursting() const { return Passed(_burst) >= 0 && Passed(_burst) < BurstDelay + ChestEffects::BurstSeconds; }

// It changes under the flash of its burst.
int ChestArtboard::ShownTier() const {
    // Going from tier 1 to 2, the chest is still drawn as 1 for the first 0.14 s of the burst.
    return Passed(_burst) >= 0 && Passed(_burst) < BurstDelay ? _tierBefore : int(_tier.Get());
}

Rect ChestArtboard::DrawnArea() const {
    // Confetti, beams and treasure fly far beyond the chest, so these need the whole board.
    if (IsBursting() || Passed(_opened) >= 0) return VectaArtboard::DrawnArea();
    // Leaves room for the jump and the wobble, but not for flying pieces.
    if (Passed(_ready) >= 0 || (Passed(_tapped) >= 0 && Passed(_tapped) < TapSeconds)) return {80, 60, 440, 424};
    // At rest it fits closely, since each breath paints this much of the screen again.
    return ShownTier() >= ChestTier::Mega ? Rect{100, 140, 400, 344} : Rect{156, 170, 288, 304};
}

// The scenes have an order of rank: opening beats a tap, a tap beats waiting to be opened, and
// blinks and glints show only at rest. The flash is independent of them.
ChestPose ChestArtboard::Pose() const {
    using enum ChestPose::Mood;
    const auto isWithin = [this](Moment since, float seconds) { return Passed(since) >= 0 && Passed(since) < seconds; };
    ChestPose pose;
    pose.Tier = ShownTier();
    pose.Flash = Flash(Passed(_burst) - BurstDelay);

    if (Passed(_opened) >= 0) {
        pose.Lid = LidSwing(Passed(_opened) - LidDelay);
        pose.Heap = Eased(Ease::OutBack, Part(_opened, 0.3f, LidDelay + 0.05f));
        pose.Face = Passed(_opened) < LidDelay ? Blinking : Happy;
    } else if (isWithin(_tapped, 0.9f)) {
        pose.Face = Happy;
    } else if (Passed(_ready) >= 0) {
        // Half a sine wave, so the trembling swells and dies down within 0.7 s. The lid opens by
        // at most 0.07 of its swing.
        const float trembling = isWithin(_trembled, 0.7f) ? std::sin(Part(_trembled, 0.7f) * 3.14f) : 0;
        pose.Lid = 0.07f * trembling * std::abs(std::sin(Passed(_trembled) * 20));
        pose.Face = Amazed;
    } else {
        if (isWithin(_blinked, BlinkSeconds)) pose.Face = Blinking;
        if (isWithin(_glinted, GlintSeconds)) pose.Glint = Part(_glinted, GlintSeconds);
    }
    return pose;
}

void ChestArtboard::DrawShadow(VectorPainter& painter, float height) const {
    // The higher the chest, the smaller its shadow: at the top of a jump it is 103.5 wide to each
    // side instead of 138.
    const Vector2 size = Vector2(138, 17) * (1 - 0.25f * height);
    if (_legendaryShadow.Get() > 0 && ShownTier() >= ChestTier::Mega) {
        const Color glow{1, 0.75f, 0.2f, 0.55f};
        const auto kept = painter.Keep();
        // Squeezes the round glow into an ellipse lying on the ground, 190 by about 30.
        painter.Scale({1, 0.16f}).Circle({0, 0}, 190).Fill(Paint::Radial({0, 0}, 190, {{0.4f, glow}, {1, WithAlpha(glow, 0)}}));
    }
    painter.Ellipse({0, 0}, size).Fill(Color{0.1f, 0.05f, 0.2f, _isDark.Get() ? 0.5f : 0.2f});
}

void ChestArtboard::Draw(VectorPainter& painter) {
    const ChestPose pose = Pose();
    _drawnTier = pose.Tier;
    const auto& colors = ChestLook::Of(int(_tier.Get())).Confetti;
    const float burst = Passed(_burst) - BurstDelay, opened = Passed(_opened) - LidDelay;
    // Adding 0.1 cancels the wait built into Jump, so the chest leaves the ground just as the lid
    // gives way.
    const float height = std::max(Jump(Passed(_tapped)), Jump(opened + 0.1f));
    const float squash = Squash(Passed(_tapped)) + OpeningSquash(Passed(_opened));

    // Fades all that is drawn below, from 1.55 s to 1.77 s, so the chest has vanished before its
    // 1.8 s are over.
    const auto whole = painter.Fade(1 - Part(_opened, VanishSeconds, OpenSeconds - VanishSeconds - 0.03f));
    painter.Move(Ground);
    DrawShadow(painter, height);
    const Vector2 lift{0, -36 * height};
    {
        const auto kept = painter.Keep();
        painter.Move(Middle + lift);
        ChestEffects::DrawBurst(painter, colors, burst, _tier.Get() - 1);
        ChestEffects::DrawConfetti(painter, colors, burst, 18 + 8 * int(_tier.Get()));
    }
    {
        const auto kept = painter.Keep();
        painter.Move(Mouth + lift);
        ChestEffects::DrawBeams(painter, opened);
    }
    {
        const auto kept = painter.Keep();
        painter.Move(lift);
        if (pose.Face == ChestPose::Mood::Amazed) painter.Turn(32 * pose.Lid * std::sin(Passed(_trembled) * 48));
        // The origin is at the foot of the chest, so it is squashed against the ground. A squash
        // of 0.22 makes it 1.176 times as wide and 0.78 times as high.
        painter.Scale({1 + squash * 0.8f, 1 - squash});
        DrawChest(painter, pose);
    }
    // Drawn last and without the lift, so the treasure flies in front of the chest and doesn't
    // jump along with it.
    ChestTreasure::DrawFountain(painter, Mouth, pose.Tier, opened, _showsSuits.Get());
    ChestTreasure::DrawPrize(painter, Mouth, pose.Tier, opened);
}
