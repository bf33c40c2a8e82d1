// A chess piece with a little life in it. Its view model is the one that ChessPieceArtboard names.
// The square that it stands on is the middle half of the artboard; around it is room for jumps.
#pragma once
#include "Vecta/ChessFigure.h"
#include "Widgets/VectaArtboard.h"

class ChessFigureArtboard final : public VectaArtboard {
public:
    ChessFigureArtboard();

    void Draw(VectorPainter& painter) override;
    Rect DrawnArea() const override;

private:
    struct Pose {
        Vector2 Foot{0, 0};     // from its place at rest
        float Turn = 0;         // degrees
        Vector2 Stretch{1, 1};  // a negative width shows the other side
    };

    void PromoteTo(std::string_view trigger, ChessPieceType type);
    bool HasTurnedInto() const;  // the piece that it is promoted to
    ChessFigure Figure() const;
    Pose PoseNow() const;
    void DrawAlarm(VectorPainter& painter) const;
    void DrawShadow(VectorPainter& painter, const Pose& pose) const;
    void DrawWorries(VectorPainter& painter) const;
    void DrawSparkles(VectorPainter& painter) const;

    VectaBool& _darkMode;
    VectaNumber &_colorMode, &_pieceType, &_kingMode;

    std::optional<ChessPieceType> _promotion;  // until the piece is given its new type
    Moment _jumped = Never, _refused = Never, _threatened = Never, _fell = Never;
};
