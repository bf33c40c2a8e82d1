/*
 * Animates a chess piece that is steered through view model properties and triggers. The
 * constructor subscribes to them; their handlers only note moments and the promoted type. Draw
 * then derives the mood, the pose and the effects from how far each moment has run, so the
 * animations can overlap and need no step by step state. The layers are painted from the bottom
 * up: alarm, shadow, figure, worries, sparkles.
 */
#include "Vecta/ChessFigureArtboard.h"

#include "Vecta/ChessPieceArtboard.h"

#include <cmath>
#include <numbers>

namespace {

// The artboard is twice as wide as the square in its middle, which spans 50 to 150. The margin is
// room for jumps, rings and sparkles.
constexpr float Whole = 200, Square = 100;
// Where the foot rests: centered, 8 above the lower edge of the square.
constexpr Vector2 Standing{100, 142};
constexpr float FigureSize = 0.91f;

constexpr float JumpSeconds = 0.9f, RefusalSeconds = 0.45f, FrightSeconds = 0.8f, FallSeconds = 0.6f;
// Parts of the jump.
constexpr float TakeOff = 0.2f, Landing = 0.68f, Twist = TakeOff + (Landing - TakeOff) / 4;

constexpr Color CrownGold{1, 0.78f, 0.25f, 1}, Sweat{0.45f, 0.78f, 1, 1}, Alarm{0.96f, 0.2f, 0.3f, 1};

// A sine counted in whole turns. Wave(0.5f * x) is thus a single hump, 0 at both ends and 1 in the
// middle, which the pose uses for its crouches and bounces.
float Wave(float turns) { return std::sin(turns * 2 * std::numbers::pi_v<float>); }
// How far between two moments, from 0 to 1.
float Between(float from, float to, float now) { return Clamp01((now - from) / (to - from)); }

}  // namespace

ChessFigureArtboard::ChessFigureArtboard()
    : VectaArtboard({Whole, Whole}),
      _darkMode(AddViewModel().Add<VectaBool>(std::string(ChessPieceArtboard::DarkMode))),
      _colorMode(ViewModelInstance()->Add<VectaNumber>(std::string(ChessPieceArtboard::PieceColorMode), 1.0f)),
      _pieceType(ViewModelInstance()->Add<VectaNumber>(std::string(ChessPieceArtboard::PieceType))),
      _kingMode(ViewModelInstance()->Add<VectaNumber>(std::string(ChessPieceArtboard::KingMode))) {
    // Once the property itself changes, it decides the type again and the promotion is dropped.
    _pieceType.Changed.Subscribe(*this, [this](float) { _promotion.reset(); });
    _kingMode.Changed.Subscribe(*this, [this](float mode) {
        // Both are cleared first, so leaving check or mate ends its effects, and at most one of
        // the two is set at a time.
        _threatened = _fell = Never;
        if (mode == ChessPieceArtboard::ToKingMode(ChessKingState::Check)) Start(_threatened, FrightSeconds);
        if (mode == ChessPieceArtboard::ToKingMode(ChessKingState::Checkmate)) Start(_fell, FallSeconds);
    });
    for (const auto type : {ChessPieceType::Rook, ChessPieceType::Knight, ChessPieceType::Bishop, ChessPieceType::Queen})
        PromoteTo(*ChessPieceArtboard::TryGetPromotionTrigger(type), type);
    ViewModelInstance()->Add(std::string(ChessPieceArtboard::WrongMove)).Fired.Subscribe(*this, [this] {
        Start(_refused, RefusalSeconds);
    });
}

void ChessFigureArtboard::PromoteTo(std::string_view trigger, ChessPieceType type) {
    // The new type is kept apart from _pieceType, which still holds the old one while the piece
    // jumps.
    ViewModelInstance()->Add(std::string(trigger)).Fired.Subscribe(*this, [this, type] {
        _promotion = type;
        Start(_jumped, JumpSeconds);
    });
}

// Twist is 0.32 of the jump, a quarter of the flight. The figure is then turned edge-on and at its
// narrowest, which hides the change of shape.
bool ChessFigureArtboard::HasTurnedInto() const { return _promotion && Part(_jumped, JumpSeconds) >= Twist; }

