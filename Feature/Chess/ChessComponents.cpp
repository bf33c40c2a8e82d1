/*
 * Hands the component classes of the chess board to a ComponentTypes registry. AddChessComponents
 * lists them in groups, and the local Add template turns each group into one types.Add call per
 * class. Nothing is created here and no state is kept.
 */
#include "ChessComponents.h"

#include "Activity/ChessActivity.h"
#include "Activity/ChessActivityFilter.h"
#include "Activity/ChessActivityLifecycleScope.h"
#include "Animation/Animator.h"
#include "Animation/DecorationAnimations.h"
#include "Animation/PieceAnimations.h"
#include "Board/BoardArrowView.h"
#include "Board/BoardCameraFraming.h"
#include "Board/ChessBoardArrows.h"
#include "Board/ChessBoardStatic.h"
#include "Board/ChessBoardSurface.h"
#include "Board/ChessInputRecognizer.h"
#include "Board/ChessPawnPromotionPanel.h"
#include "Board/ChessPromotionPicker.h"
#include "Board/ChessSquareOverlays.h"
#include "Board/LookAtCamera.h"
#include "Bridge/EngioBridge.h"
#include "Canvas/Button.h"
#include "Canvas/LayoutGroup.h"
#include "Canvas/TextLabel.h"
#include "Debugging/ChessMessageLogger.h"
#include "Display/MeshRenderer.h"
#include "Display/SpriteRenderer.h"
#include "Items/BoardHighlightDecoration.h"
#include "Items/BoardPools.h"
#include "Items/CaptureFeedbackDecoration.h"
#include "Items/ChessBoardItemFactory.h"
#include "Lifecycle/ActivityIdentifier.h"
#include "Scene/ComponentTypes.h"
#include "UI/SdfSpeechBubble.h"
#include "UI/SpeechBubblePlacement.h"
#include "Vecta/CaptureFeedbackVectaController.h"
#include "Vecta/ChessPieceStateControllers.h"
#include "Vecta/ChessPromotionOptionVectaController.h"

namespace {

// Folds over the comma operator, which runs from left to right: Add<A, B>(types) calls
// types.Add<A>() and then types.Add<B>().
template <class... Components>
void Add(ComponentTypes& types) {
    (types.Add<Components>(), ...);
}

}  // namespace

void AddChessComponents(ComponentTypes& types) {
    Add<ChessActivity, ChessActivityLifecycleScope>(types);
    // BoardArrowView belongs here as the type behind the serialised _view field of
    // BoardArrowDecoration.
    Add<ChessBoardStatic, ChessBoardSurface, ChessInputRecognizer, ChessMoveIndicators, ChessSquareOverlays, ChessBoardArrows,
        BoardArrowView, ChessPromotionPicker, ChessPawnPromotionPanel, BoardCameraFraming, LookAtCamera>(types);
    Add<ChessBoardItemFactory, ChessBoardItemFactoryPieces, ChessBoardItemFactoryDecorations, ChessPiecePool, BoardDecorationPool,
        BoardArrowPool>(types);
    // BoardDecoration is listed itself, next to BoardHighlightDecoration and BoardArrowDecoration,
    // which derive from it. Its own base, AbstractBoardItem, is not listed.
    Add<ChessPiece, BoardDecoration, BoardHighlightDecoration, CaptureFeedbackDecoration, BoardArrowDecoration>(types);
    // Tap move, shake back, select and promotion are the four animation types that BoardPiece
    // refers to in its serialised fields.
    Add<PieceTapMoveAnimation, PieceShakeBackAnimation, PieceSelectAnimation, PiecePromotionAnimation, KingStateAnimation,
        BoardCastlingAnimation>(types);
    Add<BoardItemClipAnimation, DecorationArrowDrawAnimation, DecorationFadeAnimation, DecorationPulseAnimation,
        DecorationSparkleFlightAnimation, DecorationCelebrationAnimation, CaptureFeedbackVectaAnimation>(types);
    Add<ChessPieceVectaController, ChessPromotionOptionVectaController, CaptureFeedbackVectaController,
        KingChessPieceStateController, VectaKingChessPieceStateController>(types);
}
