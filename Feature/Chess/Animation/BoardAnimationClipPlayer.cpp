/*
 * Plays clips through the ClipPlayer on the same object and remembers what the current motion is
 * about. A clip can send a message with a decoration's name, which becomes a DecorationType. The
 * factory from the remembered context then plays it.
 */
#include "Animation/BoardAnimationClipPlayer.h"

#include "Items/ChessBoardItemFactory.h"
#include "Logging/Log.h"
#include "Records/EnumNames.h"

BoardAnimationClipPlayer& BoardAnimationClipPlayer::GetOrAdd(SceneObject& animator) {
    auto* player = animator.Find<BoardAnimationClipPlayer>();
    return player ? *player : animator.Add<BoardAnimationClipPlayer>();
}

void BoardAnimationClipPlayer::OnCreated() {
    auto* player = Object().Find<ClipPlayer>();
    _player = player ? *player : Object().Add<ClipPlayer>();
}

void BoardAnimationClipPlayer::Play(std::shared_ptr<const AnimationClip> clip, const BoardAnimationContext& context,
                                    std::function<void()> onComplete) {
    // Set before the clip starts, so that a decoration called for by the clip finds this motion's
    // square and not the last one's.
    _currentContext = context;
    _player->Play(std::move(clip), std::move(onComplete));
}

void BoardAnimationClipPlayer::OnSceneMessage(std::string_view method, const std::string& text) {
    if (method != "PlayDecoration") return;
    // A name that fits no decoration is ignored.
    if (const auto type = EnumFromName<DecorationType>(text)) PlayDecoration(*type);
}

void BoardAnimationClipPlayer::PlayDecoration(DecorationType type) {
    const auto factory = _currentContext.Factory.Lock();
    if (!factory) return Log::Engine().Error("No context available on BoardAnimationClipPlayer for executing decoration spawn.");
    factory->Decorations().Play(type, _currentContext);
}
