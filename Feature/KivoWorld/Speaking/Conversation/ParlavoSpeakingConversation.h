#pragma once
#include "Conversation/IParlavoService.h"
#include "Messaging/MessageChannel.h"
#include "Speaking/Conversation/ISpeakingConversation.h"
#include "Speaking/SpeakingSignals.h"
#include "Tasks/Lifetime.h"
#include "Tasks/TaskQueue.h"

class IContentDebugSettings;
class ILanguageManager;
class ISpeakingTranscriptProvider;
struct AIApiConfig;
struct ParlavoVoiceMap;

// Holds each exercise as one session of the conversation service. The service speaks first; that opening turn isn't shown, but
// it brings the anchor and the chat history that the learner's turns are sent with.
class ParlavoSpeakingConversation final : public Living, public ISpeakingConversation {
public:
    ParlavoSpeakingConversation(IParlavoService& parlavoService, ISpeakingTranscriptProvider& transcriptProvider,
                                ILanguageManager& languageManager, const AIApiConfig& apiConfig, const ParlavoVoiceMap& voiceMap,
                                IPublisher<ShowErrorSignal>& showError, IContentDebugSettings& contentDebug)
        : _parlavoService(parlavoService),
          _transcriptProvider(transcriptProvider),
          _languageManager(languageManager),
          _apiConfig(apiConfig),
          _voiceMap(voiceMap),
          _showError(showError),
          _contentDebug(contentDebug) {}
    void Dispose();

    Event<>& OnRecordingStarted() override;
    Event<>& OnCaptureFailed() override;
    Event<std::string>& OnTerminated() override { return _onTerminated; }
    Event<Transcription>& OnTranscribed() override { return _onTranscribed; }
    bool IsTerminated() const override { return _session.IsTerminated; }
    float MaxRecordingDuration() const override;

    Task<> InitializeConversation(SpeakingConversationConfig config, CancelToken token) override;
    void CloseConversation() override;
    void StartRecording(std::vector<std::string> contextualStrings) override;
    void CancelRecording() override;
    void InjectPreviousLine(const std::string& line) override;
    Task<SpokenTurn> StopAndAdvanceAsync(CancelToken token) override;
    Task<SpeakingTurnResult> AnswerAsync(CancelToken token) override;

private:
    using AwaitedHints = std::shared_ptr<Completion<std::optional<HintPayload>>>;
    // Completes with the detail of a termination, or with nothing when the turn has come. Its waiter may have been cancelled by
    // the same termination, so a failure would go unobserved.
    using AwaitedOpening = std::shared_ptr<Completion<std::optional<std::string>>>;

    struct Message {
        AssistantReply Reply;
        AwaitedHints Hints = nullptr;
    };
    using Answer = std::vector<Message>;

    // What is known of the present session, or of the last one until the next begins.
    struct Session {
        CancelSource Source;
        NpcKey Npc = NpcKey::None;
        std::string Id;
        std::optional<::Anchor> Anchor;
        std::optional<IParlavoService::ChatHistory> ChatHistory;
        std::string Transcription;  // what the learner said last
        Answer Arriving;            // until its last message has come
        Answer Latest;              // whose hints may still come
        TaskQueue<Answer> Answers;  // that nobody has taken yet
        std::optional<std::string> PendingPreviousLine;
        bool IsInConversation = false;
        bool IsClosing = false;  // by our own wish, so its end is no termination
        bool IsTerminated = false;
        bool HasOpened = false;
        bool HasHintedCaptions = false;
    };

    void EnsureSession(const SpeakingConversationConfig& config, const CancelToken& token);
    void ListenToService();
    void UndoSession();
    // Also tells the learner, who can't know why the character falls silent.
    void Lose(const std::string& reason, const std::string& detail);
    void Terminate(const std::string& reason, const std::string& detail);

    void HandleSessionCreated(const SessionCreated& created);
    void HandleAssistantReply(const AssistantReply& reply);
    void HandleCaptionsAnnotated(const CaptionsAnnotated& annotated);
    void HandleError(const ErrorMessage& error);

    void AwaitCaptionHints();
    Task<> ExpireCaptionHints(AwaitedHints hints, CancelToken token);
    void ClearCaptionHints();

    Task<> WaitForOpeningAsync(CancelToken token);
    void SendTurn(const std::string& transcription);
    SpeakingTurnResult BuildTurnResult(const Answer& answer) const;
    void EndSession();

    IParlavoService& _parlavoService;
    ISpeakingTranscriptProvider& _transcriptProvider;
    ILanguageManager& _languageManager;
    const AIApiConfig& _apiConfig;
    const ParlavoVoiceMap& _voiceMap;
    IPublisher<ShowErrorSignal>& _showError;
    IContentDebugSettings& _contentDebug;
    Event<std::string> _onTerminated;
    Event<Transcription> _onTranscribed;

    Session _session;
    bool _initialized = false;
    Lifetime _listening{*this};
    CancelCallback _closeOnCancel;
    AwaitedOpening _openingTurn;
};
