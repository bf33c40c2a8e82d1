// Plays the board's clips, which may spawn decorations on the square that they play for.
#pragma once
#include "Animation/BoardAnimationContext.h"
#include "Animation/ClipPlayer.h"

enum class DecorationType;

class BoardAnimationClipPlayer final : public Component {
public:
    static BoardAnimationClipPlayer& GetOrAdd(SceneObject& animator);

    void Play(std::shared_ptr<const AnimationClip> clip, const BoardAnimationContext& context, std::function<void()> onComplete);
    void Stop() { _player->Stop(); }
    void JumpToEnd() { _player->JumpToEnd(); }
    void PlayDecoration(DecorationType type);

protected:
    void OnCreated() override;
    // Clips call PlayDecoration with the name of a decoration.
    void OnSceneMessage(std::string_view method, const std::string& text) override;

private:
    Ref<ClipPlayer> _player;
    BoardAnimationContext _currentContext;
};
