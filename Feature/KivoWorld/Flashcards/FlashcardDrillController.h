#pragma once
#include "Audio/AudioAssets.h"
#include "Flashcards/FlashcardDrillMic.h"
#include "Flashcards/IFlashcardDrillController.h"
#include "Injection/EntryPoints.h"
#include "Injection/Named.h"

class FlashcardDeckView;
class FlashcardStage;
class ILanguageManager;
class INpcManager;
class ISfxManager;

// Runs a round of spoken flashcards on the mascot's stage. A missed word comes again at the back of the deck. While the deck
// shows the verdict on one card, the microphone already listens for the next.
class FlashcardDrillController final : public Living, public IFlashcardDrillController, public IStartable {
public:
    FlashcardDrillController(ISpeakingTranscriptProvider& transcriptProvider, ISpeechLexemeGrader& lexemeGrader,
                             ISfxManager& sfxManager, Named<"correctAnswerSfx", Asset<SfxAsset>> correctAnswerSfx,
                             IVocabularyDeckSource& deckSource, ILanguageManager& languageManager, INpcManager& npcManager,
                             ISubscriber<FlashcardSkipRequestedSignal>& skipRequested,
                             ISubscriber<FlashcardMicToggleRequestedSignal>& micToggleRequested,
                             IPublisher<FlashcardDrillStartedSignal>& drillStarted,
                             IPublisher<FlashcardDrillCompletedSignal>& drillCompleted,
                             IPublisher<FlashcardDrillMicStateChangedSignal>& micState, const Clocks& clocks);
    void Start() override;
    void Dispose();

    Task<> RunRoundAsync(bool translate, CancelToken cancellation) override;
    // Decides the card that is on show without speech. False when there is none to decide.
    bool GradeCurrentCard(bool correct);

private:
    using Card = FlashcardDrillMic::Card;

    bool PrepareRound();
    Task<> PlayRoundAsync(bool translate, CancelToken token);
    Task<> CleanUpAsync(CancelToken token);
    Task<> ReleaseStageAsync(CancelToken token);

    Card Listen(const VocabularyPair& pair, const CancelToken& token);
    Task<> AnswerAsync(Card card, std::string word, CancelToken token);
    Task<> GradeSpeechAsync(Card card, std::string word, CancelToken token);
    Task<> Grade(bool matched, const VocabularyPair& pair, const CancelToken& token);
    FlashcardDeckView& Deck() const;
    FlashcardDrillMic& Mic() const;

    void HandleSkipRequested();
    void HandleMicToggleRequested();

    ISpeakingTranscriptProvider& _transcriptProvider;
    ISpeechLexemeGrader& _lexemeGrader;
    ISfxManager& _sfxManager;
    const Asset<SfxAsset> _correctAnswerSfx;
    IVocabularyDeckSource& _deckSource;
    ILanguageManager& _languageManager;
    INpcManager& _npcManager;
    ISubscriber<FlashcardSkipRequestedSignal>& _skipRequested;
    ISubscriber<FlashcardMicToggleRequestedSignal>& _micToggleRequested;
    IPublisher<FlashcardDrillStartedSignal>& _drillStarted;
    IPublisher<FlashcardDrillCompletedSignal>& _drillCompleted;
    IPublisher<FlashcardDrillMicStateChangedSignal>& _micState;
    const Clocks& _clocks;

    Ref<FlashcardStage> _stage;
    Ref<FlashcardDeckView> _deck;
    std::shared_ptr<FlashcardDrillMic> _mic;
    Card _currentCard;
    std::vector<VocabularyPair> _roundPairs;  // grows with each pair that is dealt again
    std::size_t _currentCardIndex = 0;
    bool _isRunning = false;
    bool _roundActive = false;  // from the started signal to the completed one
};