Rect ChessFigureArtboard::DrawnArea() const {
    // At rest the square alone is enough: 100 wide from (50, 50). In motion it is the whole
    // artboard.
    const float room = IsMoving() ? Whole : Square;
    return {(Whole - room) / 2, (Whole - room) / 2, room, room};
}

ChessFigure ChessFigureArtboard::Figure() const {
    ChessFigure figure;
    figure.Type = HasTurnedInto() ? *_promotion : ChessPieceType(int(_pieceType.Get()));
    figure.Color = _colorMode.Get() > 0 ? ChessPieceColor::White : ChessPieceColor::Black;
    figure.IsDarkTheme = _darkMode.Get();
    const float refusal = Part(_refused, RefusalSeconds);
    // The order sets the priority: mate outranks a refused move, which for its short time outranks
    // check.
    if (_fell != Never)
        figure.Mood = ChessFigureMood::Dizzy;
    else if (refusal > 0 && refusal < 1)
        figure.Mood = ChessFigureMood::Cross;
    else if (_threatened != Never)
        figure.Mood = ChessFigureMood::Worried;
    return figure;
}

ChessFigureArtboard::Pose ChessFigureArtboard::PoseNow() const {
    Pose pose;
    // Shakes its head, calming down.
    const float refusal = Part(_refused, RefusalSeconds);
    // Two and a half swings of up to 13, fading to nothing as refusal reaches 1.
    pose.Turn += 13 * Wave(refusal * 2.5f) * (1 - refusal);
    const float fright = Part(_threatened, FrightSeconds);
    pose.Foot.x += 3.5f * Wave(fright * 7) * (1 - fright);

    // Crouches, leaps with a twist, and lands a little too hard.
    if (const float jump = Part(_jumped, JumpSeconds); jump > 0 && jump < 1) {
        const float air = Between(TakeOff, Landing, jump);
        // A parabola: 4 * air * (1 - air) is 1 at half the flight, so the leap is 46 high there
        // and 0 at both ends.
        pose.Foot.y -= 46 * 4 * air * (1 - air);
        // Three humps in turn: the crouch before the leap, the squash of the landing until 0.84,
        // and a slight stretch as it springs back, which is why that one is subtracted.
        const float crouch = 0.26f * Wave(0.5f * Between(0, TakeOff, jump)) + 0.22f * Wave(0.5f * Between(Landing, 0.84f, jump)) -
                             0.07f * Wave(0.5f * Between(0.84f, 1, jump));
        // A cosine over the flight: 1, then 0 at a quarter, -1 halfway, and back to 1, so the
        // figure makes one full turn.
        const float side = Wave(air + 0.25f);
        // The width never falls below 0.2 of its size, so the figure doesn't vanish edge-on, and
        // keeps its sign, which mirrors it. Crouching widens as it lowers: 0.26 gives 1.18 by
        // 0.74.
        pose.Stretch = {(1 + crouch * 0.7f) * std::copysign(std::max(std::abs(side), 0.2f), side), 1 - crouch};
    }

    // Topples over and bounces once.
    const float fall = Part(_fell, FallSeconds);
    // Speeds up until 0.65, where it lies flat, then lifts by at most 0.12 and settles: down is
    // 0.88 at the top of the bounce.
    const float down = fall < 0.65f ? std::pow(fall / 0.65f, 2.0f) : 1 - 0.12f * Wave(0.5f * Between(0.65f, 1, fall));
    pose.Turn -= 84 * down;
    // Turning about the foot alone would leave the figure lying off to the left, so the foot
    // slides right and up with it.
    pose.Foot += Vector2(41, -29) * down;
    return pose;
}

