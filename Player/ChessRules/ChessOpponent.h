// Picks the host's replies: sees a few moves ahead and answers at once.
#pragma once
#include "ChessRules/ChessPosition.h"

class ChessOpponent {
public:
    // Nothing when the game is over.
    static std::optional<ChessPosition::Move> Choose(const ChessPosition& position);
};
