/*
 * Sets up the board's parts, ties input and the promotion picker to their handlers, and looks
 * after deadlines and the drawing rate in each frame. What a press means is stored nowhere:
 * CurrentMode works it out from the shared state and the running motion whenever it is asked.
 * Requests to the host carry an end time, and Update gives up on those that have run out, though
 * not while pieces are moving.
 */
#include "Board/ChessBoardStatic.h"

#include "Board/ChessBoardArrows.h"
#include "Board/ChessInputRecognizer.h"
#include "Board/ChessPromotionPicker.h"
#include "Board/ChessSquareOverlays.h"
#include "Display/Display.h"
#include "Items/ChessBoardItemFactory.h"
#include "Items/ChessPiece.h"
#include "Runtime/Engine.h"
#include "Theme/KivoTheme.h"
#include "Vecta/ChessPieceVectaController.h"

#include <algorithm>

namespace {

constexpr int IdleRenderInterval = 8;

// The one that the scene names, the one on the board's own object, or a new one.
template <class T>
T& Provide(Ref<T>& reference, SceneObject& object) {
    // The result is written back into the reference, so the other methods can use these parts
    // without a check.
    if (!reference) reference = object.Find<T>();
    if (!reference) reference = object.Add<T>();
    return *reference;
}

}  // namespace

void ChessBoardStatic::OnCreated() {
    _clocks = &GetEngine().Get<Clocks>();
    _display = &GetEngine().Get<Display>();
    auto& overlays = Provide(_overlays, Object());
    auto& indicators = Provide(_indicators, Object());
    auto& arrows = Provide(_arrows, Object());
    auto& input = Provide(_input, Object());
    if (const auto factory = _itemFactory.Lock()) {
        factory->Initialize(_animationRegistry);
        _pieces.Initialize(*factory);
        _points.Initialize(*factory);
        overlays.Initialize(*factory);
        arrows.Initialize(*factory, _coordinates);
        indicators.Initialize(*factory, overlays);
    }
    input.Pressed.Subscribe(*this, [this](const Vector3& world) { OnPressed(world); });
    input.DragBegan.Subscribe(*this, [this](const Vector3&) { StartDrag(); });
    input.Dragged.Subscribe(*this, [this](const Vector3& world) { MoveDrag(world); });
    input.Released.Subscribe(*this, [this](const Vector3& world) { OnReleased(world); });
    input.Cancelled.Subscribe(*this, [this] { OnCancelled(); });
    if (const auto picker = _promotionPicker.Lock())
        picker->PieceChosen.Subscribe(*this, [this](const std::string& pieceType) { OnPromotionPieceChosen(pieceType); });
}

void ChessBoardStatic::OnEnabled() {
    KivoTheme::Changed().Subscribe(WhileActive(), [this](KivoThemeMode) { _hasNews = true; });
}

// An early message may have brought pieces already.
void ChessBoardStatic::OnStarted() {
    if (_pieces.All().empty() && !_state.Live) SetBoard(StartingFen);
}

// Whoever comes next wants every frame.
void ChessBoardStatic::OnDisabled() { _display->RenderInterval = 1; }

// The order is a ranking. While a pawn glides to the last rank there is both a motion and a
// promotion, and the promotion wins. Playing is returned only with a game and a user color, which
// the press handlers read unchecked.
ChessBoardStatic::Mode ChessBoardStatic::CurrentMode() const {
    if (_state.Browsed) return Mode::Browsing;
    if (_state.Promoting) return Mode::Promoting;
    if (_state.Attempt) return Mode::Asking;
    if (_motion || _promotionJump.IsActive()) return Mode::Watching;
    const bool isLearnersMove = _state.Game && _state.Game->UserColor && _state.Game->UserColor == _state.Game->CurrentPlayer;
    return isLearnersMove && _state.KingState != ChessKingState::Checkmate ? Mode::Playing : Mode::Waiting;
}

void ChessBoardStatic::Update() {
    const double now = _clocks->Game();
    if (!_motion && _state.Attempt && now >= _state.Attempt->EndTime) EndAttempt();
    if (!_motion && _state.Promoting && now >= _state.Promoting->EndTime) {
        // The pawn went ahead of the host, so once the promotion is given up the board has to
        // catch up with what the host last said.
        EndPromotion();
        CatchUp();
    }
    // Comes after the deadlines, so that a waiting finger can take its piece in the very frame in
    // which the board becomes free.
    TakeEarlyPress();
    UpdateRenderRate();
}

void ChessBoardStatic::UpdateRenderRate() {
    // News is used up by being read: one frame is drawn at the full rate, then the other
    // conditions decide again.
    const bool isBusy =
        !_variableRenderRate || std::exchange(_hasNews, false) || _animationRegistry.HasActiveMotion() || _input->IsPointerDown();
    const auto moves = [](const ChessPiece* piece) { return piece->VectaController() && piece->VectaController()->IsMoving(); };
    const bool isAwake = _state.Selected || _animationRegistry.HasAmbientMotion() || std::ranges::any_of(_pieces.All(), moves);
    _display->RenderInterval = isBusy ? 1 : isAwake ? 2 : IdleRenderInterval;
}

void ChessBoardStatic::SetBoard(const std::string& fen) {
    // Comes first because it still touches the selected piece, which belongs to the old position.
    PutDown();
    _motion.reset();
    _pieces.Build(fen);
}

void ChessBoardStatic::ResetBoard() {
    EndPromotion();
    SetBoard(StartingFen);
    // The state is cleared only now, since EndPromotion needs it to know that the picker is open,
    // and PutDown to find the selected piece.
    _state = {};
    _points.BeginGame(0);
    _arrows->Clear();
    _overlays->Clear();
    _hasNews = true;
}
