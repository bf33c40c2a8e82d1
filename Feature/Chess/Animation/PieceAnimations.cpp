/*
 * Plays the motions of pieces through tweens, clips, the piece's widget or an animator. A Play
 * opens a run with Begin, stores what the ending will need, starts the motion and returns the
 * run's handle. Where a coroutine carries on, it gets the run by value and checks that it is still
 * active after waiting, so an old wait can't disturb a newer run. Castling has no motion of its
 * own: it starts a move on each of two pieces and takes its result from theirs.
 */
#include "Animation/PieceAnimations.h"

#include "Animation/Animator.h"
#include "Animation/BoardAnimationScope.h"
#include "Board/ChessBoardSorting.h"
#include "Items/ChessPiece.h"
#include "Maths/Numbers.h"
#include "Runtime/Engine.h"
#include "Tweens/Tweens.h"
#include "Vecta/ChessPieceVectaController.h"

namespace {

// Throws std::bad_cast for an item that is not a BoardPiece, whereas WidgetOf answers null for one
// that is not a ChessPiece.
BoardPiece& PieceOf(AbstractBoardItem& item) { return dynamic_cast<BoardPiece&>(item); }

ChessPieceVectaController* WidgetOf(AbstractBoardItem& item) {
    auto* piece = dynamic_cast<ChessPiece*>(&item);
    return piece ? piece->VectaController() : nullptr;
}

// Sets the scale as well as the place, though the glides move only the place, so a size left over
// from an earlier motion is put right on landing.
void Land(AbstractBoardItem& item, const Vector3& place, float scale) {
    item.GetTransform().SetPosition(place);
    item.GetTransform().SetLocalScale({scale, scale, 1});
}

}  // namespace

BoardAnimationHandle PieceTapMoveAnimation::Play(const BoardAnimationContext& context) {
    // Comes before Begin, so that the new run is not among those cancelled.
    Item().TerminateAll(AnimationTerminationMode::Cancel);
    const auto run = Begin(context);
    // Scale and destination are stored before Glide waits, because OnEnd needs them even if the
    // run is completed before its tween has started.
    _baseScale = PieceOf(Item()).BaseScale();
    _destination = ChessBoardGrid::SquareToWorld(context.Square);
    Item().SetSortingOrder(ChessBoardSorting::SelectedPieceSortingOrder);
    // A negative row or column means that there is no starting square; the piece then glides from
    // wherever it is now.
    const bool startsOnSquare = context.From.Row >= 0 && context.From.Col >= 0;
    Glide(run, startsOnSquare ? ChessBoardGrid::SquareToWorld(context.From) : Item().GetTransform().Position()).Forget();
    return run;
}

// Waits a frame, in which the run may still be completed or replaced.
Task<> PieceTapMoveAnimation::Glide(BoardAnimationHandle run, Vector3 start) {
    co_await NextFrame(Ended(), Phase::BeforeLateUpdate);
    // Without this check the tween would drag a piece that has already landed, or work against the
    // run that replaced this one.
    if (!run.IsActive()) co_return;
    Start(start, _destination, _glideDuration, [this](const Vector3& at) { Item().GetTransform().SetPosition(at); }, _glideEase);
}

void PieceTapMoveAnimation::OnEnd() {
    Land(Item(), _destination, _baseScale);
    Item().SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);
}

// Chains up to three steps in one sequence: the glide towards the refused square, the widget's
// shake, and the glide home to context.Square. Without a valid From the first step is left out and
// the piece returns from where it is.
BoardAnimationHandle PieceShakeBackAnimation::Play(const BoardAnimationContext& context) {
    Item().TerminateAll(AnimationTerminationMode::Cancel);
    const auto run = Begin(context);
    _originPosition = ChessBoardGrid::SquareToWorld(context.Square);
    _baseScale = PieceOf(Item()).BaseScale();
    Item().SetSortingOrder(ChessBoardSorting::RestingPieceSortingOrder);

    auto& tweens = GetEngine().Get<Tweens>();
    const auto sequence = tweens.NewSequence(*this);
    // The lambda may capture locals by reference because it is called only within Play. The setter
    // inside it outlives Play and so captures just this.
    const auto glide = [&](const Vector3& from, const Vector3& to, float seconds, Ease ease) {
        sequence.Append(
            tweens.Play(*this, from, to, seconds, [this](const Vector3& at) { Item().GetTransform().SetPosition(at); }, ease));
    };
    Vector3 turn = Item().GetTransform().Position();
    if (context.From.Row >= 0 && context.From.Col >= 0) {
        const Vector3 start = turn;
        // A distance of 0.5 on the way from (0, 0) to (2, 0) would turn round at (1, 0).
        turn = Mix(start, ChessBoardGrid::SquareToWorld(context.From), Clamp01(_refuseGlideDistance));
        glide(start, turn, _refuseGlide, _refuseEase);
    }
    // The widget is looked up when the sequence gets here, not when it is built. The glide home
    // follows without waiting for the shake to end.
    sequence.AppendCallback([this] {
        if (auto* widget = WidgetOf(Item())) widget->PlayWrongMove();
    });
    glide(turn, _originPosition, _returnGlide, _returnEase);
    Start(sequence);
    return run;
}

