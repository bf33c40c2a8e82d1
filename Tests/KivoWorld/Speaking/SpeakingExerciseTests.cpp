/*
 * Checks how a spoken talk ends in one of the dialogue's options, and how the microphone, the
 * voice, the captions and the service's replies affect one another on the way. A talk is opened
 * with Begin or Ask, the learner speaks through Speak or single taps, and the test raises the
 * service's events by hand. The outcome is then read from the host's commands, the service's calls
 * and the spoken lines. TakeCommands, TakeCalls and TakeErrors empty what they return, so an
 * expectation covers only what came since the last take. The caption tests at the end call the
 * conversion functions directly, without a world.
 */
#include "KivoWorld/Speaking/TalkFixture.h"
#include "Speaking/Conversation/CaptionHints.h"
#include "UI/Dialogue/HintableText.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct SpeakingExerciseTest : TalkFixture {};

TEST_F(SpeakingExerciseTest, TheConclusionCountsTheAvailableOptionsWithoutTheFallback) {
    // Conclusions are indexes into the options 11 and 13, because Ask marks 10 as unavailable and
    // 12 is the fallback: 0 gives 11 and 1 gives 13. An index past the end, a negative one and a
    // veto from the extension all give 12.
    const std::tuple<int, const char*, int> cases[] = {{0, "", 11}, {1, "", 13}, {2, "", 12}, {-1, "", 12}, {0, "veto", 12}};
    const auto& words = Collect<WordsSpokenSignal>();
    for (const auto& [conclusion, payload, chosen] : cases) {
        const auto run = Begin();
        Speak("l'été, c’est 2 fois");
        // Sounds from opening the talk and speaking must not be counted with the one for the
        // conclusion.
        Get<CountedSounds>().Played = 0;
        Service().Replies.Raise(Reply("Adiós", KivoworldPayload{true, conclusion, payload}));
        EXPECT_EQ(Await(run), chosen) << conclusion << payload;
        // The question passed to RunAsync stands in the history where the service's own opening
        // said "Hola".
        EXPECT_THAT(TakeCalls(), ElementsAre("start es bramwell", "turn / rules / ¿Qué tal? / l'été, c’est 2 fois", "end"));
        // Both kinds of apostrophe keep a word whole, and a number counts as a word: l'été, c’est,
        // 2, fois.
        EXPECT_EQ(words.back().Count, 4);
        const bool hasSucceeded = chosen != 12;
        EXPECT_EQ(Get<CountedSounds>().Played, hasSucceeded) << "the sound is for a right answer";
        EXPECT_EQ(Host->TrackedAs("kivoworld_dialogue_end").back()["success"].Bool(), hasSucceeded);
    }
    EXPECT_THAT(Spoken(), IsEmpty());
}

TEST_F(SpeakingExerciseTest, TheMicrophoneWaitsForTheLineAndRecordsForAtLeastHalfASecondAndAtMostAMinute) {
    CancelSource leave;
    Line->IsPlaying = true;
    const auto run = Begin(leave);
    EXPECT_FALSE(IsMicrophoneOffered());
    Line->IsPlaying = false;
    Step(3);
    TapMicrophone();
    // This tap comes too early to close the microphone, so Finish is held back until the half
    // second is over.
    TapMicrophone();
    EXPECT_THAT(TakeCommands(), ElementsAre("Start"));
    Run(0.5);
    EXPECT_THAT(TakeCommands(), ElementsAre("Finish"));
    EXPECT_FALSE(Line->CanReplay);

    HostEnds(SpeechRecognitionEndReason::Finished);
    Run(1);
    EXPECT_TRUE(Line->CanReplay) << "nothing was heard, so the question still stands";
    TakeCommands();
    TapMicrophone();
    // TakeCommands steps the world a little as well, but after 59.5 s the take is still short of a
    // minute. The further 0.6 s carries it past.
    Run(59.5);
    EXPECT_THAT(TakeCommands(), ElementsAre("Start"));
    Run(0.6);
    EXPECT_THAT(TakeCommands(), ElementsAre("Finish"));

    // Leaving closes both sides: the take is cancelled at the host, and the session is cancelled
    // rather than ended.
    leave.Cancel();
    EXPECT_THAT(TakeCommands(), ElementsAre("Cancel"));
    EXPECT_TRUE(run.IsCancelled());
    EXPECT_THAT(TakeCalls(), ElementsAre("start es bramwell", "cancel"));
}

