// Base of every motion on the board. It is played again and again, one run at a time; a new run cancels the one before.
#pragma once
#include "Animation/AnimationClip.h"
#include "Animation/IBoardAnimation.h"
#include "Assets/Asset.h"
#include "Messaging/Event.h"
#include "Records/Members.h"
#include "Scene/Component.h"
#include "Scene/SceneObject.h"

#include <optional>

class BoardAnimationClipPlayer;

class AbstractBoardAnimation : public Component {
public:
    bool IsRunning() const { return _isRunning; }
    // Ambient motions loop or fade in the background; the board needn't be drawn at the full rate for them.
    virtual bool IsAmbient() const { return false; }

    // The item stays where it is.
    void Cancel();
    // The item is at once as the motion would have left it.
    void Complete();

    // For handles.
    bool IsRunningVersion(int version) const { return _isRunning && version == _version; }
    Subscription AddCompletionCallback(int version, const Living& owner, std::function<void()> callback);
    Task<AnimationRunResult> GetAwaitTask(int version);

protected:
    virtual void OnCancel() = 0;
    virtual void OnComplete() = 0;
    virtual void RegisterRun() = 0;
    virtual void UnregisterRun() = 0;
    // The object that clips move.
    virtual SceneObject* ClipAnimator() const { return nullptr; }

    BoardAnimationHandle Begin();
    void Finish(AnimationRunResult result = AnimationRunResult::Completed);

    void PlayClip(const Asset<AnimationClip>& clip, const BoardAnimationContext& context);
    void StopClip();
    void CompleteClip();

private:
    int _version = 0;
    bool _isRunning = false;
    AnimationRunResult _lastResult = AnimationRunResult::Completed;
    std::optional<Completion<AnimationRunResult>> _awaited;
    std::shared_ptr<Event<>> _completed;
    Ref<BoardAnimationClipPlayer> _clipPlayer;
};

// The motion of one item.
class AbstractBoardItemAnimation : public AbstractBoardAnimation, public IBoardAnimation {
public:
    bool IsRunning() const final { return AbstractBoardAnimation::IsRunning(); }
    void Cancel() final { AbstractBoardAnimation::Cancel(); }
    void Complete() final { AbstractBoardAnimation::Complete(); }
    const BoardAnimationContext& Context() const { return _context; }

protected:
    AbstractBoardItem& Item() const { return *_item; }
    BoardAnimationHandle Begin(const BoardAnimationContext& context);
    SceneObject* ClipAnimator() const override { return _animator.Lock().get(); }
    void RegisterRun() override;
    void UnregisterRun() override;
    void OnCreated() override;

private:
    Ref<AbstractBoardItem> _item;  // whose motion this is; the one on the same object if none is given
    Ref<SceneObject> _animator;
    BoardAnimationContext _context;

public:
    using Serialised =
        Members<AbstractBoardItemAnimation, &AbstractBoardItemAnimation::_item, &AbstractBoardItemAnimation::_animator>;
};

// The motion of several items together.
class AbstractBoardMultiItemAnimation : public AbstractBoardAnimation {
public:
    const BoardMultiAnimationContext& Context() const { return _context; }

protected:
    BoardAnimationHandle Begin(const BoardMultiAnimationContext& context);
    void RegisterRun() override;
    void UnregisterRun() override;

private:
    BoardMultiAnimationContext _context;
};
