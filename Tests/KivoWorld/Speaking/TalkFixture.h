// A talk between a scripted host and a scripted conversation service, through the real presenter, conversation, capture and
// views.
#pragma once
#include "Audio/ISfxManager.h"
#include "Audio/Voices/ITtsService.h"
#include "Conversation/IParlavoService.h"
#include "Elements/Element.h"
#include "KivoWorld/Speaking/SpeechFixture.h"
#include "Quest/IDialogueNodeSpeakingInfoIndex.h"
#include "Scene/SceneObject.h"
#include "Speaking/ISpeakingExerciseExtension.h"
#include "Speaking/SpeakingExercisePresenter.h"
#include "UI/Speaking/SpeakingExerciseView.h"
#include "UI/Speaking/SpeakingMediaUiController.h"

// Writes down what it is asked and answers nothing by itself: a test raises the events when it
// wants them. Calls grows until TakeCalls empties it.
struct ScriptedService final : IParlavoService {
    Event<SessionCreated>& OnSessionInitialized() override { return Created; }
    Event<AssistantReply>& OnAssistantReply() override { return Replies; }
    Event<CaptionsAnnotated>& OnCaptionsAnnotated() override { return Captions; }
    Event<VideoCallRecap>& OnSessionClosed() override { return Recaps; }
    Event<ErrorMessage>& OnErrorReceived() override { return Errors; }
    Event<int>& OnSocketClosed() override { return Closed; }

    // The session isn't reported from here, so a test can leave the opening unanswered.
    void StartSession(std::string learning, std::string, std::string character, KivoworldMetadata, CancelSource) override {
        Calls.push_back("start " + learning + " " + character);
    }
    void CancelSession() override { Calls.emplace_back("cancel"); }
    void EndSession(std::string, Anchor, ChatHistory) override { Calls.emplace_back("end"); }
    void SendTtsMessage(Anchor, bool, float) override {}
    void SendTranscription(Anchor, std::string, ChatHistory history) override {
        Calls.emplace_back("turn");
        // The whole history goes into the one entry, as in "turn / rules / ¿Qué tal? / bien". What
        // the learner said last comes at the end, where the tests look for it.
        for (const auto& message : history) Calls.back() += " / " + message.Content;
    }

    std::vector<std::string> Calls;
    Event<SessionCreated> Created;
    Event<AssistantReply> Replies;
    Event<CaptionsAnnotated> Captions;
    Event<VideoCallRecap> Recaps;
    Event<ErrorMessage> Errors;
    Event<int> Closed;
};

// Each reply takes one second.
struct TimedVoice final : ITtsService, Living {
    explicit TimedVoice(const Clocks& clocks) : Time(clocks) {}

    // Counted in game time, so the captions move only as the test steps the world. It is -1 while
    // nothing is being spoken.
    float PlaybackTimeSeconds() const override { return StartedAt ? float(Time.Game() - *StartedAt) : -1; }
    Task<bool> SpeakAsync(DialogueLine, NpcKey, bool, CancelToken) override { co_return false; }
    Task<bool> SpeakAsync(NpcKey, std::string voice, CancelToken token) override {
        // Noted at the beginning, so a line that is cut short is listed too, and a replay is
        // listed again.
        Said.push_back(std::move(voice));
        StartedAt = Time.Game();
        // A cancelled delay has to come back as false and not as an exception, or StartedAt would
        // stay set and the voice would seem to go on.
        const bool hasPlayed = co_await Quietly(Delay(1, token));
        StartedAt.reset();
        co_return hasPlayed;
    }
    bool CanSpeak(const DialogueLine&) const override { return false; }
    // Does nothing, so a line ends only when its second is over or its token is cancelled.
    void Stop() override {}

    const Clocks& Time;
    std::optional<double> StartedAt;
    std::vector<std::string> Said;
};

struct CountedSounds final : ISfxManager, Living {
    // Counts whatever is played, so a test that cares for one sound sets Played to 0 just before
    // it.
    void Play(const Asset<SfxAsset>&, float) override { ++Played; }
    Task<std::shared_ptr<AudioClip>> LoadAsync(Asset<SfxAsset>, CancelToken) override { co_return nullptr; }

    int Played = 0;
};

struct VetoingExtension final : ISpeakingExerciseExtension {
    void AddRecognitionHints(const NodeMetadata&, std::set<std::string>&) override {}
    bool OnConcluded(const NodeMetadata&, const SpeakingTurnResult& result) override {
        // False refuses the conclusion, and the talk then ends in the fallback option.
        return result.ConclusionPayload != "veto";
    }
};

