#pragma once
#include "Audio/ISfxManager.h"
#include "Reactions/Widgets/ReactionVectaUI.h"

class IWorldLevelProgressAnchor;

// Hearts that fly from a character to the level bar.
class FriendshipReactionVectaUI final : public ReactionVectaUI {
public:
    static constexpr const char* EndXName = "pos_1_x_num";
    static constexpr const char* EndYName = "pos_1_y_num";

    void Construct(ConstructBase<ReactionVectaUI>, ISfxManager& sfx, const IWorldLevelProgressAnchor& levelBar);
    float HeartsArrivalSeconds() const { return _heartsArrivalSeconds; }
    void SetStartScreenPosition(Vector2 characterPosition) override;

protected:
    void PlayNow() override;

private:
    std::optional<Vector2> TryGetTarget() const;

    float _heartsArrivalSeconds = 1;
    Asset<SfxAsset> _heartsSfx;
    Ref<SceneObject> _targetAnchor;   // on the screen's canvas, for when the bar can't be seen
    Vector2 _reactionDestination{0};  // added to the target, in the artboard's units
    ISfxManager* _sfx = nullptr;
    const IWorldLevelProgressAnchor* _levelBar = nullptr;

public:
    using Serialised = Extends<FriendshipReactionVectaUI, ReactionVectaUI, &FriendshipReactionVectaUI::_heartsArrivalSeconds,
                               &FriendshipReactionVectaUI::_heartsSfx, &FriendshipReactionVectaUI::_targetAnchor,
                               &FriendshipReactionVectaUI::_reactionDestination>;
};
