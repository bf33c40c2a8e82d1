// Plays a clip that was drawn for the item.
#pragma once
#include "Animation/AbstractBoardAnimation.h"

class BoardItemClipAnimation : public AbstractBoardItemAnimation {
public:
    BoardAnimationHandle Play(const BoardAnimationContext& context) override {
        // Begin must come first: it cancels a run still going, and that stops the clip player.
        // After PlayClip, it would stop the new clip.
        const auto handle = Begin(context);
        PlayClip(_clip, context);
        return handle;
    }

protected:
    void OnCancel() override { StopClip(); }
    // Jumps to the clip's last state instead of freezing it midway.
    void OnComplete() override { CompleteClip(); }

private:
    Asset<AnimationClip> _clip;

public:
    using Serialised = Extends<BoardItemClipAnimation, AbstractBoardItemAnimation, &BoardItemClipAnimation::_clip>;
};
