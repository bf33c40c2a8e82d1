#pragma once
#include "Audio/AudioAssets.h"
#include "Injection/Named.h"
#include "Messaging/MessageChannel.h"
#include "Speaking/Conversation/ISpeakingConversation.h"
#include "Speaking/ISpeakingExercisePresenter.h"
#include "Speaking/SpeakingSignals.h"

class IDialogueNodeSpeakingInfoIndex;
class IKivoWorldTrackingCoordinator;
class INpcDisplayNames;
class ISfxManager;
class IShopManager;
class ISpeakingCaptionSettings;
class ISpeakingExerciseExtension;
class ISpeakingVoiceService;
class ITtsService;

// Lets the learner and the character speak in turns until the conversation comes to a conclusion, which picks one of the node's
// options. The learner's turn is in SpeakingExercisePresenter.Turn.cpp.
//
// Tokens hang under one another: the caller's, the exercise's (a termination cancels it), and the turn's, under which hang the
// limit of the recording and all that waits for the learner.
class SpeakingExercisePresenter final : public Living, public ISpeakingExercisePresenter {
public:
    SpeakingExercisePresenter(ISpeakingVoiceService& voiceService, ITtsService& ttsService, IShopManager& shopManager,
                              IDialogueNodeSpeakingInfoIndex& speakingInfoIndex,
                              const std::vector<ISpeakingExerciseExtension*>& extensions,
                              IPublisher<SpeakingExerciseStartedSignal>& started,
                              IPublisher<SpeakingExerciseCompletedSignal>& completed, IPublisher<WordsSpokenSignal>& wordsSpoken,
                              IKivoWorldTrackingCoordinator& trackingCoordinator, ISfxManager& sfxManager,
                              Named<"correctAnswerSfx", Asset<SfxAsset>> correctAnswerSfx, INpcDisplayNames& npcDisplayNames,
                              ISpeakingCaptionSettings& captionSettings, const Clocks& clocks);

    Task<std::optional<int>> RunAsync(Ref<ISpeakingExerciseView> view, Ref<ISpeakingMediaView> speakingMediaView,
                                      std::shared_ptr<ISpeakingDialogueLineView> lineView, std::vector<DialogueOption> options,
                                      NodeMetadata node, std::optional<std::string> prevLine, CancelToken token) override;
    void EnsureConversationInitialized(const NodeMetadata& node, CancelToken token) override;
    void CloseUnusedConversation() override { CleanupConversation(); }

    static int CountWords(const std::string& text);

private:
    static constexpr float TurnResponseTimeoutSeconds = 60, MinimumRecordingSeconds = 0.5f;

    // What a turn of the learner came to, besides an answer.
    struct Repeat {};        // they want to hear the last answer again
    struct Decline {};       // they go on without speaking
    struct Silence {};       // the recogniser heard nothing
    struct NoMicrophone {};  // the recording failed
    struct Failure {};       // the answer didn't come in time
    using TurnOutcome = std::variant<SpeakingTurnResult, Repeat, Decline, Silence, NoMicrophone, Failure>;

    // All that belongs to one run of a node.
    struct Exercise {
        Ref<ISpeakingExerciseView> View;
        Ref<ISpeakingMediaView> Media;
        std::shared_ptr<ISpeakingDialogueLineView> Line;
        NodeMetadata Node;
        std::vector<std::string> ContextualStrings;
        CancelToken Token;
        CancelSource Termination;

        ::NpcKey NpcKey = ::NpcKey::None;
        std::vector<int> CandidateIds = {};
        std::optional<int> FallbackId = {};
        int DialogueRun = 0;
        ISpeakingConversation* Conversation = nullptr;
        std::vector<Subscription> Subscriptions = {};
        std::vector<NpcReplyRef> DisplayedReplies = {};  // none before the first answer
        Completion<> ReplayRequested = {}, SpeakingDeclined = {};
        // What the learner has said, until it is answered. It outlasts replays, and ends with its token.
        std::optional<Task<TurnOutcome>> Submission = {};
        CancelSource SubmissionEnd = {};
        bool IsRecording = false, IsTerminated = false, HasSucceeded = false;
    };
    using ExerciseRef = std::shared_ptr<Exercise>;

    SpeakingConversationConfig BuildConversationConfig(const NodeMetadata& node) const;
    Task<> WaitForConversationInitializedAsync(SpeakingConversationConfig config, CancelToken token);
    void CleanupConversation();

    std::vector<std::string> CollectRecognitionHints(const NodeMetadata& node) const;
    void SetUp(Exercise& exercise);
    bool TakeConversation(const ExerciseRef& exercise);
    Task<std::optional<int>> RunMultiTurnAsync(ExerciseRef exercise, std::optional<std::string> prevLine);
    Task<> PlayRepliesAsync(ExerciseRef exercise, bool isReplay);
    std::optional<int> Conclude(Exercise& exercise, const SpeakingTurnResult& turn);
    void CleanUp(Exercise& exercise);

    Task<TurnOutcome> RunPlayerTurnAsync(ExerciseRef exercise);
    static Task<TurnOutcome> AnswerAsync(ExerciseRef exercise, CancelToken token);
    static Task<TurnOutcome> ReplayAsync(ExerciseRef exercise, CancelToken token);
    static Task<TurnOutcome> DeclineAsync(ExerciseRef exercise, CancelToken token);
    Task<TurnOutcome> SpeakAsync(ExerciseRef exercise, CancelToken token);
    Task<> WaitForMicTapWhileNpcSilentAsync(ExerciseRef exercise, CancelToken token);
    Task<> RecordAsync(ExerciseRef exercise, CancelToken token);
    Task<> WaitForEndOfRecordingAsync(ExerciseRef exercise, CancelToken token);
    Task<TurnOutcome> SubmitAsync(ExerciseRef exercise, CancelToken token);

    ISpeakingVoiceService& _voiceService;
    ITtsService& _ttsService;
    IShopManager& _shopManager;
    IDialogueNodeSpeakingInfoIndex& _speakingInfoIndex;
    const std::vector<ISpeakingExerciseExtension*> _extensions;
    IPublisher<SpeakingExerciseStartedSignal>& _started;
    IPublisher<SpeakingExerciseCompletedSignal>& _completed;
    IPublisher<WordsSpokenSignal>& _wordsSpoken;
    IKivoWorldTrackingCoordinator& _trackingCoordinator;
    ISfxManager& _sfxManager;
    const Asset<SfxAsset> _correctAnswerSfx;
    INpcDisplayNames& _npcDisplayNames;
    ISpeakingCaptionSettings& _captionSettings;
    const Clocks& _clocks;

    ISpeakingConversation* _conversation = nullptr;  // opened for the coming or running exercise
    int _openings = 0;                               // tells the uses of the one conversation apart
    CancelCallback _cleanUpOnCancel;
};
