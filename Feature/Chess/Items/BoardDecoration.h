// What lies on a square besides a piece: dots, rings, overlays, bursts.
#pragma once
#include "Animation/AbstractBoardAnimation.h"
#include "Items/AbstractBoardItem.h"
#include "Maths/Vector.h"

enum class DecorationLifecycle {
    OneShot,  // goes back to its pool when its animation has played
    Held,     // stays until its owner removes it
};

class BoardDecoration : public AbstractBoardItem {
public:
    DecorationLifecycle Lifecycle() const { return _lifecycle; }

    // The animation, if it is of that kind.
    template <class T>
    T* GetAnimation() const {
        return dynamic_cast<T*>(_animation.Lock().get());
    }
    BoardAnimationHandle PlayAnimation(const BoardAnimationContext& context);

    // As authored, whatever the animations of the last use left behind.
    virtual void ResetForSpawn();

protected:
    void OnCreated() override;

private:
    DecorationLifecycle _lifecycle = DecorationLifecycle::OneShot;
    Ref<AbstractBoardItemAnimation> _animation;

    bool _hasThemeColor = false;  // then the sprite's color isn't ours
    Color _authoredColor;
    Vector3 _authoredScale{1};
    Quaternion _authoredRotation = NoRotation;

public:
    using Serialised = Extends<BoardDecoration, AbstractBoardItem, &BoardDecoration::_lifecycle, &BoardDecoration::_animation>;
};