TEST_F(SpeakingExerciseTest, WithoutAMicrophoneTheLearnerIsToldSoAndCanGoOnWithoutIt) {
    const auto run = Begin();
    const Element& notice = *FindElement("microphone-notice");
    const auto refuse = [&] {
        TapMicrophone();
        HostSays(KivoWorldActivityMessage::SpeechRecognitionStartFailed,
                 SpeechRecognitionStartFailedPayload{SpeechRecognitionStartFailureReason::PermissionDenied});
        Run(0.6);
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("PermissionDenied")));
    };
    refuse();
    EXPECT_TRUE(notice.IsShown());

    TapMicrophone();
    HostSays(KivoWorldActivityMessage::SpeechRecognitionStarted, SpeechRecognitionStartedPayload{});
    EXPECT_FALSE(notice.IsShown()) << "it works again";
    TapMicrophone();
    Run(0.6);
    // This take ends with nothing heard, which frees the microphone for the second refusal.
    HostEnds(SpeechRecognitionEndReason::Finished);
    Run(1);

    // The notice has to be up again, or its hiding at the end would prove nothing.
    refuse();
    Tap(*FindElement("decline-speaking-button"));
    EXPECT_EQ(Await(run), 12);
    EXPECT_FALSE(notice.IsShown());
}

TEST_F(SpeakingExerciseTest, APauseClosesTheMicrophoneAndTheLearnerCanSayItAgain) {
    const auto run = Begin();
    TapMicrophone();
    HostHears("half a", false);
    App.SetPaused(true);
    // Read from the host's own record, because TakeCommands steps the world first, and the cancel
    // must already have gone out within SetPaused.
    EXPECT_EQ(Host->SentAs(KivoWorldActivityCommandType::CancelRecording).size(), 1u) << "no step may come after the pause";
    App.SetPaused(false);
    Run(0.1);
    EXPECT_TRUE(IsMicrophoneOffered());
    EXPECT_FALSE(FindElement("microphone-notice")->IsShown()) << "nothing is wrong with it";
    Speak("a whole sentence");
    EXPECT_THAT(TakeCalls().back(), testing::EndsWith("/ a whole sentence"));

    App.SetPaused(true);
    // The one Cancel belongs to the first pause. The second take already has its final transcript,
    // so this pause finds no open microphone to cancel.
    EXPECT_THAT(TakeCommands(), ElementsAre("Start", "Cancel", "Start")) << "what has been said is being answered";
}

TEST_F(SpeakingExerciseTest, AReplayCancelsTheRecording) {
    const auto run = Begin();
    Speak("bien");
    Service().Replies.Raise(Reply("¿Y tu perro?"));
    Run(1.2);
    TapMicrophone();
    HostHears("old", false);
    TakeCommands();

    Tap(*FindElement("caption-card")->Find("speaker-button"));
    EXPECT_THAT(TakeCommands(), ElementsAre("Cancel"));
    Run(1.2);
    EXPECT_EQ(Spoken().size(), 2u);
    Speak("new");
    EXPECT_THAT(TakeCommands(), ElementsAre("Start"));
    // The partial "old" went with the cancelled take. Reply sets no ChatHistory, and the expected
    // history goes straight from "bien" to "new".
    EXPECT_THAT(TakeCalls().back(), testing::EndsWith("/ bien / new"));
}

TEST_F(SpeakingExerciseTest, AReplayWhileTheAnswerIsAwaitedDoesNotLoseIt) {
    const auto run = Begin();
    const auto& speaker = *FindElement("caption-card")->Find("speaker-button");
    Speak("uno");
    Service().Replies.Raise(Reply("one"));
    Run(1.2);

    Speak("dos");
    AssistantReply first = Reply("two, ");
    first.IsLastMessageInTurn = false;
    first.SessionUpdates.reset();
    Service().Replies.Raise(first);
    Tap(speaker);
    Run(0.5);
    Service().Replies.Raise(Reply("too"));
    Run(0.3);
    // The replay holds the answer back, so "two, " is still unspoken 0.8 s after the tap. About
    // 0.2 s of the replay is left and the two parts take a second each, so the next 2.8 s are
    // enough for all of it.
    EXPECT_THAT(Spoken(), ElementsAre("one", "one"));
    Run(2.8);
    EXPECT_THAT(Spoken(), ElementsAre("one", "one", "two, ", "too"));
    EXPECT_TRUE(IsMicrophoneOffered());

    Speak("tres");
    Tap(speaker);
    Run(2.5);
    EXPECT_FALSE(IsMicrophoneOffered()) << "the answer is still to come";
    Service().Replies.Raise(Reply("Adiós", KivoworldPayload{true, 0, ""}));
    EXPECT_EQ(Await(run), 11);
    EXPECT_THAT(TakeCalls(), ElementsAre(HasSubstr("start"), HasSubstr("/ uno"), HasSubstr("/ dos"), HasSubstr("/ tres"), "end"));
}

