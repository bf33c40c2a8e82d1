#include "Board/ChessBoardStatic.h"

#include "Board/ChessBoardArrows.h"
#include "Board/ChessInputRecognizer.h"
#include "Board/ChessPromotionPicker.h"
#include "Board/ChessSquareOverlays.h"
#include "Display/Display.h"
#include "Items/ChessBoardItemFactory.h"
#include "Scene/SceneObject.h"

namespace {

const std::string StartingFen = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1";

// The one that the scene names, the one on the board's own object, or a new one.
template <class T>
T& Provide(Ref<T>& reference, SceneObject& object) {
    if (!reference) reference = object.Find<T>();
    if (!reference) reference = object.Add<T>();
    return *reference;
}

}  // namespace

void ChessBoardStatic::OnCreated() {
    auto& overlays = Provide(_overlays, Object());
    auto& indicators = Provide(_indicators, Object());
    auto& arrows = Provide(_arrows, Object());
    auto& input = Provide(_input, Object());
    if (const auto factory = _itemFactory.Lock()) {
        factory->Initialize(_animationRegistry);
        overlays.Initialize(*factory);
        arrows.Initialize(*factory, _coordinates);
        indicators.Initialize(*factory, overlays);
    }
    input.Pressed.Subscribe(*this, [this](const Vector3& world) { OnPressed(world); });
    input.DragBegan.Subscribe(*this, [this](const Vector3& world) { OnDragBegan(world); });
    input.Dragged.Subscribe(*this, [this](const Vector3& world) { OnDragged(world); });
    input.Released.Subscribe(*this, [this](const Vector3& world) { OnReleased(world); });
    if (const auto picker = _promotionPicker.Lock())
        picker->PieceChosen.Subscribe(*this, [this](const std::string& pieceType) { OnPromotionPieceChosen(pieceType); });
}

void ChessBoardStatic::OnStarted() {
    if (!_currentFen) SetBoard(StartingFen);
}

// Whoever comes next wants every frame.
void ChessBoardStatic::OnDisabled() { Display::RenderInterval = 1; }

void ChessBoardStatic::Update() {
    ResolveArmedRefusal();
    UpdateRenderRate();
}

void ChessBoardStatic::ResetBoard() {
    _pendingGameState.reset();
    _pendingVectaUiState.reset();
    if (_promotionPending) ClosePromotionPicker();
    _checkmated = _isPromoting = _promotionAnimating = false;
    ++_promotionRun;
    _promotionTitle.clear();
    _promotionSquare.reset();
    _visualizedPromotion.reset();

    _hasGame = _browsingHistory = _showsEarlierPosition = false;
    _lastSetupFen.reset();
    _userColor.reset();
    _currentPlayer.reset();
    _liveGameState.reset();
    _playedMoveCount = _pointsTriggerCount = 0;
    _adoptNextPointsTrigger = true;
    _reportedKingState = ChessKingState::None;
    ResetPointIndicators();
    _arrows->Clear();
    _overlays->Clear();
    _legalMoves.reset();
    _illegalMoves.clear();
    SetBoard(StartingFen);
}