// The line that was shown before the exercise. A test sets IsPlaying to keep the microphone
// waiting, and reads from CanReplay what the presenter asked for last.
struct PreviousLine final : ISpeakingDialogueLineView {
    void Hide() override {}
    bool IsVoicePlaying() const override { return IsPlaying; }
    void DisableReplay() override { CanReplay = false; }
    void EnableReplay() override { CanReplay = true; }

    bool IsPlaying = false, CanReplay = true;
};

struct TalkFixture : SpeechFixture {
    TalkFixture() {
        UseInterface();
        // Set before the launch, which builds the world with these services in it.
        Overrides = [](Scope& world) {
            world.Register<ScriptedService>().As<IParlavoService>();
            world.Register<TimedVoice>().As<ITtsService>();
            world.Register<CountedSounds>().As<ISfxManager>();
            world.Register<VetoingExtension>().As<ISpeakingExerciseExtension>();
        };
        Launch();
        // The quest can be set only once the world exists. Its node "talk" is the one that Ask
        // names.
        Get<IDialogueNodeSpeakingInfoIndex>().SetQuest({.ResourceId = "chat", .NpcKey = "Bramwell"}, {"talk"});
    }
    // An error that a test expects must be taken by that test, or it fails here.
    ~TalkFixture() override { EXPECT_THAT(Log.TakeErrors(), testing::IsEmpty()); }

    ScriptedService& Service() { return Get<ScriptedService>(); }
    Texts TakeCalls() { return std::exchange(Service().Calls, {}); }

    // Plays the service's part in the opening: the session is reported first, then comes the
    // opening reply, and a few steps let the exercise take it in.
    Task<std::optional<int>> Begin(CancelToken token = {}) {
        const auto run = Ask(token);
        Service().Created.Raise({"session", SessionConfiguration{.UiConfiguration = UiConfiguration{true}}});
        AssistantReply opening = Reply("Hola");
        // Later turns repeat this history, which is why they begin with "rules".
        opening.ChatHistory = {{{"system", "rules"}, {"assistant", "Hola"}}};
        Service().Replies.Raise(opening);
        Step(4);
        return run;
    }
    Task<std::optional<int>> Ask(CancelToken token = {}) {
        // The first option is unavailable and the third is the fallback, known by its text in
        // spite of the blanks around it. Both lie among the others, so a wrong count shows in the
        // Id.
        const std::vector<DialogueOption> options{{.Id = 10, .Text = "hidden", .IsAvailable = false},
                                                  {.Id = 11, .Text = "yes"},
                                                  {.Id = 12, .Text = " FAIL "},
                                                  {.Id = 13, .Text = "no"}};
        return Get<ISpeakingExercisePresenter>().RunAsync(FindObject("PlainMicrophone")->Find<SpeakingExerciseView>(),
                                                          FindObject("SpeakingMedia")->Find<SpeakingMediaUiController>(), Line,
                                                          options, {.NodeName = "talk", .NpcKey = "bramwell"}, "¿Qué tal?",
                                                          token);
    }

    // A whole turn in one message. For a turn in parts, a test clears IsLastMessageInTurn on the
    // earlier ones.
    static AssistantReply Reply(const std::string& text, std::optional<KivoworldPayload> outcome = {}) {
        return {.Anchor = Anchor{1, 2, 3},
                .TtsData = text,
                .TtsText = text,
                .IsLastMessageInTurn = true,
                .SessionUpdates = SessionUpdates{.KivoworldPayload = outcome}};
    }

    const Texts& Spoken() { return Get<TimedVoice>().Said; }
    void TapMicrophone() { Tap(*FindElement("speaking-mic-button")); }
    bool IsMicrophoneOffered() { return FindElement("speaking-mic-button")->IsEnabled(); }
    // The final transcript is in before the second tap, so no Finish goes to the host. The 0.6 s
    // outlast the half second that a take lasts at least, after which the turn is sent.
    void Speak(const std::string& text) {
        TapMicrophone();
        HostHears(text, true);
        TapMicrophone();
        Run(0.6);
    }

    // Shared with the presenter through Ask, so a test can change it while the talk runs.
    std::shared_ptr<PreviousLine> Line = std::make_shared<PreviousLine>();
};
