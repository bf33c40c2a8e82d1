/*
 * Turns the transcripts of one card into a decision. HandleTranscription feeds partials into a
 * loop that grades one at a time, and the loop decides the card, starts a timed silence or stops.
 * A final transcript completes SpeechSettled, after which GradeFinalAsync can give the verdict.
 * Much can change during each wait, so the state is checked again after it, and the first decision
 * stands.
 */
#include "Flashcards/Grading/FlashcardCardGrader.h"

#include "Foundation/KivoWorldLog.h"
#include "UI/TextCharacters.h"

#include <algorithm>

#include <fmt/format.h>
#include <unicode/uchar.h>

namespace {

// Without white space and punctuation at its ends, and in one letter case.
std::u32string ComparableForm(std::string_view text) {
    const auto isPadding = [](char32_t sign) { return IsWhiteSpace(sign) || u_ispunct(UChar32(sign)); };
    std::u32string form = ToCodePoints(text);
    while (!form.empty() && isPadding(form.back())) form.pop_back();
    // " Good morning! " becomes "GOOD MORNING"; the space inside stays.
    form.erase(form.begin(), std::ranges::find_if_not(form, isPadding));
    for (char32_t& sign : form) sign = char32_t(u_toupper(UChar32(sign)));
    return form;
}

}  // namespace

FlashcardCardGrader::FlashcardCardGrader(ISpeechLexemeGrader& grader, VocabularyPair pair, float incorrectGradeDelaySeconds,
                                         float prefixMatchGradeDelaySeconds, CancelToken token)
    : _grader(grader),
      _pair(std::move(pair)),
      _incorrectGradeDelaySeconds(incorrectGradeDelaySeconds),
      _prefixMatchGradeDelaySeconds(prefixMatchGradeDelaySeconds),
      _token(std::move(token)) {
    // Nothing is being graded yet. Left open, it would make the first partial queue forever and
    // PartialsSettled never end.
    _partialsIdle.Complete();
}

void FlashcardCardGrader::HandleTranscription(const Transcription& transcription) {
    // An empty partial says nothing, but a final transcript without text still ends the speech.
    if (!TakesTranscripts() || (!transcription.IsFinal && !transcription.HasText())) return;
    _quiet.Cancel();
    if (transcription.IsFinal) {
        if (_isPresented)
            _speechSettled.Complete();
        else
            _finalWhenPresented = true;
        return;
    }
    _newestPartialHeardPresented = _isPresented;
    // A newer partial replaces the queued one, so a slow grader skips the stale ones in between.
    if (_partialsIdle.IsDone())
        RunPartialGradingAsync(transcription).Forget();
    else
        _pendingPartial = transcription;
}

void FlashcardCardGrader::Present() {
    if (std::exchange(_isPresented, true)) return;
    if (TakesTranscripts() && _finalWhenPresented) _speechSettled.Complete();
}

void FlashcardCardGrader::PauseListening() {
    _isListening = _finalWhenPresented = false;
    _pendingPartial.reset();
    _quiet.Cancel();
}

void FlashcardCardGrader::ResumeListening() {
    _finalWhenPresented = _newestPartialHeardPresented = false;
    _isListening = true;
    // Lets the grading loop see that its words belong to an earlier take.
    ++_take;
    if (_speechSettled.IsDone()) _speechSettled = {};
}

void FlashcardCardGrader::ForceGrade(bool correct) {
    if (IsDecided()) return;
    _matched = correct;
    _decision.Complete();
}

Task<> FlashcardCardGrader::GradeFinalAsync(Transcription final, CancelToken token) {
    if (IsDecided()) co_return;
    // Suspending comes first, so that the partial in flight drops its result and a held match
    // can't decide during the wait.
    SuspendPartialGrading();
    co_await PartialsSettled();
    if (IsDecided()) co_return;

    const auto result = co_await _grader.GradeAsync(BuildPayload(final), token);
    if (IsDecided()) co_return;
    LogResult(final, result);
    ForceGrade(result.IsCorrect);
}

Task<> FlashcardCardGrader::RunPartialGradingAsync(Transcription heard) {
    _partialsIdle = {};
    try {
        // Nothing may escape here, or _partialsIdle would stay open and block whoever waits for
        // PartialsSettled.
        co_await Quietly(GradePartialsAsync(std::move(heard)));
    } catch (...) { KivoWorldLog.Exception(std::current_exception()); }
    _partialsIdle.Complete();
}