TEST_F(SpeakingExerciseTest, AnAnswerThatComesAfterTheTimeOutStillCounts) {
    for (const bool isConclusion : {false, true}) {
        const auto run = Begin();
        Speak("bien");
        Run(60);
        EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("timed out after 60s with no reply")));
        EXPECT_TRUE(IsMicrophoneOffered());
        TapMicrophone();
        TakeCommands();

        Service().Replies.Raise(Reply("Adiós", KivoworldPayload{isConclusion, 0, ""}));
        // The late answer closes the take that the learner has begun in the meantime.
        EXPECT_THAT(TakeCommands(), ElementsAre("Cancel"));
        EXPECT_EQ(run.IsDone(), isConclusion);
        Run(1.2);
        if (isConclusion) continue;
        Speak("adiós");
        Service().Replies.Raise(Reply("Adiós", KivoworldPayload{true, 1, ""}));
        EXPECT_EQ(Await(run), 13) << "no answer may be one turn late";
    }
}

TEST_F(SpeakingExerciseTest, ATerminationEndsTheDialogueAndWhatWasUnderWay) {
    // Kept as a reference, since the list goes on filling while the test runs.
    const auto& toasts = Collect<ShowErrorSignal>();
    auto run = Begin();
    TapMicrophone();
    Service().Closed.Raise(1005);
    // A termination gives no option at all, whereas declining gives the fallback 12.
    EXPECT_EQ(Await(run), std::nullopt);
    EXPECT_THAT(TakeCommands(), ElementsAre("Start", "Cancel"));
    EXPECT_THAT(Log.TakeErrors(),
                ElementsAre(HasSubstr("terminated: socket closed (Empty)"), HasSubstr("terminated; ending dialogue")));
    EXPECT_EQ(toasts.size(), 1u);

    run = Begin();
    Speak("bien");
    Service().Errors.Raise({500, "broken"});
    EXPECT_EQ(Await(run), std::nullopt);
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("from backend broken"), HasSubstr("terminated: backend error: broken"),
                                              HasSubstr("terminated; ending dialogue")));
    ASSERT_EQ(toasts.size(), 2u);
    EXPECT_EQ(toasts.back().NpcKey, NpcKey::Bramwell);
}

TEST_F(SpeakingExerciseTest, AServiceThatStaysSilentEndsTheTalkAfterTenSeconds) {
    const auto& toasts = Collect<ShowErrorSignal>();
    // Ask instead of Begin, so the service reports no session and sends no opening.
    const auto run = Ask();
    Step(4);
    Speak("bien");
    // Speak has already used 0.6 s, so the talk is still just short of ten seconds after this.
    Run(9);
    EXPECT_FALSE(run.IsDone());
    EXPECT_THROW(Await(run), std::exception);
    EXPECT_EQ(toasts.size(), 1u);
    EXPECT_THAT(TakeCalls().back(), "cancel");
}

TEST_F(SpeakingExerciseTest, AnOpeningThatFailsLateDoesNotCloseTheNextConversation) {
    CancelSource left;
    Get<ISpeakingExercisePresenter>().EnsureConversationInitialized({.NodeName = "talk"}, left);
    left.Cancel();
    Get<ISpeakingExercisePresenter>().CloseUnusedConversation();
    const auto run = Begin();
    // The one cancel belongs to the first opening and lies between the two starts. Another one
    // after the second start would mean that the abandoned opening had closed the new
    // conversation.
    EXPECT_THAT(TakeCalls(), ElementsAre("start es bramwell", "cancel", "start es bramwell"));
    EXPECT_THAT(Log.TakeErrors(), ElementsAre(HasSubstr("initialization failed")));
}

