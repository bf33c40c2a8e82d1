/*
 * Opens a scope by putting its animation into the one static pointer that TryGetAnimationParent
 * reads.
 */
#include "Animation/BoardAnimationScope.h"

#include "Activity/ChessLog.h"

BoardAnimationScope::BoardAnimationScope(const AbstractBoardAnimation& parent) {
    if (_parent)
        ChessLog.Error(
            "BoardAnimationScope already has a parent - nesting is not supported. Disposing the inner scope leaves the outer one "
            "unprotected for the rest of its body.");
    _parent = &parent;
}
