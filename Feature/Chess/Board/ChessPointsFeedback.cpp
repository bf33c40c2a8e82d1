/*
 * Compares the counts in the host's messages with those remembered from the message before, and
 * plays a decoration where they differ. Celebrate follows a single trigger count for the moved
 * piece, while PlayPointIndicators keeps gains and losses for each square and stays silent until
 * more moves than the baseline were played. Both store the new counts before deciding whether to
 * show anything, so what was passed over once isn't shown later.
 */
#include "Board/ChessPointsFeedback.h"

#include "Activity/ChessWire.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"

#include <algorithm>

namespace {

int CountOf(const ChessVectaViewModelProperties& indicator, std::string_view trigger) {
    return static_cast<int>(
        std::ranges::count_if(indicator.TriggerProperties, [&](const auto& name) { return ChessWire::Matches(name, trigger); }));
}

// One entry for each square of the display.
const std::vector<ChessVectaViewModelProperties>* IndicatorsIn(const ChessVectaUiStateMessage& message) {
    if (!message.VectaAssetData || !message.VectaAssetData->ViewModelProperties) return nullptr;
    const auto& lists = message.VectaAssetData->ViewModelProperties->ListProperties;
    const auto found = lists.find(std::string(ChessWire::PointIndicatorsList));
    return found == lists.end() || !found->second ? nullptr : &*found->second;
}

}  // namespace

void ChessPointsFeedback::Initialize(ChessBoardItemFactory& factory) { _factory = factory; }

void ChessPointsFeedback::BeginGame(int playedMoves) {
    // The old trigger count stays; the next Celebrate replaces it without playing anything.
    _adoptNextTrigger = true;
    Reset(playedMoves);
}

void ChessPointsFeedback::Reset(int playedMoves) {
    _counts.fill({});
    _indicatorCount = 0;
    _baselineMoves = playedMoves;
}

void ChessPointsFeedback::Celebrate(const ChessPointsDifference& difference, ChessPiece* piece) {
    const bool isNew = difference.TriggerCount != std::exchange(_triggerCount, difference.TriggerCount);
    // The exchange stands first so that the flag is cleared by the first call, whatever the other
    // conditions say.
    if (std::exchange(_adoptNextTrigger, false) || !isNew || difference.PointsDifference <= 0 || !piece) return;
    _factory->Decorations().Play(DecorationType::Celebration, {*piece, piece->Square()});
}

void ChessPointsFeedback::PlayPointIndicators(const ChessVectaUiStateMessage& message, int playedMoves) {
    const auto* indicators = IndicatorsIn(message);
    if (!indicators) return;
    const int length = static_cast<int>(indicators->size());
    // A shorter list means that the host has started over. The reset makes playedMoves the
    // baseline, so this message only fills the counts.
    if (length < _indicatorCount) Reset(playedMoves);
    _indicatorCount = length;
    for (int i = 0; i < std::min(length, ChessBoardGrid::SquareCount); ++i) {
        const auto& indicator = (*indicators)[i];
        const Counts now{CountOf(indicator, ChessWire::CorrectPointTrigger),
                         CountOf(indicator, ChessWire::IncorrectPointTrigger)};
        const Counts before = std::exchange(_counts[i], now);
        const bool gained = now.Gains > before.Gains, lost = now.Losses > before.Losses;
        // With a baseline of 10, a gain reported at move 10 is merely stored; a further one at
        // move 11 plays.
        if (playedMoves <= _baselineMoves || (!gained && !lost)) continue;

        const auto text = indicator.StringProperties.find(std::string(ChessWire::PointsTextProperty));
        const std::string points = text == indicator.StringProperties.end() ? "" : text->second;
        // If both counts rose, the text decides: "-3" shows a loss, "3" a gain. A rise in losses
        // alone is a loss whatever the text says.
        const bool isLoss = lost && (!gained || points.starts_with('-'));
        const auto type = isLoss ? DecorationType::OpponentCaptures : DecorationType::Celebration;
        if (const auto factory = _factory.Lock())
            factory->Decorations().PlayCaptureFeedback(type, ChessBoardGrid::IndexToDisplay(i), points);
    }
}
