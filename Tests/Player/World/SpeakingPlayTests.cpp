/*
 * Plays spoken exercises through the whole game, with the microphone, the keyboard and the backend
 * steered by script. One half is the talk with Horvik, where the words said pick the branch, and
 * the other is Kivo's rounds of cards. Along the way the tests read the recording flag and the
 * errors, as a recording must not outlive the talk or the round it belongs to.
 */
#include "Input/Input.h"
#include "Player/Playthrough.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Ends once Horvik's first line has begun, which may be before the microphone can be tapped.
// Callers that need it wait for it or say something through SayInTalk.
void BeginTalkWithHorvik(Playthrough& game) {
    game.LeaveConversation();
    game.Play(R"({"tap": "Horvik"}
                 {"choose": "Sí, vamos a hablar."}
                 {"until": "Empezamos*"})");
}

TEST(SpeakingPlayTests, WhatIsSaidChoosesTheBranch) {
    Playthrough game("world --from regular");
    BeginTalkWithHorvik(game);
    game.SayInTalk("Estoy muy bien");
    game.Until("*¡Qué suerte!*");

    game.Tap("microphone");
    game.Wait(0.2);
    // Three presses without a release are the first press and two repeats. They take ñ, a and e
    // from "un teañ", which leaves "un t", and the é typed afterwards makes "un té". The result is
    // right only if keys and text are handled in the order they came.
    auto& keys = game.Service<Input>();  // all of it within one slow frame, and backspace held until it repeats
    keys.Type("un teañ");
    for (int repeat = 0; repeat < 3; ++repeat) keys.KeyDown("backspace");
    keys.KeyUp("backspace");
    keys.Type("é");
    game.Play(R"({"key": "return"}
                 {"until": "un té"}
                 {"until": "Now tap the microphone"}
                 {"tap": "microphone"})");
    game.Until("*nadie es perfecto*");

    game.SayInTalk("No, lo siento");
    game.Until("Otro día, entonces*");
    EXPECT_FALSE(game.Look()["recording"].Bool());
}

TEST(SpeakingPlayTests, TroubleWithTheMicrophoneGivesItBackAndACutLineEndsTheTalk) {
    Playthrough game("world --from regular");
    BeginTalkWithHorvik(game);
    game.Play(R"({"microphone": "refused"}
                 {"tap": "microphone"}
                 {"wait": 0.5})");
    EXPECT_THAT(game.TakeErrors(), ElementsAre(HasSubstr("PermissionDenied")));
    // Horvik's line is still there after the refusal, so the learner can try again.
    EXPECT_THAT(game.Texts(), Contains("Empezamos con algo fácil. ¿Cómo estás hoy?"));
    game.Play(R"({"microphone": "silence"})");
    game.SayInTalk("Bien");
    game.Play(R"({"wait": 1}
                 {"microphone": "working"}
                 {"tap": "microphone"}
                 {"wait": 0.2})");
    // Neither the refusal nor the silent turn may leave the microphone blocked, so a new tap has
    // to start a recording.
    EXPECT_TRUE(game.Look()["recording"].Bool());

    game.Play(R"({"backend": {"is": "Offline"}}
                 {"gone": "microphone"}
                 {"wait": 0.5})");
    // The talk was cut while recording, and that recording has to stop with it.
    EXPECT_FALSE(game.Look()["recording"].Bool());
    EXPECT_THAT(game.TakeErrors(), Contains(HasSubstr("terminated; ending dialogue")));
}

TEST(SpeakingPlayTests, EndingTheWorldWhileATalkWaitsSubmitsNothing) {
    Playthrough game("world --from regular");
    BeginTalkWithHorvik(game);
    game.Play(R"({"until": "microphone"}
                 {"wait": 0.5}
                 {"host": "end"}
                 {"until": "host-chooser"})");
    EXPECT_THAT(game.TakeErrors(), testing::IsEmpty());
}

TEST(SpeakingPlayTests, AMissedOrSkippedCardComesAgainAtMostTwice) {
    Playthrough game("world --from regular");
    game.LeaveConversation();
    game.Play(R"({"tap": "Kivo"}
                 {"choose": "Quiero practicar."}
                 {"choose": "Quiero traducir."}
                 {"microphone": "late"}
                 {"until": "Say it in Spanish"})");
    const auto say = [&](const std::string& words) {
        // The words go into the script as they are, so they must not contain quotes or
        // backslashes.
        game.Play(R"({"say": ")" + words + R"("}
                 {"wait": 2.6})");
    };
    const auto skip = [&] {
        game.Play(R"({"tap": "skip"}
                 {"wait": 2.6})");
    };
    say("El pan");
    say("la silla");
    skip();
    // These pass although an accent, an ending or the article is missing.
    for (const char* words : {"cancion", "buen día", "flor"}) say(words);
    skip();
    skip();
    game.Until("¡Buen trabajo!*");

    std::vector<std::string> verdicts;
    // Keeps the line from the first quote on, which drops whatever the log puts before the card's
    // name.
    for (const std::string& line : game.Log.TakeAll())
        if (line.contains("\" graded ")) verdicts.push_back(line.substr(line.find('"')));
    // Missed cards come back after the fresh ones. "la flor" fails on "la silla" and is right the
    // second time. "el café" is skipped at its first showing and at both repeats, and then the
    // round ends instead of showing it a fourth time.
    EXPECT_THAT(verdicts,
                ElementsAre("\"el pan\" graded correct", "\"la flor\" graded incorrect", "\"el café\" graded incorrect",
                            "\"la canción\" graded correct", "\"buenos días\" graded correct", "\"la flor\" graded correct",
                            "\"el café\" graded incorrect", "\"el café\" graded incorrect"));
    EXPECT_FALSE(game.Look()["recording"].Bool());
}

TEST(SpeakingPlayTests, EndingTheWorldDuringARoundStopsTheRecording) {
    Playthrough game("world --from regular");
    game.LeaveConversation();
    game.Play(R"({"tap": "Kivo"}
                 {"choose": "Quiero practicar."}
                 {"choose": "Quiero leer en voz alta."}
                 {"tap": "skip"}
                 {"wait": 1.4})");
    game.Play(R"({"host": "end"}
                 {"until": "host-chooser"})");
    EXPECT_EQ(game.Messages("KivoWorldActivityMessage.CancelRecording").size(), 2u);
}

}  // namespace
