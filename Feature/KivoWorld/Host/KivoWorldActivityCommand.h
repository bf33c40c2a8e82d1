/*
 * Holds the records the world sends to the host and the answers it gets back. A command names its
 * kind in Type and carries its details as loose JSON in Payload, so a receiver must look at Type
 * before it reads Payload. Grading has a payload and a result of its own; the result adds the
 * grade to the plain acknowledgement.
 */
#pragma once
#include "Records/Json.h"
#include "Records/Members.h"

#include <optional>
#include <string>
#include <vector>

// What the world asks of the host. Send it with ToJson(command, Dialect::Bridge); the host answers with a CommandAck.
struct KivoWorldActivityCommand {
    std::string Type;
    Json Payload = nullptr;
};

struct KivoWorldActivityCommandType {
    // KivoWorldMockResponder compares these texts whole with a command's Type, and one it doesn't
    // handle goes on to its base class.
    static constexpr const char* StartRecording = "KivoWorldActivityMessage.StartRecording";
    static constexpr const char* FinishRecording = "KivoWorldActivityMessage.FinishRecording";
    static constexpr const char* CancelRecording = "KivoWorldActivityMessage.CancelRecording";
    static constexpr const char* SessionCompleted = "KivoWorldActivityMessage.SessionCompleted";
    static constexpr const char* QuestCompleted = "KivoWorldActivityMessage.QuestCompleted";
    static constexpr const char* GradeSpeechLexeme = "KivoWorldActivityMessage.GradeSpeechLexeme";
};

struct CommandAck {
    // False until someone sets it, so an answer that nobody filled in reads as a refusal.
    bool Accepted = false;
    std::optional<std::string> Error;
};

// Asks how well a word was said.
struct GradeSpeechLexemeCommandPayload {
    std::vector<std::string> Transcriptions;
    std::string TargetWord;
    std::optional<std::vector<std::string>> AcceptedPronunciations;
    bool IsPhrasal = false;
    std::optional<float> SimilarityDistanceThreshold;

    // The first text repeats the field's name, so renaming a field means changing it here too.
    static constexpr Wire WireNames[] = {{"AcceptedPronunciations", "", OmitAbsent},
                                         {"SimilarityDistanceThreshold", "", OmitAbsent}};
};

struct GradeSpeechLexemeResult : CommandAck {
    // Not the same as Accepted: a word said wrongly is still an accepted command, with IsCorrect
    // false.
    bool IsCorrect = false;
    // The mock host gives 0 for a match and 1 for a miss.
    float Score = 0;
    std::optional<std::string> MatchedPronunciation;

    using Serialised = Extends<GradeSpeechLexemeResult, CommandAck, &GradeSpeechLexemeResult::IsCorrect,
                               &GradeSpeechLexemeResult::Score, &GradeSpeechLexemeResult::MatchedPronunciation>;
    static constexpr Wire WireNames[] = {{"MatchedPronunciation", "", OmitAbsent}};
};

struct KivoWorldSessionEndDebugPreview {
    bool StreakExtended = false;
};

// What a visit to the world came to.
struct KivoWorldSessionEndPayload {
    int Version = 3;
    std::string CompletionId;
    std::int64_t UserId = 0;
    std::string CourseId;
    std::string DayId;
    std::int64_t Xp = 0;
    std::optional<std::int64_t> BaseXp;
    int WordsUsed = 0;
    int TasksCompleted = 0;
    int TotalTasks = 0;
    double SessionTimeTaken = 0;
    std::optional<KivoWorldSessionEndDebugPreview> DebugPreview;

    static constexpr Wire WireNames[] = {{"BaseXp", "", OmitAbsent}, {"DebugPreview", "", OmitAbsent}};
};