TEST_F(SpeakingExerciseTest, CaptionsFollowTheVoiceAndGetTheirHintsLater) {
    const auto run = Begin();
    Speak("bien");
    AssistantReply reply = Reply("😀 Más café aquí");
    // Offsets count UTF-16 units: the emoji takes 0 and 1 and the blank 2, so "Más" is 3 to 6. The
    // third number is the word's time in milliseconds, so half a second in, "café" (400) is
    // current and "aquí" (700) is pending.
    reply.WordBoundaries = {{3, 6, 100, "Más"}, {7, 11, 400, "café"}, {12, 16, 700, "aquí"}};
    Service().Replies.Raise(reply);
    // One letter for each piece that isn't blank: spoken, current or pending; a capital if it has a hint.
    const auto progress = [&] {
        std::string marks;
        for (const auto& cluster : FindElement("cc-panel")->InnerChildren())
            for (const auto& word : cluster->InnerChildren()) {
                if (!word->FindByClass("caption-word__placeholder")) continue;
                const char mark = word->HasClass("caption-word--current")   ? 'c'
                                  : word->HasClass("caption-word--pending") ? 'p'
                                                                            : 's';
                marks += static_cast<HintableText&>(*word).HasHint() ? char(std::toupper(mark)) : mark;
            }
        return marks;
    };

    EXPECT_EQ(progress(), "pppp");
    Run(0.5);
    EXPECT_EQ(progress(), "sscp");
    const Rect before = FindElement("cc-panel")->WorldBounds();
    // The hint spans 7 to 16, which is two pieces, so both get a capital. It comes while the line
    // is being spoken and must not move the panel, hence the bounds taken before.
    Service().Captions.Raise(
        {{{reply.Anchor, reply.TtsText, AnnotatedCaption::CaptionMetadata{{{"café aquí", "coffee here", 7, 16}}}}}});
    Run(0.7);
    EXPECT_EQ(progress(), "ssSS");
    EXPECT_EQ(FindElement("cc-panel")->WorldBounds(), before);

    Tap(*FindElement("cc-button"));
    Step(2);
    EXPECT_FALSE(FindElement("caption-card")->IsShown());
    Tap(*FindElement("replay-button"));
    Run(0.2);
    EXPECT_TRUE(FindElement("caption-card")->IsShown());
    // On a replay the later words don't become pending again: at 0.2 s only "Más" (100) is
    // current. The hints are kept.
    EXPECT_EQ(progress(), "scSS");
}

TEST(CaptionTest, AHintCountsItsOccurrenceAndMustCoverItsToken) {
    // Gives 0 when the hint was dropped, as occurrences count from 1.
    const auto converted = [](TranscriptHint hint) {
        const auto tokens = ConvertCaptionHints({{}, "😀 sí, sí aaa", AnnotatedCaption::CaptionMetadata{{hint}}})->Tokens;
        return tokens.empty() ? 0 : tokens[0].Occurrence;
    };
    EXPECT_EQ(converted({"sí", "yes", 3, 5}), 1);
    EXPECT_EQ(converted({"sí", "yes", 7, 9}), 2);
    // Offsets are UTF-16 units again: "sí" lies at 3 and 7, and "aaa" fills 10 to 13. A hint is
    // dropped if its range doesn't hold exactly its token, if either text is empty, or if the
    // range leaves the text. "aa" at 11 does match, but it overlaps the occurrence that begins at
    // 10.
    for (const TranscriptHint& wrong : {TranscriptHint{"sí", "yes", 4, 6},
                                        {"sí", "yes", 3, 6},
                                        {"sí", "", 3, 5},
                                        {"", "yes", 3, 3},
                                        {"sí", "yes", -2, 0},
                                        {"aa", "overlaps", 11, 13},
                                        {"aaa", "beyond", 11, 14}})
        EXPECT_EQ(converted(wrong), 0) << wrong.RawToken << wrong.HintStartIndex;
}

TEST(CaptionTest, MarkupAndLineBreaksAreLeftOutAndTheWordsKeepTheirTimes) {
    // Offsets are bytes here, unlike those in replies and hints. In the second case "¡" takes two,
    // so "Me" begins at 17; the tag and one blank, 8 bytes together, drop out and leave it at 9. A
    // <br/> turns into a blank, and a "<" before a blank is no tag.
    const std::tuple<const char*, const char*, int, int> cases[] = {
        {"Se dice <b>café</b> con.", "Se dice café con.", 11, 8},  // the word that begins there, and where it is shown
        {"¡Claro! <risas> Me gusta", "¡Claro! Me gusta", 17, 9},
        {"¡Hola!\n\n¿Qué tal?\n", "¡Hola! ¿Qué tal?", 9, 8},
        {"Uno<br/>dos", "Uno dos", 8, 4},
        {"2 < 3, y 5 > 4", "2 < 3, y 5 > 4", 4, 4}};
    for (const auto& [text, shown, start, place] : cases) {
        const auto line = ToCaptionLine(text, {{start, int(std::string_view(text).size())}});
        EXPECT_EQ(line.Text, shown);
        EXPECT_EQ(line.Timings[0].Start, place) << text;
    }
}

TEST(CaptionTest, ATextWithoutBlanksIsCutWhereItsWordsBegin) {
    const auto pieces = [](const std::string& text, const std::vector<CaptionTiming>& timings) {
        std::string joined;
        for (const auto& piece : BuildCaptionText(text, timings)) joined += piece.Token + "|";
        return joined;
    };
    EXPECT_EQ(pieces("¿Qué tal?", {{2}, {7}}), "¿Qué| |tal?| |");
    // A start that isn't past the one before it (1 after 2) or lies beyond the text (40) makes no
    // cut. A blank piece closes the list in both cases.
    EXPECT_EQ(pieces("abcdef", {{0}, {2}, {1}, {4}, {40}}), "ab|cd|ef| |");
}

}  // namespace
