#pragma once
#include "Flashcards/Grading/ISpeechLexemeGrader.h"
#include "Flashcards/IVocabularyDeckSource.h"
#include "Speaking/Capture/Transcription.h"

// Decides one card while the learner is still speaking. Each partial transcript is graded as it comes:
//
//   a whole answer             the card is correct at once
//   the start of an answer     it is correct if the learner then stays quiet
//   anything else              the speech has settled if the learner then stays quiet; the drill has the final transcript graded
class FlashcardCardGrader final : public Living {
public:
    FlashcardCardGrader(ISpeechLexemeGrader& grader, VocabularyPair pair, float incorrectGradeDelaySeconds,
                        float prefixMatchGradeDelaySeconds, CancelToken token);

    void HandleTranscription(const Transcription& transcription);
    // The card is on show. What was said before may decide it, but a mistake doesn't count yet.
    void Present();
    // A take stops, and a new one begins.
    void PauseListening();
    void ResumeListening();

    void ForceGrade(bool correct);  // unless it is decided
    void SuspendPartialGrading() { _partialsSuspended = true; }
    Task<> GradeFinalAsync(Transcription final, CancelToken token);

    Task<> Decision() const { return _decision.Result(); }
    Task<> SpeechSettled() const { return _speechSettled.Result(); }   // of the present take
    Task<> PartialsSettled() const { return _partialsIdle.Result(); }  // no partial is being graded
    bool IsDecided() const { return _decision.IsDone(); }
    bool Matched() const { return _matched; }
    bool IsPresented() const { return _isPresented; }

private:
    bool TakesTranscripts() const { return !IsDecided() && !_partialsSuspended && _isListening; }

    Task<> RunPartialGradingAsync(Transcription heard);
    Task<> GradePartialsAsync(Transcription heard);
    Task<> HoldPrefixMatchAsync();
    Task<> SettleIncorrectAsync();
    Task<bool> WaitQuietlyAsync(float seconds);

    GradeSpeechLexemeCommandPayload BuildPayload(const Transcription& heard) const;
    bool IsOnlyStartOfAnswer(const Transcription& heard) const;
    void LogResult(const Transcription& heard, const GradeSpeechLexemeResult& result) const;

    ISpeechLexemeGrader& _grader;
    const VocabularyPair _pair;
    const float _incorrectGradeDelaySeconds, _prefixMatchGradeDelaySeconds;
    const CancelToken _token;

    Completion<> _decision, _speechSettled, _partialsIdle;
    CancelSource _quiet;                           // cancelled by whatever breaks the silence
    std::optional<Transcription> _pendingPartial;  // the newest that came while another was being graded
    int _take = 0;
    bool _isListening = true, _isPresented = false, _matched = false, _partialsSuspended = false;
    bool _finalWhenPresented = false;           // a final transcript came before the card was presented
    bool _newestPartialHeardPresented = false;  // the newest partial came after it
};
