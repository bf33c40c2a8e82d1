// While an animation of several items starts the motions of its parts, these must not cancel the whole.
#pragma once

class AbstractBoardAnimation;

class BoardAnimationScope {
public:
    explicit BoardAnimationScope(const AbstractBoardAnimation& parent);
    BoardAnimationScope(const BoardAnimationScope&) = delete;
    ~BoardAnimationScope() { _parent = nullptr; }

    // None outside of any scope.
    static const AbstractBoardAnimation* TryGetAnimationParent() { return _parent; }

private:
    inline static const AbstractBoardAnimation* _parent = nullptr;
};