Task<> FlashcardCardGrader::GradePartialsAsync(Transcription heard) {
    while (true) {
        const int take = _take;
        const auto result = co_await _grader.GradeAsync(BuildPayload(heard), _token);
        if (IsDecided() || _partialsSuspended) co_return;
        LogResult(heard, result);
        // Comes before the check for listening, so a whole answer counts even if the microphone
        // was switched off meanwhile.
        if (result.IsCorrect && !IsOnlyStartOfAnswer(heard)) co_return ForceGrade(true);
        if (!_isListening) co_return;
        if (_pendingPartial) {
            heard = *std::exchange(_pendingPartial, std::nullopt);
            continue;
        }
        // The silence of the new take says nothing about words from the old one.
        if (take != _take) co_return;

        // For "good morning", a matched "good" is held in case more follows. A mistake heard
        // before the card was presented starts no timer.
        if (result.IsCorrect)
            HoldPrefixMatchAsync().Forget();
        else if (_newestPartialHeardPresented)
            SettleIncorrectAsync().Forget();
        co_return;
    }
}

Task<> FlashcardCardGrader::HoldPrefixMatchAsync() {
    KivoWorldLog.Debug("[Flashcards] Holding a match on the start of \"" + _pair.TargetWord + "\"");
    if (co_await WaitQuietlyAsync(_prefixMatchGradeDelaySeconds)) ForceGrade(true);
}

Task<> FlashcardCardGrader::SettleIncorrectAsync() {
    if (co_await WaitQuietlyAsync(_incorrectGradeDelaySeconds)) _speechSettled.Complete();
}

Task<bool> FlashcardCardGrader::WaitQuietlyAsync(float seconds) {
    // One silence is timed at a time, and a new wait ends the one before it.
    _quiet.Cancel();
    _quiet = CancelSource({_token, Ended()});
    const bool stayedQuiet = co_await Quietly(Delay(seconds, _quiet, Clock::Real));
    // The card may have been decided or paused just as the delay ran out.
    co_return TakesTranscripts() && stayedQuiet;
}

GradeSpeechLexemeCommandPayload FlashcardCardGrader::BuildPayload(const Transcription& heard) const {
    GradeSpeechLexemeCommandPayload payload{.Transcriptions = heard.Transcriptions.value_or(std::vector<std::string>()),
                                            .TargetWord = _pair.TargetWord,
                                            .IsPhrasal = VocabularyPair::IsPhrasal(_pair.TargetWord)};
    // The list gets at least one entry, if need be an empty text.
    if (payload.Transcriptions.empty()) payload.Transcriptions = {heard.Text.value_or("")};
    if (_pair.AcceptedPronunciations && !_pair.AcceptedPronunciations->empty())
        payload.AcceptedPronunciations = _pair.AcceptedPronunciations;
    return payload;
}

bool FlashcardCardGrader::IsOnlyStartOfAnswer(const Transcription& heard) const {
    // Without alternatives there is nothing to compare, so a match counts as whole.
    if (!heard.Transcriptions) return false;
    std::vector answers{ComparableForm(_pair.TargetWord)};
    if (_pair.AcceptedPronunciations)
        std::ranges::transform(*_pair.AcceptedPronunciations, std::back_inserter(answers), ComparableForm);

    bool isStart = false;
    for (const std::string& alternative : *heard.Transcriptions) {
        const auto said = ComparableForm(alternative);
        if (said.empty()) continue;
        for (const auto& answer : answers) {
            // One whole answer outweighs any starts. Against "good morning", the alternative
            // "Good" alone gives true, but "Good" and "good morning!" together give false.
            if (answer == said) return false;
            isStart |= answer.starts_with(said);
        }
    }
    // Also false for a match that begins no answer, such as a near miss, which then decides at
    // once.
    return isStart;
}

void FlashcardCardGrader::LogResult(const Transcription& heard, const GradeSpeechLexemeResult& result) const {
    if (!result.Accepted) return;
    const auto attempt = fmt::format("[Flashcards] Heard \"{}\" (in-language: {}) against \"{}\"", heard.Text.value_or(""),
                                     heard.IsInLanguage ? "True" : "False", _pair.TargetWord);
    KivoWorldLog.Debug(result.IsCorrect ? fmt::format("{} — match (score: {}, matched: \"{}\")", attempt, result.Score,
                                                      result.MatchedPronunciation.value_or(""))
                                        : fmt::format("{} — no match (score: {})", attempt, result.Score));
}
