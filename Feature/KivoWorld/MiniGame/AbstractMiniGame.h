#pragma once
#include "Injection/EntryPoints.h"
#include "MiniGame/IMiniGameSessionManager.h"
#include "Tasks/Task.h"

// A short game in a scene of its own. It plays one session, as soon as its scope starts.
class AbstractMiniGame : public Living, public IStartable {
public:
    explicit AbstractMiniGame(IMiniGameSessionManager& sessionManager) : _sessionManager(sessionManager) {}

    void Start() override { Run().Forget(); }

protected:
    virtual MiniGameSettings Settings() const = 0;
    virtual Task<> SetUp(CancelToken) { co_return; }
    // The token is cancelled when the time is up or the learner quits.
    virtual Task<MiniGameResult> Play(CancelToken token) = 0;

private:
    Task<> Run();

    IMiniGameSessionManager& _sessionManager;
};
