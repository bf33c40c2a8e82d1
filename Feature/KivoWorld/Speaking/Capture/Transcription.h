#pragma once
#include <optional>
#include <string>
#include <vector>

// What was recognised of the learner's speech, or why nothing was.
struct Transcription {
    std::optional<std::string> Text;  // the best transcript; absent when the recogniser couldn't be asked
    bool IsInLanguage = false;        // in the one that is being learned
    bool TimedOut = false;
    bool CaptureFailed = false;
    std::optional<std::vector<std::string>> Transcriptions;  // the alternatives, best first
    bool IsFinal = false;

    static Transcription FromText(const std::string& text, bool isInLanguage) {
        return {.Text = text,
                .IsInLanguage = isInLanguage,
                .Transcriptions = text.empty() ? std::nullopt : std::optional(std::vector{text})};
    }
    static Transcription FromList(const std::vector<std::string>& alternatives, bool isInLanguage, bool isFinal) {
        return {.Text = alternatives.empty() ? "" : alternatives.front(),
                .IsInLanguage = isInLanguage,
                .Transcriptions = alternatives,
                .IsFinal = isFinal};
    }
    static Transcription CaptureFailure() { return {.Text = "", .CaptureFailed = true}; }
    static Transcription TimeOut() { return {.Text = "", .TimedOut = true}; }

    bool HasText() const { return Text && !Text->empty(); }
};
