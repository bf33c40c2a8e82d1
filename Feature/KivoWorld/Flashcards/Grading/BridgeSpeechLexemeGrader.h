/*
 * Declares the grader that passes requests over the bridge, with a time limit for the reply.
 */
#pragma once
#include "Flashcards/Grading/ISpeechLexemeGrader.h"

class EngioBridge;

// Leaves the grading to the host app.
class BridgeSpeechLexemeGrader final : public Living, public ISpeechLexemeGrader {
public:
    explicit BridgeSpeechLexemeGrader(EngioBridge& bridge) : _bridge(bridge) {}

    float TimeoutSeconds = 10;  // of game time

    Task<GradeSpeechLexemeResult> GradeAsync(GradeSpeechLexemeCommandPayload request, CancelToken token) override;

private:
    GradeSpeechLexemeResult ReadResult(const std::string& reply);
    void ReportOutdatedHost(const std::string& detail);

    EngioBridge& _bridge;
    // Set by the first report and not reset, so later ones from this grader stay silent.
    bool _loggedUnsupportedHost = false;
};
