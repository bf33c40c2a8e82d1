/*
 * Draws and times the badge for a new level. Setting _isUp starts the entrance or the exit, and
 * Draw works out each size, angle and number from the two start times, _entered and _exiting. A
 * request to leave only clears _isUp, so it takes the same path, and _exited fires once the exit
 * is over. The helpers draw around the origin, which Draw first moves near the artboard's middle;
 * their order there is the order of the layers.
 */
#include "UI/LevelUp/LevelBadgeArtboard.h"

#include "Tweens/Ease.h"
#include "UI/LevelUp/WorldLevelUnlockModalWorldVectaView.h"

#include <numbers>

namespace {

using BadgeView = WorldLevelUnlockModalWorldVectaView;

constexpr float BadgeSide = 260, BadgeEnterSeconds = 0.5f, BadgeExitSeconds = 0.2f;
// Counted from the entrance, the turn runs from 0.7 to 1.15 s and the stars fly from 0.925 to
// 2.025 s, within the 2.25 s that Enter allows.
constexpr float TurnOverAt = 0.7f, TurnOverSeconds = 0.45f, StarsSeconds = 1.1f;

const Color Gold = ToColor({255, 200, 61}), GoldLight = ToColor({255, 236, 150}), GoldEdge = ToColor({222, 134, 24});
const Color Ribbon = ToColor({240, 84, 96}), RibbonEdge = ToColor({186, 46, 68});

// The badge's middle is at the origin, here and below.
void DrawRosette(VectorPainter& painter, float degrees) {
    constexpr int scallops = 14;
    // The edge colour goes first and 6 lower, so that it shows as a rim beneath the gold.
    for (const auto& [drop, paint] : {std::pair(6.0f, Paint(GoldEdge)), std::pair(0.0f, Paint(Gold))}) {
        const auto kept = painter.Keep();
        painter.Move({0, drop}).Turn(degrees).Circle({0, 0}, 78).Fill(paint);
        // The turns add up: fourteen steps of about 25.7 degrees go once round.
        for (int i = 0; i < scallops; ++i) painter.Turn(360.0f / scallops).Circle({0, -72}, 18).Fill(paint);
    }
    // Drawn outside the turned state, so the light stays at the top while the scallops move.
    painter.Circle({0, 0}, 73).Fill(Paint::Linear({0, -73}, {0, 73}, {{0, GoldLight}, {1, GoldEdge}}));
}

void DrawCottage(VectorPainter& painter, Color wall, Color roof) {
    painter.Box({-13, -20, 26, 24}, 2).Fill(wall);
    painter.Polygon({{-16, -19}, {0, -34}, {16, -19}}).Draw(roof, roof, 5);
    painter.Box({-4, -11, 8, 13}, 3).Fill(ToColor({36, 140, 132}));
}

void DrawRoundTree(VectorPainter& painter, Color crown) {
    painter.Box({-2, -12, 4, 16}, 1).Fill(ToColor({140, 88, 56}));
    painter.Circle({0, -18}, 11).Fill(crown);
}

// The town stands on a round hill, and grows out of it.
void DrawLittleWorld(VectorPainter& painter, float grown) {
    const auto kept = painter.Keep();
    // The hill reaches down to 164, far outside the badge; the clip cuts it to the round window.
    painter.Circle({0, 0}, 66).Clip();
    painter.Circle({0, 0}, 67)
        .Fill(Paint::Linear({0, -66}, {0, 10}, {{0, ToColor({84, 184, 250})}, {1, ToColor({200, 240, 255})}}));
    for (const Vector2& puff : {Vector2(-42, -36), Vector2(-32, -41), Vector2(-24, -35), Vector2(30, -42), Vector2(39, -37)})
        painter.Circle(puff, 8).Fill(Color::White);

    const Vector2 hill(0, 78);
    constexpr float hillRadius = 86;
    const auto standAt = [&](float degrees, float scale, const auto& draw) {
        const auto placed = painter.Keep();
        // From the hill's middle, out along the turned axis to its rim, so that things stand
        // upright on the slope. At 0 degrees that is (0, -8). The lower limit keeps the scale
        // above zero before anything has grown.
        painter.Move(hill).Turn(degrees).Move({0, -hillRadius}).Scale(std::max(scale, 0.01f));
        draw();
    };
    standAt(-33, grown, [&] { DrawRoundTree(painter, ToColor({255, 160, 196})); });
    standAt(33, grown, [&] { DrawRoundTree(painter, ToColor({52, 160, 84})); });
    standAt(-18, 0.75f * grown, [&] { DrawCottage(painter, ToColor({255, 226, 140}), ToColor({70, 120, 220})); });
    standAt(18, 0.75f * grown, [&] { DrawCottage(painter, ToColor({255, 206, 214}), ToColor({136, 96, 200})); });
    // Doesn't depend on grown: this cottage stands there from the start.
    standAt(0, 1.1f, [&] { DrawCottage(painter, ToColor({255, 246, 226}), Ribbon); });
    // Painted after the houses and trees, to cover their feet, which reach 4 below the rim before
    // scaling.
    painter.Circle(hill, hillRadius)
        .Fill(Paint::Linear({0, -8}, {0, 66}, {{0, ToColor({150, 216, 76})}, {1, ToColor({70, 168, 70})}}));
}

void DrawRibbonTails(VectorPainter& painter) {
    for (const float side : {-1.0f, 1.0f})
        painter.Polygon({{side * 50, 48}, {side * 104, 48}, {side * 92, 65}, {side * 104, 82}, {side * 50, 82}})
            .Draw(RibbonEdge, RibbonEdge, 6);
}

void DrawFlyingStars(VectorPainter& painter, float part) {
    if (part <= 0) return;
    constexpr int stars = 9;
    const float flown = Eased(Ease::OutCubic, part);
    for (int i = 0; i < stars; ++i) {
        const auto kept = painter.Keep();
        const bool isLarge = i % 2 == 0;
        // Nine stars fan out from -104 to 104 degrees, and the fifth flies straight up. Large ones
        // end 114 from the middle, small ones 106.
        painter.Turn(-104 + 26 * float(i)).Move({0, -70 - (isLarge ? 44 : 36) * flown}).Turn(144 * flown);
        const Color color = isLarge ? Gold : Color::White;
        painter.Star({0, 0}, (isLarge ? 10.0f : 5.5f) * flown).Draw(color, color, 3);
    }
}

}  // namespace

