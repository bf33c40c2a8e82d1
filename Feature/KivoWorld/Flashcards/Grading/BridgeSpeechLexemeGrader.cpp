/*
 * Sends a grading request over the bridge as a JSON command and turns the reply into a result.
 * Failures to send, parse or answer in time are logged and come back as a default result, so a
 * caller has to handle an exception only for cancellation. ReadResult sorts the replies, and a
 * host that doesn't know the command is reported once.
 */
#include "Flashcards/Grading/BridgeSpeechLexemeGrader.h"

#include "Bridge/EngioBridge.h"
#include "Foundation/KivoWorldLog.h"
#include "Records/Record.h"
#include "Tasks/Deadline.h"

namespace {

constexpr const char* ErrorUnknownCommandType = "unknownCommandType";

// Gives the rejected result.
GradeSpeechLexemeResult FailGrade(const std::string& reason) {
    KivoWorldLog.Error("BridgeSpeechLexemeGrader: " + reason);
    return {};
}

}  // namespace

Task<GradeSpeechLexemeResult> BridgeSpeechLexemeGrader::GradeAsync(GradeSpeechLexemeCommandPayload request, CancelToken token) {
    const KivoWorldActivityCommand command{KivoWorldActivityCommandType::GradeSpeechLexeme, ToJson(request, Dialect::Bridge)};
    const Deadline deadline(TimeoutSeconds, Clock::Game, token);
    std::optional<std::string> reply;
    try {
        reply = co_await Quietly(_bridge.Native().SendMessageAsync(ToJson(command, Dialect::Bridge)).Until(deadline));
    } catch (const std::exception& error) { co_return FailGrade("send failed: " + std::string(error.what())); }

    if (reply) co_return ReadResult(*reply);
    // No reply means cancelled or too late. Cancellation wins if both hold, so an abandoned card
    // isn't taken for a failed grade.
    if (token.IsCancelled() || !deadline.HasPassed()) throw Cancelled();
    co_return FailGrade("timed out waiting for the grade");
}

GradeSpeechLexemeResult BridgeSpeechLexemeGrader::ReadResult(const std::string& reply) {
    if (reply.empty()) {
        ReportOutdatedHost("got no response");
        return {};
    }
    std::optional<GradeSpeechLexemeResult> result;
    try {
        result = ReadRecord<decltype(result)>(reply, Dialect::Bridge);
    } catch (const JsonError& error) { return FailGrade("result parse failed: " + std::string(error.what())); }
    if (!result) return FailGrade("the grade result was empty");

    // This error means that the host lacks the command, so it would come back for every card and
    // goes to the report that logs once.
    if (!result->Accepted && result->Error == ErrorUnknownCommandType)
        ReportOutdatedHost("rejected: " + *result->Error);
    else if (!result->Accepted)
        FailGrade("grade rejected: " + result->Error.value_or("unknown"));
    return *result;
}

void BridgeSpeechLexemeGrader::ReportOutdatedHost(const std::string& detail) {
    if (std::exchange(_loggedUnsupportedHost, true)) return;
    FailGrade(detail + " — this host predates speech grading; cards grade incorrect until the host is updated");
}
