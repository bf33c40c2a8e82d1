// Points that the learner sees on the board, and how often the board is drawn.
#include "Board/ChessBoardStatic.h"

#include "Board/ChessInputRecognizer.h"
#include "Display/Display.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"
#include "Vecta/ChessPieceVectaController.h"

#include <algorithm>

namespace {

constexpr int IdleRenderInterval = 8;

// A trigger that has fired twice stands in the list twice, so the number of matching names is a
// running total for the caller to compare with the last one it saw.
int CountOf(const ChessVectaViewModelProperties& indicator, std::string_view trigger) {
    return static_cast<int>(
        std::ranges::count_if(indicator.TriggerProperties, [&](const auto& name) { return ChessWire::Matches(name, trigger); }));
}

}  // namespace

void ChessBoardStatic::PlayPointsFeedback(const ChessVectaUiStateMessage& message) {
    const auto& [difference, count] = message.PointsDifference;
    // The new count is stored before anything can return, so a message that plays nothing still
    // counts as seen. With 3 stored, another 3 is a repeat and a 4 is new.
    const bool isNew = count != std::exchange(_pointsTriggerCount, count);
    // The flag is tested first so that it is cleared by whichever message comes next, even one
    // with an old count; that message only sets the count to go on from. Losses and zero play
    // nothing here.
    if (std::exchange(_adoptNextPointsTrigger, false) || !isNew || difference <= 0 || !message.PreviousMoveCoordinates) return;
    const BoardSquare square = ToDisplay(message.PreviousMoveCoordinates->To);
    if (ChessPiece* piece = PieceAt(square)) _itemFactory->Decorations().Play(DecorationType::Celebration, {*piece, square});
}

// The host keeps a list with one entry for each square, whose triggers only ever grow; what is new is shown.
void ChessBoardStatic::PlayPointIndicators(const ChessVectaUiStateMessage& message) {
    if (!message.VectaAssetData || !message.VectaAssetData->ViewModelProperties) return;
    const auto& lists = message.VectaAssetData->ViewModelProperties->ListProperties;
    const auto found = lists.find(std::string(ChessWire::PointIndicatorsList));
    if (found == lists.end() || !found->second) return;

    const auto& indicators = *found->second;
    const int length = static_cast<int>(indicators.size());
    // A list shorter than the last one can't have grown from it, so the totals start again from
    // zero. The reset also takes the present move count as baseline, which keeps triggers already
    // in the new list silent.
    if (length < _pointIndicatorCount) ResetPointIndicators();
    _pointIndicatorCount = length;
    for (int i = 0; i < std::min(length, ChessBoardGrid::SquareCount); ++i) {
        const int correct = CountOf(indicators[i], ChessWire::CorrectPointTrigger),
                  incorrect = CountOf(indicators[i], ChessWire::IncorrectPointTrigger);
        // Both totals are stored before the skip below, so what arrives before the first move
        // after a reset is taken in without being shown, and isn't played later as if it were new.
        const bool gained = correct > std::exchange(_gainCountsBySquare[i], correct);
        const bool lost = incorrect > std::exchange(_lossCountsBySquare[i], incorrect);
        if (_playedMoveCount <= _pointIndicatorBaselineMoveCount || (!gained && !lost)) continue;

        const auto& texts = indicators[i].StringProperties;
        const auto text = texts.find(std::string(ChessWire::PointsTextProperty));
        const std::string points = text == texts.end() ? "" : text->second;
        // If both totals grew at once, the sign of the text decides: "-3" is a loss, "3" or no
        // text a gain. If only one grew, the text has no say.
        const bool isLoss = lost && (!gained || points.starts_with('-'));
        const auto type = isLoss ? DecorationType::OpponentCaptures : DecorationType::Celebration;
        if (const auto factory = _itemFactory.Lock())
            factory->Decorations().PlayCaptureFeedback(type, ChessBoardGrid::IndexToDisplay(i), points);
    }
}

void ChessBoardStatic::ResetPointIndicators() {
    _gainCountsBySquare.fill(0);
    _lossCountsBySquare.fill(0);
    _pointIndicatorCount = 0;
    _pointIndicatorBaselineMoveCount = _playedMoveCount;
}

void ChessBoardStatic::UpdateRenderRate() const {
    const auto input = _input.Lock();
    const bool isBusy = !_variableRenderRate || _animationRegistry.HasActiveMotion() || _state == InteractionState::Dragging ||
                        (input && input->IsPointerDown());
    const auto moves = [](const ChessPiece* piece) { return piece->VectaController() && piece->VectaController()->IsMoving(); };
    const bool isAwake =
        _state != InteractionState::Idle || _animationRegistry.HasAmbientMotion() || std::ranges::any_of(_active, moves);
    // Anything in motion or under a finger gets 1, a board that is merely awake 2, and a still one
    // 8. Busy is tested first, since a dragged piece also counts as awake.
    Display::RenderInterval = isBusy ? 1 : isAwake ? 2 : IdleRenderInterval;
}
