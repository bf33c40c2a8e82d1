/*
 * Sends a session's record to the host as a JSON command and reads from the reply whether it was
 * accepted. The wait for the reply is limited, and a timeout or another failure is logged and
 * counts as not accepted. Only an accepted record is consumed from the session progress.
 */
#include "Session/SessionProgressExtensions.h"

#include "Bridge/EngioBridge.h"
#include "Foundation/KivoWorldLog.h"
#include "Records/Record.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"

namespace {

Task<std::string> AwaitHostReplyAsync(Task<std::string> reply, CancelToken token) {
    constexpr double timeoutSeconds = 1;
    CancelSource waiting({token});
    // Ends the timer on every way out, also when the reply comes first.
    const Finally stopTimer([&waiting] { waiting.Cancel(); });
    CancelAfterDelay(waiting, timeoutSeconds, Clock::Real, waiting).Forget();
    const auto text = co_await Quietly(reply.Until(waiting));
    // Must come before the timeout check, since a cancelled caller also leaves the text empty and
    // would be taken for a timeout.
    token.ThrowIfCancelled();
    if (!text) throw TimedOut();
    co_return *text;
}

}  // namespace

Task<bool> SessionProgressExtensions::TryCompleteNativeSessionAsync(Ref<ISessionProgress> progress, EngioBridge& bridge,
                                                                    CancelToken token) {
    token.ThrowIfCancelled();
    const auto sessionEnd = progress->TryGetNativeSessionEnd();
    if (!sessionEnd || !co_await TrySendSessionEndAsync(bridge, *sessionEnd, token)) co_return false;
    // Reached only after acceptance. Otherwise the completion id stays, and a later attempt sends
    // the record under the same id.
    progress->ConsumeNativeSessionEnd();
    co_return true;
}

Task<bool> SessionProgressExtensions::TrySendSessionEndAsync(EngioBridge& bridge, KivoWorldSessionEndPayload sessionEnd,
                                                             CancelToken token) {
    token.ThrowIfCancelled();
    try {
        const KivoWorldActivityCommand command{KivoWorldActivityCommandType::SessionCompleted,
                                               ToJson(sessionEnd, Dialect::Bridge)};
        const auto reply =
            co_await AwaitHostReplyAsync(bridge.Native().SendMessageAsync(ToJson(command, Dialect::Bridge)), token);
        // An empty reply counts as a refusal and isn't parsed.
        co_return !reply.empty() && FromJson<CommandAck>(Json::Parse(reply), Dialect::Bridge).Accepted;
    } catch (const Cancelled&) { throw; } catch (const std::exception& failure) {
        KivoWorldLog.Error(std::string("Native session end handoff failed: ") + failure.what());
    }
    // A cancellation that came along with another failure still reaches the caller as a
    // cancellation.
    token.ThrowIfCancelled();
    co_return false;
}
