/*
 * Draws the XP badge from the reaction's age alone, so a replay needs no reset here. Draw derives
 * the rise, the sparkles, the pop and the fade from overlapping phases, and Label derives the
 * counted amount in the same way. The base constructor has to run first, because it adds the view
 * model that the target number joins.
 */
#include "Reactions/Artboards/XpArtboard.h"

#include "Reactions/Artboards/ReactionShapes.h"
#include "Reactions/Widgets/XpReactionVectaUI.h"
#include "Tweens/Ease.h"

namespace {

constexpr float XpSeconds = 1.6f, XpCountedAt = 0.8f;

void DrawXpBadge(VectorPainter& painter, const std::string& label) {
    painter.Box({-72, -20, 144, 50}, 25).Fill(ReactionColors::Shadow);
    painter.Box({-72, -25, 144, 50}, 25).Fill(Color::White);
    painter.Box({-68, -21, 136, 42}, 21).Fill(ReactionColors::DeepGold);
    painter.Box({-68, -21, 136, 38}, 19)
        .Fill(Paint::Linear({0, -21}, {0, 12}, {{0, ReactionColors::PaleGold}, {1, ReactionColors::Gold}}));
    painter.Polygon({{-42, -16}, {-55, 1}, {-47, 1}, {-50, 13}, {-37, -5}, {-45, -5}})
        .Draw(Color::White, ReactionColors::DeepGold, 2);
    painter.Text(label, {13, -2}, label.size() > 6 ? 20 : 24).Fill(ToColor({110, 56, 8}));
}

}  // namespace

XpArtboard::XpArtboard()
    : ReactionArtboard(XpSeconds), _target(ViewModelInstance()->Add<VectaNumber>(XpReactionVectaUI::TargetXpName)) {}

std::string XpArtboard::Label() const {
    // With a target of 40, the count is halfway in time at 0.45 s, where the easing gives 0.75 and
    // the label reads "+30 XP".
    return "+" + std::to_string(RoundToInt(_target.Get() * Eased(Ease::OutQuad, Phase(0.1f, XpCountedAt)))) + " XP";
}

void XpArtboard::Draw(VectorPainter& painter) {
    const float arrived = Phase(0, 0.35f), gone = Phase(XpSeconds - 0.25f, XpSeconds);
    if (arrived <= 0.01f || gone >= 1) return;
    const auto faded = painter.Fade(1 - gone);
    painter.Move(DrawnArea().Centre() + Vector2(0, 40 - 32 * Eased(Ease::OutCubic, arrived) - 22 * gone * gone));

    for (int i = 0; i < 8; ++i) {
        // The sparkles start at 0.70, 0.73 or 0.76 s and end together at 1.35 s, just when the
        // fade begins.
        const float burst = Phase(XpCountedAt - 0.1f + 0.03f * float(i % 3), XpCountedAt + 0.55f);
        const Vector2 place =
            Heading(22.5f + 45.0f * float(i)) * Mix(Vector2(64, 24), Vector2(94, 54), Eased(Ease::OutCubic, burst));
        DrawSparkle(painter, place, (i % 2 ? 8.0f : 11.0f) * Swell(burst), i % 2 ? Color::White : ReactionColors::PaleGold);
    }
    // Scaled only after the sparkles are drawn, so that the pop moves the badge and not them.
    painter.Scale(Eased(Ease::OutBack, arrived) * (1 + 0.14f * Swell(Phase(XpCountedAt - 0.05f, XpCountedAt + 0.2f))));
    DrawXpBadge(painter, Label());
}
