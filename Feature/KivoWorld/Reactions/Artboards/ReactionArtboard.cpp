/*
 * Starts a reaction's clock when its play trigger fires, and fires the exit trigger once its
 * seconds have passed.
 */
#include "Reactions/Artboards/ReactionArtboard.h"

#include "Reactions/Widgets/ReactionVectaUI.h"

ReactionArtboard::ReactionArtboard(float seconds)
    : VectaArtboard({400, 800}),
      _seconds(seconds),
      _startX(AddViewModel().Add<VectaNumber>(ReactionVectaUI::StartXName, 200.0f)),
      _startY(ViewModelInstance()->Add<VectaNumber>(ReactionVectaUI::StartYName, 400.0f)),
      _highestY(ViewModelInstance()->Add<VectaNumber>(ReactionVectaUI::HighestYName)) {
    ViewModelInstance()->Add(ReactionVectaUI::PlayTrigger).Fired.Subscribe(*this, [this] { Play(); });
    ViewModelInstance()->Add(ReactionVectaUI::ExitTrigger);
}

void ReactionArtboard::Play() {
    Start(_played, _seconds);
    // Only the latest round may report the end: after a replay, the earlier callback finds a
    // higher _round and does nothing.
    After(_seconds, [this, round = ++_round] {
        if (round == _round) ViewModelInstance()->GetTrigger(ReactionVectaUI::ExitTrigger)->Fire();
    });
}

Rect ReactionArtboard::AroundStart(const Rect& area, float emptyAbove) const {
    const Vector2 least(0, std::max(0.0f, _highestY.Get() - emptyAbove));
    // The least corner is applied last, so it wins over the lower edge. An area 200 wide that
    // would begin at x 280 moves to 200, as the board is 400 wide.
    const Vector2 corner = glm::max(glm::min(StartPoint() + area.Min(), Size() - area.Size()), least);
    return Rect::Between(corner, corner + area.Size());
}
