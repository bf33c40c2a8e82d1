#pragma once
#include "Host/KivoWorldActivityCommand.h"
#include "Tasks/Task.h"

// Tells whether what was heard is a certain word.
class ISpeechLexemeGrader {
public:
    virtual ~ISpeechLexemeGrader() = default;
    // Only cancellation is thrown. When no grade comes, the result is neither accepted nor correct.
    virtual Task<GradeSpeechLexemeResult> GradeAsync(GradeSpeechLexemeCommandPayload request, CancelToken token) = 0;
};
