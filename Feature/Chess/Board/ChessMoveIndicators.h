// Shows what the selected piece can do: a ring around it, dots on its targets, and an overlay on what it can take.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Scene/Component.h"

#include <functional>

class BoardDecoration;
class ChessBoardItemFactory;
class ChessPiece;
class ChessSquareOverlays;
enum class DecorationType;

enum class ChessMoveLegality { None, Legal, Illegal };

class ChessMoveIndicators final : public Component {
public:
    using PieceAt = std::function<const ChessPiece*(BoardSquare)>;
    using LegalityOf = std::function<ChessMoveLegality(BoardSquare from, BoardSquare to)>;

    void Initialize(ChessBoardItemFactory& factory, ChessSquareOverlays& overlays);

    // In place of what was shown before.
    void Show(const ChessPiece& piece, const PieceAt& pieceAt, const LegalityOf& legalityOf, bool showMoveTargets);
    void Clear();

private:
    void ReleaseHeld();
    void HoldPulsing(DecorationType type, BoardSquare square, float extraScale = 0);

    std::vector<Ref<BoardDecoration>> _held;
    Ref<ChessBoardItemFactory> _factory;
    Ref<ChessSquareOverlays> _overlays;
};
