/*
 * Passes the calls that build and configure a sequence on to the engine's, and returns the adapter
 * so that they can be chained.
 */
#include "AnimSequencer/TweenLibraryAdapter/TweenLibrarySequence.h"

#include "AnimSequencer/TweenLibraryAdapter/TweenLibraryTweener.h"

ISequence& TweenLibrarySequence::InsertCallback(float atPosition, Callback callback) {
    _tween.InsertCallback(atPosition, std::move(callback));
    return *this;
}

ISequence& TweenLibrarySequence::PrependCallback(Callback callback) {
    _tween.PrependCallback(std::move(callback));
    return *this;
}

ISequence& TweenLibrarySequence::SetAutoKill(bool autoKill) {
    // Keeping a finished tween is the opposite of killing it, hence the negation.
    _tween.Keep(!autoKill);
    return *this;
}

ISequence& TweenLibrarySequence::SetTarget(const Living& target) {
    _tween.SetOwner(target);
    return *this;
}

ISequence& TweenLibrarySequence::SetUpdate(AnimUpdateType updateType, bool isIndependentUpdate) {
    _tween.SetPass(TweenLibraryUpdateTypeConverter::ToTweenLibrary(updateType), isIndependentUpdate);
    return *this;
}

ISequence& TweenLibrarySequence::OnRewind(Callback callback) {
    _tween.OnRewind(std::move(callback));
    return *this;
}

ISequence& TweenLibrarySequence::Insert(float atPosition, ITweener& tweener) {
    // The interface doesn't give access to the engine's tween, so the adapter has to be known. A
    // tweener of another factory makes the cast throw std::bad_cast.
    _tween.Insert(atPosition, dynamic_cast<TweenLibraryTweener&>(tweener).Inner());
    return *this;
}
