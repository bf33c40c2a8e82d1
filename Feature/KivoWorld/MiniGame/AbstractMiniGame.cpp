#include "MiniGame/AbstractMiniGame.h"

Task<> AbstractMiniGame::Run() {
    const CancelSource token({_sessionManager.Begin(Settings()), Ended()});
    try {
        co_await SetUp(token);
        _sessionManager.Complete(co_await Play(token));
    } catch (const Cancelled&) { _sessionManager.NotifyCancelled(); } catch (...) {
        // As if the learner had quit: much of the world waits for the session to end.
        _sessionManager.Cancel();
        _sessionManager.NotifyCancelled();
        throw;
    }
}
