#pragma once
#include <cstdint>
#include <functional>

enum class AnimLoopType : std::int32_t { Restart, Yoyo, Incremental };
enum class AnimUpdateType : std::int32_t { Normal, Late, Fixed, Manual };

// A motion under way, whichever library plays it. Times are seconds; what returns the tween returns the same object.
struct ITween {
    using Callback = std::function<void()>;

    virtual ~ITween() = default;
    virtual ITween& SetLoops(int loops, AnimLoopType loopType) = 0;  // −1 is endless
    virtual ITween& SetDelay(float delay) = 0;
    virtual ITween& OnComplete(Callback callback) = 0;
    virtual ITween& OnStart(Callback callback) = 0;
    virtual void Kill(bool complete = false) = 0;
    virtual void Complete(bool withCallbacks) = 0;
    virtual void Pause() = 0;
    virtual bool IsPlaying() const = 0;
    virtual bool IsComplete() const = 0;
};
