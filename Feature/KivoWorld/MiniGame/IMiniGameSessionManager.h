#pragma once
#include "MiniGame/MiniGameSignals.h"
#include "Tasks/CancelToken.h"

// The one mini-game that is being played, from its beginning to its result.
class IMiniGameSessionManager {
public:
    virtual ~IMiniGameSessionManager() = default;
    // The world presents nothing meanwhile.
    virtual bool IsSessionActive() const = 0;
    // A session counts as active until then, also before it has begun and after it has ended.
    virtual void HoldUntil(CancelToken sceneLeft) = 0;
    // The token is cancelled when the session is.
    virtual CancelToken Begin(const MiniGameSettings& settings) = 0;
    virtual void Complete(const MiniGameResult& result) = 0;
    // The learner quits.
    virtual void Cancel() = 0;
    // The game has ended because its token was cancelled.
    virtual void NotifyCancelled() = 0;
};
