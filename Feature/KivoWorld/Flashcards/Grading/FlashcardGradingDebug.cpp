/*
 * Holds the text lines and the verdict that a debug overlay shows for speech grading. The reports
 * follow a card from listening through hearing to its grade, each replacing what the last one
 * left. While the overlay is hidden, reports are dropped and not stored, so showing it in the
 * middle of a card starts with the next report.
 */
#include "Flashcards/Grading/FlashcardGradingDebug.h"

#include "Host/KivoWorldActivityCommand.h"
#include "Speaking/Capture/Transcription.h"

#include <cmath>

#include <fmt/format.h>
#include <fmt/ranges.h>

void FlashcardGradingDebug::ReportListening(const std::string& targetWord, bool isPhrasal) {
    if (!TakesReport()) return;
    _targetLine = fmt::format("Say \"{}\" (phrasal: {})", targetWord, isPhrasal ? "yes" : "no");
    _heardLine = "Heard: —";
    SetVerdict(Verdict::None, "");
}

void FlashcardGradingDebug::ReportHeard(const Transcription& transcription) {
    if (!TakesReport()) return;
    _heardLine = fmt::format("Heard: \"{}\"  (in-language: {})", transcription.Text.value_or(""),
                             transcription.IsInLanguage ? "yes" : "NO");
    // Lists the alternatives from the second on: of a, b and c, it adds "b" | "c".
    if (const auto& all = transcription.Transcriptions; all && all->size() > 1)
        _heardLine += fmt::format("\nAlso: \"{}\"", fmt::join(all->begin() + 1, all->end(), "\" | \""));
    SetVerdict(Verdict::Pending, "grading…");
}

void FlashcardGradingDebug::ReportNoSpeech() {
    // Leaves the verdict as it was.
    if (TakesReport()) _heardLine = "Heard: (nothing)";
}

void FlashcardGradingDebug::ReportGraded(const GradeSpeechLexemeResult& result) {
    if (!TakesReport()) return;
    // Rounds to three decimals, so 0.12345 shows as 0.123.
    const double score = std::round(double(result.Score) * 1000) / 1000;
    // Checked first, because a rejected result carries no meaningful score.
    if (!result.Accepted)
        SetVerdict(Verdict::Rejected, "grade REJECTED — error: " +
                                          result.Error.value_or("none reported (bridge timeout or a host without grading)"));
    else if (result.IsCorrect)
        SetVerdict(Verdict::Pass,
                   fmt::format("PASS — score {}, matched \"{}\"", score, result.MatchedPronunciation.value_or("")));
    else
        SetVerdict(Verdict::Fail, fmt::format("FAIL — score {} (edit distance, lower = closer)", score));
}

void FlashcardGradingDebug::ReportForced(bool correct) {
    if (!TakesReport()) return;
    SetVerdict(Verdict::Forced,
               fmt::format("forced {} — no speech grade (skip / debug key / silence)", correct ? "CORRECT" : "INCORRECT"));
}

void FlashcardGradingDebug::Clear() {
    // Works while the overlay is hidden too, unlike the reports.
    _hasContent = false;
    _targetLine = _heardLine = "";
    SetVerdict(Verdict::None, "");
}

bool FlashcardGradingDebug::TakesReport() {
    // Stays set once the overlay is hidden again, until Clear.
    _hasContent |= OverlayVisible;
    return OverlayVisible;
}

void FlashcardGradingDebug::SetVerdict(Verdict verdict, std::string text) {
    _lastVerdict = verdict;
    _verdictText = std::move(text);
}
