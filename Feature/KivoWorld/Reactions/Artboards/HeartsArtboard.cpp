/*
 * Animates seven hearts that open around an origin, fly to a target read from the view model and
 * end in a small splash of sparkles. Nothing is stored between frames: DrawFlight derives each
 * heart's stage from its index and the elapsed phase.
 */
#include "Reactions/Artboards/HeartsArtboard.h"

#include "Reactions/Artboards/ReactionShapes.h"
#include "Reactions/Widgets/FriendshipReactionVectaUI.h"
#include "Tweens/Ease.h"

namespace {

// Where each heart hovers before it flies, and how large it is.
struct HoveringHeart {
    float Degrees, Distance, Radius;
};
constexpr HoveringHeart Hearts[] = {{0, 62, 20},  {-48, 66, 15}, {50, 68, 17}, {-88, 58, 12},
                                    {90, 56, 13}, {-22, 96, 11}, {26, 98, 12}};
constexpr float HeartsApart = 0.06f, HeartLeavesAt = 0.5f, HeartArrivesAt = 1, HeartSplashSeconds = 0.25f;
// Comes to 1 + 0.06 * 7 + 0.25 = 1.67 seconds. The last heart arrives at 1.36 and its splash ends
// at 1.61, so a longer table extends the time by itself.
constexpr float HeartsSeconds = HeartArrivesAt + HeartsApart * std::size(Hearts) + HeartSplashSeconds;
constexpr float FanReach = 120, SplashReach = 40;

}  // namespace

HeartsArtboard::HeartsArtboard()
    : ReactionArtboard(HeartsSeconds),
      _endX(ViewModelInstance()->Add<VectaNumber>(FriendshipReactionVectaUI::EndXName, 200.0f)),
      _endY(ViewModelInstance()->Add<VectaNumber>(FriendshipReactionVectaUI::EndYName, 0.0f)) {}

// Hearts of a character who is out of sight come in from the edge.
Vector2 HeartsArtboard::Origin() const { return glm::clamp(StartPoint(), Vector2(0), Size()); }

// Covers both ends of the flight. The furthest heart hovers 98 away with a radius of 12, which
// fits the reach of 120.
Rect HeartsArtboard::DrawnArea() const {
    return Rect::Between(glm::min(Origin() - FanReach, Target() - SplashReach),
                         glm::max(Origin() + Vector2(FanReach, SplashReach), Target() + SplashReach));
}

void HeartsArtboard::Draw(VectorPainter& painter) {
    // Backwards, so that the first and largest heart lies on top.
    for (int index = int(std::size(Hearts)); index-- > 0;) DrawFlight(painter, index);
}

void HeartsArtboard::DrawFlight(VectorPainter& painter, int index) const {
    const auto& heart = Hearts[index];
    const float delay = HeartsApart * float(index);
    // Opening is staggered by half the delay: the last heart opens from 0.18 to 0.53 and leaves at
    // 0.86.
    const float opened = Eased(Ease::OutBack, Phase(delay / 2, delay / 2 + 0.35f));
    const float flown = Eased(Ease::InQuad, Phase(HeartLeavesAt + delay, HeartArrivesAt + delay));
    if (flown >= 1) {
        const float splash = Phase(HeartArrivesAt + delay, HeartArrivesAt + delay + HeartSplashSeconds);
        for (const float turn : {0.0f, 120.0f, 240.0f})
            DrawSparkle(painter, Target() + Heading(turn + 47.0f * float(index)) * (12 + 18 * splash), 8 * Swell(splash));
        return;
    }
    // It rises first and turns to the target later, which bends its way.
    const Vector2 hover = Origin() + Heading(heart.Degrees) * heart.Distance * opened;
    // Halfway through, a heart has covered half the height but only a quarter of the width.
    const Vector2 place{Mix(hover.x, Target().x, flown * flown), Mix(hover.y, Target().y, flown)};
    DrawHeart(painter, place, heart.Radius * opened * Mix(1, 0.6f, flown), heart.Degrees * 0.25f * (1 - flown));
}
