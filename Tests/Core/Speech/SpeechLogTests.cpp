/*
 * Prints the parameters of a speech log as JSON and compares the whole text, so names, order and
 * omissions all count. The metadata is built first and then joined with the sound; each of the two
 * constructors checks its own arguments.
 */
#include "Records/Record.h"
#include "Speech/SpeechLog.h"

#include <gtest/gtest.h>

namespace {

using Context = SpeechLogMetadata::Context;

std::string Sent(const SpeechLogMetadata& metadata) { return ToJson(SpeechLog("sound", metadata).ToStoreParameters()).Print(); }

TEST(SpeechLogTests, OnlyWhatIsKnownIsSent) {
    // Optional fields that weren't set are missing from the text, except for the recognizer and
    // the version, which have defaults; an empty version gives the default too.
    EXPECT_EQ(Sent({"wav", "es", Context::Tree("7", "speak"), {.Version = ""}}),
              R"({"payload":[{"audio":"sound","metadata":{"audio_format":"wav","spoken_language":"es",)"
              R"("context":"tree_sid:7_challengeType:speak","recognizer":"native","version":"1.2.5"}}]})");
    // Being set is what counts: an empty response, an empty list, false and 0 are all sent. A
    // feature's name gets a small first letter, LoudNess becoming loudNess, and version 2 of the
    // recognizer becomes lumo-v2.
    EXPECT_EQ(Sent({"m4a",
                    "es",
                    Context::Pronunciation(""),
                    {.DeviceLanguage = "en",
                     .Country = "GB",
                     .Course = "es-en",
                     .UserId = "7",
                     .SessionId = "s",
                     .ExpectedResponses = {{"a", "b"}},
                     .SubmittedResponse = "",
                     .Transcripts = {{}},
                     .WasGradedCorrect = false,
                     .Prompt = "p",
                     .PromptId = 0,
                     .ExpectedPronunciations = {{"c"}},
                     .PronunciationHypothesis = "h",
                     .Modality = "m",
                     .Features = {{{"LoudNess", 0.5}}},
                     .Recognizer = SpeechLogMetadata::SpeechRecognizerType::Lumo("2")}}),
              R"({"payload":[{"audio":"sound","metadata":{"audio_format":"m4a","spoken_language":"es",)"
              R"("context":"pronunciation_challengeType:","recognizer":"lumo-v2","version":"1.2.5",)"
              R"("device_language":"en","country":"GB","course":"es-en","user_id":"7","session_id":"s",)"
              R"("expected_responses":["a","b"],"submitted_response":"","transcripts":[],"was_graded_correct":false,)"
              R"("prompt":"p","prompt_id":0,"expected_pronunciations":["c"],"pronunciation_hypothesis":"h","modality":"m",)"
              R"("features":{"loudNess":0.5}}}]})");
}

TEST(SpeechLogTests, WhatMustBeThereIsAskedFor) {
    const SpeechLogMetadata metadata("wav", "es", Context::VideoCall(), {});
    EXPECT_THROW(SpeechLog("", metadata), std::invalid_argument);
    // A format of nothing but a space counts as missing.
    EXPECT_THROW(SpeechLogMetadata(" ", "es", Context::VideoCall(), {}), std::invalid_argument);
    EXPECT_THROW(SpeechLogMetadata("wav", "", Context::VideoCall(), {}), std::invalid_argument);
}

}  // namespace
