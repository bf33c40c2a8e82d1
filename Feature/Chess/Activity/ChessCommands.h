// What the board tells the host: {"type":"ChessActivityMessage.MoveAttempted","payload":{"fromSquare":"e2","toSquare":"e4"}}
#pragma once
#include "Records/Json.h"

#include <string>

// These strings travel to the host as they stand, so changing one changes the protocol and not
// just a name in the code.
struct ChessActivityCommandType {
    static constexpr auto BoardTapped = "ChessActivityMessage.BoardTapped";
    static constexpr auto PieceSelected = "ChessActivityMessage.PieceSelected";
    static constexpr auto SelectionCleared = "ChessActivityMessage.SelectionCleared";
    static constexpr auto LegalMoveHovered = "ChessActivityMessage.LegalMoveHovered";
    static constexpr auto KingBoomed = "ChessActivityMessage.KingBoomed";
    static constexpr auto MoveAttempted = "ChessActivityMessage.MoveAttempted";
    static constexpr auto PromotionChosen = "ChessActivityMessage.PromotionChosen";
};

struct ChessActivityCommand {
    // One of the strings above.
    std::string Type;
    // Stays null for a command that has nothing to add to its type.
    Json Payload = nullptr;
};

// Squares go by name, "e2".
struct ChessPieceSelectedPayload {
    std::string Square;
};
struct ChessSelectionClearedPayload {
    std::string DroppedOnSquare;
};
struct ChessLegalMoveHoveredPayload {
    std::string Square;
};
struct ChessMoveAttemptedPayload {
    // Both ends are names and not rows and columns: row 1, column 4 is written "e2", and row 3,
    // column 4 is "e4".
    std::string FromSquare;
    std::string ToSquare;
};
struct ChessPromotionChosenPayload {
    std::string PieceType;
    std::string ToSquare;
};