void PieceShakeBackAnimation::OnEnd() { Land(Item(), _originPosition, _baseScale); }

BoardAnimationHandle PieceSelectAnimation::Play(const BoardAnimationContext& context, bool selected) {
    const auto run = Begin(context);
    PlayClip(selected ? _selectClip : _deselectClip, context);
    // The order changes at once, while the clip is still to play.
    if (const auto item = context.Item.Lock())
        item->SetSortingOrder(selected ? ChessBoardSorting::SelectedPieceSortingOrder
                                       : ChessBoardSorting::RestingPieceSortingOrder);
    return run;
}

BoardAnimationHandle PiecePromotionAnimation::Play(const BoardAnimationContext& context) {
    const auto run = Begin(context);
    Item().SetSortingOrder(ChessBoardSorting::SelectedPieceSortingOrder);
    if (auto* widget = WidgetOf(Item())) widget->PlayPromotion();
    // This tween moves nothing; it is the clock that ends the run after _duration, while the
    // widget does the drawing.
    _motion = GetEngine().Get<Tweens>().Play(*this, 0.0f, 1.0f, _duration, [](float) {}).OnComplete([this] {
        End();
        Finish();
    });
    return run;
}

// Shared by the clock, OnCancel and OnComplete, so the widget is told to leave its promotion
// however the run ends.
void PiecePromotionAnimation::End() {
    _motion.Cancel();
    if (auto* widget = WidgetOf(Item())) widget->EndPromotion();
}

BoardAnimationHandle KingStateAnimation::Play(const BoardAnimationContext& context, ChessKingState state) {
    const auto run = Begin(context);
    _target = state;
    // The enum's number goes straight to the animator, so its values must agree with the
    // conditions set up there.
    if (const auto animator = _stateAnimator.Lock()) animator->SetInteger(_stateParameter, static_cast<int>(state));
    if (state == ChessKingState::None) FinishAtRest(run).Forget();
    return run;
}

Task<> KingStateAnimation::FinishAtRest(BoardAnimationHandle run) {
    // Waits for one late update before the first look, which gives the animator time to act on the
    // new parameter. A state that is still blending doesn't count as rest; a missing animator ends
    // the wait.
    do co_await AtPhase(Phase::AfterLateUpdate, Ended());
    while (run.IsActive() && [&] {
        const auto animator = _stateAnimator.Lock();
        return animator && (animator->IsInTransition() || animator->CurrentState() != _restState);
    }());
    if (run.IsActive()) Finish();
}

const std::string& KingStateAnimation::StateName() const {
    return _target == ChessKingState::Checkmate ? _checkmateState : _target == ChessKingState::Check ? _checkState : _restState;
}

// Jumps straight to the target's state instead of waiting for the transition.
void KingStateAnimation::OnComplete() {
    if (const auto animator = _stateAnimator.Lock()) animator->Play(StateName());
}

// OnCancel does nothing here, so the animator has to be reset by hand. Both calls matter: the
// state alone could be driven back by the old parameter, and the parameter alone would leave the
// transition to play out.
void KingStateAnimation::ResetToNone() {
    Cancel();
    _target = ChessKingState::None;
    const auto animator = _stateAnimator.Lock();
    if (!animator) return;
    animator->SetInteger(_stateParameter, 0);
    animator->Play(_restState);
}

BoardAnimationHandle BoardCastlingAnimation::Play(const BoardMultiAnimationContext& context, bool kingWasDragged) {
    const auto run = Begin(context);
    // Emptied first, so that cancelling or completing can't reach the parts of an earlier
    // castling.
    _kingHandle = _rookHandle = {};
    const auto &king = context.Participants[0], &rook = context.Participants[1];
    {
        const BoardAnimationScope parts(*this);
        BoardPiece& kingPiece = PieceOf(*king.Item);
        _kingHandle = kingWasDragged ? kingPiece.AnimateDragMove(king.Square) : kingPiece.AnimateTapMove(king.From, king.Square);
        _rookHandle = PieceOf(*rook.Item).AnimateTapMove(rook.From, rook.Square);
    }
    Watch(run).Forget();
    return run;
}

// Castling succeeds only if both moves complete. If the king's is cancelled and the rook's
// completes, the whole run still reports Cancelled. The king is awaited first, so a rook that is
// cancelled early is noticed only once the king is done.
Task<> BoardCastlingAnimation::Watch(BoardAnimationHandle run) {
    const auto king = co_await _kingHandle;
    const auto rook = co_await _rookHandle;
    // The run was ended or replaced meanwhile, and the handles may already belong to another.
    if (!run.IsActive()) co_return;
    if (king == AnimationRunResult::Completed && rook == AnimationRunResult::Completed) co_return Finish();
    OnCancel();
    Finish(AnimationRunResult::Cancelled);
}

void BoardCastlingAnimation::OnCancel() {
    _kingHandle.Cancel();
    _rookHandle.Cancel();
}

void BoardCastlingAnimation::OnComplete() {
    _kingHandle.Complete();
    _rookHandle.Complete();
}
