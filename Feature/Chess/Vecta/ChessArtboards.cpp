/*
 * Registers the piece and capture burst artboards with the player under the names given here.
 */
#include "ChessComponents.h"
#include "Vecta/CaptureBurstArtboard.h"
#include "Vecta/ChessFigureArtboard.h"
#include "Widgets/VectaPlayer.h"

void AddChessArtboards(VectaPlayer& player) {
    player.Add<ChessFigureArtboard>("ChessPiece");
    player.Add<CaptureBurstArtboard>("CaptureBurst");
}
