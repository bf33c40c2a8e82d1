// What a motion on the board is about.
#pragma once
#include "Board/ChessBoardGrid.h"
#include "Tasks/Living.h"

#include <vector>

class AbstractBoardItem;
class ChessBoardItemFactory;

enum class AnimationRunResult { Completed, Cancelled };
enum class AnimationTerminationMode { Cancel, Complete };

struct BoardAnimationContext {
    BoardAnimationContext() = default;
    BoardAnimationContext(AbstractBoardItem& item, BoardSquare square, BoardSquare from = NoSquare);

    Ref<AbstractBoardItem> Item;  // a decoration played for a piece carries the piece
    Ref<ChessBoardItemFactory> Factory;
    BoardSquare Square;
    BoardSquare From;  // none for a motion that begins where the item is
};

struct BoardAnimationParticipant {
    Ref<AbstractBoardItem> Item;
    BoardSquare Square;
    BoardSquare From;
};
struct BoardMultiAnimationContext {
    BoardMultiAnimationContext() = default;
    BoardMultiAnimationContext(std::initializer_list<BoardAnimationParticipant> participants);

    std::vector<BoardAnimationParticipant> Participants;
    Ref<ChessBoardItemFactory> Factory;  // that of the first participant
};
