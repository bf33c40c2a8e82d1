/*
 * Gives the base reaction a sound and an end point: the base sets where the hearts start, and this
 * sets where they land.
 */
#include "Reactions/Widgets/FriendshipReactionVectaUI.h"

#include "Scene/SceneObject.h"
#include "UI/Hud/IWorldLevelProgressAnchor.h"

void FriendshipReactionVectaUI::Construct(ConstructBase<ReactionVectaUI>, ISfxManager& sfx,
                                          const IWorldLevelProgressAnchor& levelBar) {
    _sfx = &sfx;
    _levelBar = &levelBar;
}

void FriendshipReactionVectaUI::PlayNow() {
    ReactionVectaUI::PlayNow();
    _sfx->Play(_heartsSfx);
}

void FriendshipReactionVectaUI::SetStartScreenPosition(Vector2 characterPosition) {
    // The base goes first because it resizes the artboard, and ToArtboard scales by that size.
    ReactionVectaUI::SetStartScreenPosition(characterPosition);
    const auto target = TryGetTarget().and_then([this](Vector2 point) { return ToArtboard(point); });
    // With no target or no loaded artboard, the end numbers keep their earlier values.
    if (!target) return;
    SetNumber(EndXName, target->x + _reactionDestination.x);
    SetNumber(EndYName, target->y + _reactionDestination.y);
}

std::optional<Vector2> FriendshipReactionVectaUI::TryGetTarget() const {
    if (const auto onBar = _levelBar->TryGetEndScreenPosition()) return onBar;
    if (!_targetAnchor) return {};
    return Vector2(_targetAnchor->GetTransform().Position());
}