LevelBadgeArtboard::LevelBadgeArtboard()
    : VectaArtboard(Vector2(BadgeSide)),
      _level(AddViewModel().Add<VectaNumber>(BadgeView::WorldLevelName)),
      _isUp(ViewModelInstance()->Add<VectaBool>(BadgeView::LevelUpName)),
      _exited(ViewModelInstance()->Add(BadgeView::ExitName)) {
    _isUp.Changed.Subscribe(*this, [this](bool isUp) { isUp ? Enter() : Exit(); });
    ViewModelInstance()->Add(BadgeView::ActivateExitName).Fired.Subscribe(*this, [this] { _isUp.Set(false); });
}

void LevelBadgeArtboard::Enter() {
    // A finished exit would otherwise hold the scale at zero.
    _exiting = Never;
    Start(_entered, TurnOverAt + TurnOverSeconds + StarsSeconds);
}

void LevelBadgeArtboard::Exit() {
    Start(_exiting, BadgeExitSeconds);
    // The modal of the next level may have brought the badge back by then.
    After(BadgeExitSeconds, [this] {
        if (!_isUp.Get()) _exited.Fire();
    });
}

void LevelBadgeArtboard::Draw(VectorPainter& painter) {
    const float turned = Part(_entered, TurnOverSeconds, TurnOverAt);
    // Entrance, swelling and exit are multiplied. Halfway through the turn the sine is 1 and the
    // badge is 1.1 times its size; at both ends of the turn the factor is 1.
    const float scale = Eased(Ease::OutBack, Part(_entered, BadgeEnterSeconds)) *
                        (1 + 0.1f * std::sin(turned * std::numbers::pi_v<float>)) *
                        (1 - Eased(Ease::InBack, Part(_exiting, BadgeExitSeconds)));
    if (scale <= 0.01f) return;

    painter.Move(Size() / 2.0f + Vector2(0, 8)).Scale(scale);
    DrawFlyingStars(painter, Part(_entered, StarsSeconds, TurnOverAt + TurnOverSeconds / 2));
    DrawRibbonTails(painter);
    // A quarter turn, spread over 1.8 s and slowing down.
    DrawRosette(painter, 90 * Eased(Ease::OutCubic, Part(_entered, TurnOverAt + StarsSeconds)));
    DrawLittleWorld(painter, Eased(Ease::OutBack, turned));
    painter.Box({-74, 38, 148, 44}, 12).Fill(RibbonEdge);
    painter.Box({-74, 33, 148, 44}, 12).Fill(Ribbon);
    // Stays last, because it moves and squeezes the painter without restoring it.
    DrawNumber(painter);
}

// It is squeezed flat as the old number, and springs back as the new one.
void LevelBadgeArtboard::DrawNumber(VectorPainter& painter) const {
    const float turned = Part(_entered, TurnOverSeconds, TurnOverAt);
    const bool isNew = turned >= 0.5f;
    // For level 5, a quarter of the way through the turn shows 4 at half height; halfway, 5 takes
    // over from height 0, and it reaches full height at the end.
    const float height = isNew ? Eased(Ease::OutBack, 2 * turned - 1) : 1 - 2 * turned;
    const std::string number = std::to_string(isNew ? Level() : Level() - 1);
    painter.Move({0, 48}).Scale({1, std::max(height, 0.02f)});
    // A shadow 4 lower, then the outline, then the white face on top.
    painter.Text(number, {0, 4}, 66).Draw(RibbonEdge, RibbonEdge, 11);
    painter.Text(number, {0, 0}, 66).Stroke(RibbonEdge, 11);
    painter.Text(number, {0, 0}, 66).Fill(Color::White);
}

std::vector<VectaPart> LevelBadgeArtboard::Parts() const {
    // Empty as soon as the exit begins, although Draw still shows the shrinking badge.
    if (!_isUp.Get()) return {};
    return {{.Name = "level-badge", .Text = std::to_string(Level()), .Area = {0, 0, BadgeSide, BadgeSide}}};
}