// A king in check or mated stands on red. Check sends out two rings as well, which catch the eye from across the board.
void ChessFigureArtboard::DrawAlarm(VectorPainter& painter) const {
    if (_threatened == Never && _fell == Never) return;
    const Vector2 middle(Whole / 2);
    // The red square opens from a half width of 24 to 48, which leaves a margin of 2 inside the
    // board's square.
    const float half = (Square / 2 - 2) * Mix(0.5f, 1, Part(std::min(_threatened, _fell), 0.12f));
    painter.Box(Rect::Between(middle - half, middle + half), 16);
    painter.Fill(Paint::Radial(middle, 68, {{0.3f, Mix(Alarm, Color::White, 0.35f)}, {1, Alarm}}));
    // Both rings depend on _threatened, so mate has none. They reach a radius of 94, far outside
    // the square.
    for (const float delay : {0.0f, 0.25f})
        if (const float spread = Part(_threatened, 0.5f, delay); spread > 0 && spread < 1)
            painter.Circle(middle, Mix(45, 94, spread)).Stroke(WithAlpha(Alarm, 1 - spread), 8);
}

void ChessFigureArtboard::DrawShadow(VectorPainter& painter, const Pose& pose) const {
    // In the air the shadow shrinks and pales: at the peak of 46 the height is about 0.77 and the
    // half width about 21.8. After a fall the foot's offset is no height, so it counts as 0.
    const float height = std::min(-pose.Foot.y / 60, 1.0f) * (_fell == Never ? 1.0f : 0.0f);
    // A fallen figure casts a wider shadow, growing from 31 to 43, which stays in the middle of
    // the square.
    const float width = _fell == Never ? 31 - 12 * height : 31 + 12 * Part(_fell, FallSeconds);
    painter.Ellipse(Standing + Vector2(pose.Foot.x * (_fell == Never ? 1.0f : 0.0f), 1), {width, 5});
    painter.Fill(Color{0.08f, 0.05f, 0.2f, 0.28f - 0.12f * height});
}

void ChessFigureArtboard::DrawWorries(VectorPainter& painter) const {
    if (_threatened != Never) {
        painter.Begin({127, 82}).Curve({133, 91}, {133, 97}, {127, 97}).Curve({121, 97}, {121, 91}, {127, 82}).Close();
        painter.Draw(Sweat, Color::White, 1.6f);
    }
    // The stars wait until the fall is over.
    if (_fell == Never || Part(_fell, FallSeconds) < 1) return;
    for (const auto& [place, size] : {std::pair(Vector2(62, 76), 7.0f), {Vector2(80, 66), 9.0f}, {Vector2(99, 74), 7.0f}}) {
        painter.Star(place, size);
        painter.Draw(CrownGold, Color{0.29f, 0.25f, 0.5f, 1}, 1.8f);
    }
}

void ChessFigureArtboard::DrawSparkles(VectorPainter& painter) const {
    // Starts at the twist, so the sparkles burst out as the new piece appears.
    const float flight = Between(Twist, 1, Part(_jumped, JumpSeconds));
    if (flight <= 0 || flight >= 1) return;
    constexpr int Count = 8;
    // Slows down on its way from 30 to 82, while the stars shrink to nothing.
    const float reach = 30 + 52 * (1 - (1 - flight) * (1 - flight));
    for (int i = 0; i < Count; ++i) {
        const float turn = (float(i) + 0.5f) / Count;
        painter.Star({100 + reach * Wave(turn), 84 - reach * Wave(turn + 0.25f)}, (i % 2 ? 6.0f : 9.0f) * (1 - flight), 4, 0.4f);
        painter.Fill(i % 2 ? Color::White : CrownGold);
    }
}

void ChessFigureArtboard::Draw(VectorPainter& painter) {
    const Pose pose = PoseNow();
    DrawAlarm(painter);
    DrawShadow(painter, pose);
    {
        // Restores the painter at the end of the block, since the worries and sparkles are placed
        // in the artboard's own coordinates.
        const auto placed = painter.Keep();
        // The order matters: moving to the foot first makes the figure turn and stretch about its
        // foot, not about the artboard's corner.
        painter.Move(Standing + pose.Foot).Turn(pose.Turn).Scale(pose.Stretch * FigureSize);
        Figure().Draw(painter);
    }
    DrawWorries(painter);
    DrawSparkles(painter);
}
