// Picks the host's replies: sees a few moves ahead and answers at once.
#pragma once
#include "ChessRules/ChessPosition.h"

class ChessOpponent {
public:
    // Nothing when there is no move. It comes back to an earlier position only if all else is worse than a draw.
    static std::optional<ChessPosition::Move> Choose(const ChessPosition& position,
                                                     const std::vector<ChessPosition>& earlier = {});
};
