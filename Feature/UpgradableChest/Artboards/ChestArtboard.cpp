#include "Artboards/ChestArtboard.h"

#include "Activity/ChestTier.h"
#include "Artboards/ChestEffects.h"
#include "Tweens/Ease.h"

namespace {

constexpr Vector2 Board{600, 600}, Ground{300, 452}, Middle{0, -130}, Mouth{0, -150};
constexpr float BurstDelay = 0.14f;  // on the way up, not while it is squashed
constexpr float OpenSeconds = 1.8f, LidDelay = 0.2f;

// Flattened by a tap, then swinging until it is calm again.
float Squash(float seconds) { return seconds > 0 ? 0.26f * std::exp(-6 * seconds) * std::sin(24 * seconds) : 0; }

// From 0 to 1 and back while a jump lasts.
float Jump(float seconds) {
    const float part = Clamp01((seconds - 0.1f) / 0.34f);
    return 4 * part * (1 - part);
}

// All white at 0, when one chest takes the place of another.
float Flash(float seconds) { return Clamp01(seconds < 0 ? 1 + seconds / 0.08f : 1 - seconds / 0.3f); }

}  // namespace

ChestArtboard::ChestArtboard() : VectaArtboard(Board) {
    Inputs().Add("advance_trig").Fired.Subscribe(*this, [this] {
        Start(_tapped, 1);
        Report("tap");
    });
    Inputs().Add("final_advance_trig").Fired.Subscribe(*this, [this] {
        Start(_tapped, 1);
        _ready = Time();
        Report("tap");
        After(0.9f, [this] { Tremble(); });
    });
    Inputs().Add("open_trig").Fired.Subscribe(*this, [this] {
        Start(_opened, OpenSeconds);
        Report("open");
    });
    AddBurst("rare_burst_trig", "rare_burst");
    AddBurst("epic_burst_trig", "epic_burst");
    AddBurst("mega_burst_trig", "mega_burst");
    Inputs().Add("exit_all_burst_trig").Fired.Subscribe(*this, [this] { _burst = Never; });
    Rest();
}

void ChestArtboard::AddBurst(const std::string& input, const std::string& event) {
    Inputs().Add(input).Fired.Subscribe(*this, [this, event] { PlayBurst(event); });
}

void ChestArtboard::PlayBurst(const std::string& event) {
    _tierBefore = _drawnTier;
    Start(_burst, BurstDelay + ChestEffects::BurstSeconds);
    After(BurstDelay, [this, event] { Report(event); });
}

// Blinks and gleams now and then, and keeps still in between.
void ChestArtboard::Rest() {
    if (Passed(_ready) >= 0) return;
    After(2.2f, [this] { Start(_blinked, 0.16f); });
    After(3.6f, [this] {
        Start(_glinted, 0.8f);
        Rest();
    });
}

// It can hardly wait to be opened.
void ChestArtboard::Tremble() {
    if (Passed(_opened) >= 0) return;
    Start(_trembled, 0.7f);
    Report("ready");
    After(1.6f, [this] { Tremble(); });
}

bool ChestArtboard::IsBursting() const { return Passed(_burst) >= 0 && Passed(_burst) < BurstDelay + ChestEffects::BurstSeconds; }

// It changes under the flash of its burst.
int ChestArtboard::ShownTier() const {
    return Passed(_burst) >= 0 && Passed(_burst) < BurstDelay ? _tierBefore : int(_tier.Get());
}

Rect ChestArtboard::DrawnArea() const {
    if (IsBursting() || Passed(_opened) >= 0) return VectaArtboard::DrawnArea();
    return {80, 60, 440, 420};
}

ChestPose ChestArtboard::Pose() const {
    using enum ChestPose::Mood;
    const auto isWithin = [this](Moment since, float seconds) { return Passed(since) >= 0 && Passed(since) < seconds; };
    ChestPose pose;
    pose.Tier = ShownTier();
    pose.Flash = Flash(Passed(_burst) - BurstDelay);

    if (Passed(_opened) >= 0) {
        pose.Lid = Eased(Ease::OutBack, Part(_opened, 0.4f, LidDelay));
        pose.Face = Happy;
    } else if (isWithin(_tapped, 0.9f)) {
        pose.Face = Happy;
    } else if (Passed(_ready) >= 0) {
        const float trembling = isWithin(_trembled, 0.7f) ? std::sin(Part(_trembled, 0.7f) * 3.14f) : 0;
        pose.Lid = 0.16f * trembling * std::abs(std::sin(Passed(_trembled) * 20));
        pose.Face = Amazed;
    } else {
        if (isWithin(_blinked, 0.16f)) pose.Face = Blinking;
        if (isWithin(_glinted, 0.8f)) pose.Glint = Part(_glinted, 0.8f);
    }
    return pose;
}

void ChestArtboard::DrawShadow(VectorPainter& painter, float height) const {
    const Vector2 size = Vector2(138, 17) * (1 - 0.25f * height);
    if (_legendaryShadow.Get() > 0 && ShownTier() >= ChestTier::Mega) {
        const Color glow{1, 0.75f, 0.2f, 0.55f};
        const auto kept = painter.Keep();
        painter.Scale({1, 0.16f}).Circle({0, 0}, 190).Fill(Paint::Radial({0, 0}, 190, {{0.4f, glow}, {1, WithAlpha(glow, 0)}}));
    }
    painter.Ellipse({0, 0}, size).Fill(Color{0.1f, 0.05f, 0.2f, _isDark.Get() ? 0.5f : 0.2f});
}

void ChestArtboard::Draw(VectorPainter& painter) {
    const ChestPose pose = Pose();
    _drawnTier = pose.Tier;
    const auto& colors = ChestLook::Of(int(_tier.Get())).Confetti;
    const float burst = Passed(_burst) - BurstDelay, opened = Passed(_opened) - LidDelay;
    const float height = Jump(Passed(_tapped)), squash = Squash(Passed(_tapped)) + Squash(Passed(_opened));

    const auto whole = painter.Fade(1 - Part(_opened, 0.35f, OpenSeconds - 0.4f));
    painter.Move(Ground);
    DrawShadow(painter, height);
    painter.Move({0, -36 * height});
    {
        const auto kept = painter.Keep();
        painter.Move(Middle);
        ChestEffects::DrawBurst(painter, colors, burst, _tier.Get() - 1);
        ChestEffects::DrawConfetti(painter, colors, burst, 18 + 8 * int(_tier.Get()));
    }
    {
        const auto kept = painter.Keep();
        painter.Move(Mouth);
        ChestEffects::DrawBeams(painter, opened);
        ChestEffects::DrawTreasure(painter, colors, opened, _showsSuits.Get());
    }
    if (pose.Face == ChestPose::Mood::Amazed) painter.Turn(14 * pose.Lid * std::sin(Passed(_trembled) * 48));
    painter.Scale({1 + squash * 0.8f, 1 - squash});
    DrawChest(painter, pose);
}
