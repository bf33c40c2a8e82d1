#include "MiniGame/AbstractMiniGame.h"

Task<> AbstractMiniGame::Run() {
    const CancelSource token({_sessionManager.Begin(Settings()), Ended()});
    try {
        co_await SetUp(token);
        const auto result = co_await Play(token);
        Ended().ThrowIfCancelled();  // nobody is left to see it
        _sessionManager.Complete(result);
    } catch (const Cancelled&) { _sessionManager.NotifyCancelled(); } catch (...) {
        // As if the learner had quit: much of the world waits for the session to end.
        _sessionManager.Cancel();
        _sessionManager.NotifyCancelled();
        throw;
    }
}
