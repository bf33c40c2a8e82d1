/*
 * Runs a round of spoken flashcards: it prepares the deck and microphone, shows the cards, and
 * takes them one by one through listening, answering and grading. A missed card may join the end
 * of the round. One round runs at a time, and its clean-up follows however it ended. Skip and
 * microphone requests come in from outside and act on the current card and microphone.
 */
#include "Flashcards/FlashcardDrillController.h"

#include "Audio/ISfxManager.h"
#include "Common/Errors.h"
#include "Flashcards/FlashcardDeckView.h"
#include "Flashcards/FlashcardStage.h"
#include "Foundation/KivoWorldLog.h"
#include "Foundation/TaskFailures.h"
#include "Language/LanguageManager.h"
#include "Npc/INpcManager.h"
#include "Npc/NpcController.h"
#include "Records/EnumNames.h"
#include "Scene/SceneObject.h"
#include "Speaking/Capture/ISpeakingTranscriptProvider.h"
#include "Tasks/Finally.h"
#include "Tasks/WhenAll.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Limits the cards dealt at the start. Missed ones may lengthen the round beyond it.
constexpr std::size_t MaxCardsPerRound = 8;
constexpr int MaxMissesPerCard = 3;
constexpr NpcKey DrillNpc = NpcKey::Kivo;
constexpr float CardTimeoutSeconds = 10;

// Keeps the order of first appearance. A word can occur twice in the deck with different
// translations, but is listed once.
std::vector<std::string> DistinctTargetWords(const std::vector<VocabularyPair>& pairs) {
    std::vector<std::string> words;
    for (const auto& pair : pairs)
        if (std::ranges::find(words, pair.TargetWord) == words.end()) words.push_back(pair.TargetWord);
    return words;
}

}  // namespace

FlashcardDrillController::FlashcardDrillController(
    ISpeakingTranscriptProvider& transcriptProvider, ISpeechLexemeGrader& lexemeGrader, ISfxManager& sfxManager,
    Named<"correctAnswerSfx", Asset<SfxAsset>> correctAnswerSfx, IVocabularyDeckSource& deckSource,
    ILanguageManager& languageManager, INpcManager& npcManager, ISubscriber<FlashcardSkipRequestedSignal>& skipRequested,
    ISubscriber<FlashcardMicToggleRequestedSignal>& micToggleRequested, IPublisher<FlashcardDrillStartedSignal>& drillStarted,
    IPublisher<FlashcardDrillCompletedSignal>& drillCompleted, IPublisher<FlashcardDrillMicStateChangedSignal>& micState,
    const Clocks& clocks)
    : _transcriptProvider(transcriptProvider),
      _lexemeGrader(lexemeGrader),
      _sfxManager(sfxManager),
      _correctAnswerSfx(std::move(correctAnswerSfx.Value)),
      _deckSource(deckSource),
      _languageManager(languageManager),
      _npcManager(npcManager),
      _skipRequested(skipRequested),
      _micToggleRequested(micToggleRequested),
      _drillStarted(drillStarted),
      _drillCompleted(drillCompleted),
      _micState(micState),
      _clocks(clocks) {}

void FlashcardDrillController::Start() {
    _skipRequested.Subscribe(*this, [this](const FlashcardSkipRequestedSignal&) { HandleSkipRequested(); });
    _micToggleRequested.Subscribe(*this, [this](const FlashcardMicToggleRequestedSignal&) { HandleMicToggleRequested(); });
}

void FlashcardDrillController::Dispose() {
    if (_mic) _mic->Dispose();
    // This empties _stage and _deck, so a clean-up that still follows finds nothing left to
    // release.
    ReleaseStageAsync(Ended()).Forget();
}

Task<> FlashcardDrillController::RunRoundAsync(bool translate, CancelToken cancellation) {
    // A refused call returns before the guard below exists, so it can't clear the flag of the
    // round that is running.
    if (std::exchange(_isRunning, true)) {
        KivoWorldLog.Error("[Flashcards] Round requested while another round is running");
        co_return;
    }
    const Finally done([this] { _isRunning = false; });
    const CancelSource round({Ended(), cancellation});
    const auto playing = PlayRoundAsync(translate, round);
    // The round is awaited twice: here only for its end, and after the clean-up for its outcome,
    // so a failure or cancellation reaches the caller once everything is released.
    co_await Settled(playing);
    co_await CleanUpAsync(round);
    co_await playing;
}

bool FlashcardDrillController::PrepareRound() {
    _roundPairs = _deckSource.Pairs();
    if (_roundPairs.size() > MaxCardsPerRound) _roundPairs.resize(MaxCardsPerRound);
    if (_roundPairs.empty()) {
        KivoWorldLog.Warning("[Flashcards] Round requested but the vocabulary deck is empty");
        return false;
    }
    const auto* host = _npcManager.TryGetNpcControllerForKey(DrillNpc);
    _stage = host ? host->Object().Find<FlashcardStage>() : nullptr;
    if (!_stage) {
        KivoWorldLog.Error(fmt::format("[Flashcards] No {} on {}", "FlashcardStage", EnumName(DrillNpc)));
        return false;
    }
    _deck = _stage->Deck();
    // Made anew for each round, because the language and the words to expect may differ. A refused
    // round never gets this far and has no microphone.
    _mic = MakeShared<FlashcardDrillMic>(*this, _transcriptProvider, _micState, _clocks, CardTimeoutSeconds,
                                         LanguageCodeExtensions::ToLowerTag(_languageManager.LearningLanguageCode()),
                                         DistinctTargetWords(_roundPairs));
    return true;
}

Task<> FlashcardDrillController::PlayRoundAsync(bool translate, CancelToken token) {
    if (!PrepareRound()) co_return;
    co_await _stage->EnterAsync(token);
    co_await Deck().ShowAsync(_roundPairs, translate, token);
    // Set before the signal, so that a listener can already toggle the microphone.
    _roundActive = true;
    _drillStarted.Publish({translate});
    KivoWorldLog.Info(
        fmt::format("[Flashcards] Round started ({} cards, translate: {})", _roundPairs.size(), translate ? "True" : "False"));

    std::optional<Task<>> pendingGrade;
    // The size is read again on each pass because Grade may append. A miss on the last of 8 cards
    // makes it 9, and the loop goes on.
    for (_currentCardIndex = 0; _currentCardIndex < _roundPairs.size(); ++_currentCardIndex) {
        // This must be a copy: appending to _roundPairs can move its elements, and a reference
        // into it would dangle inside Grade.
        const VocabularyPair pair = _roundPairs[_currentCardIndex];
        // Listening to this card begins before the verdict on the previous one has finished, so a
        // quick learner's first words aren't lost.
        const Card card = Listen(pair, token);
        if (pendingGrade) co_await *pendingGrade;
        token.ThrowIfCancelled();
        co_await AnswerAsync(card, pair.TargetWord, token);
        pendingGrade = Grade(card->Matched(), pair, token);
    }
    if (pendingGrade) co_await *pendingGrade;
    KivoWorldLog.Info("[Flashcards] Round finished");
}

FlashcardDrillController::Card FlashcardDrillController::Listen(const VocabularyPair& pair, const CancelToken& token) {
    const Card card = _currentCard = MakeShared<FlashcardCardGrader>(
        *this, _lexemeGrader, pair, Deck().IncorrectGradeDelaySeconds(), Deck().PrefixMatchGradeDelaySeconds(), token);
    Mic().Listen(card);
    return card;
}

Task<> FlashcardDrillController::AnswerAsync(Card card, std::string word, CancelToken token) {
    KivoWorldLog.Debug(fmt::format("[Flashcards] Card {}/{}: say \"{}\"", _currentCardIndex + 1, _roundPairs.size(), word));
    co_await Mic().AnswerAsync(card, token);
    if (!card->IsDecided()) {
        // The card is still open after the take, so its speech is graded now. Whichever comes
        // first ends the wait, a decision on the card or the end of grading, and the rest is
        // canceled.
        CancelSource grading({token});  // a skip doesn't wait for the host
        const auto graded = GradeSpeechAsync(card, word, grading);
        co_await WhenAny({card->Decision(), graded});
        grading.Cancel();
    }
    Mic().EndTake();
    // From here a skip finds no card until the next one is listened to.
    _currentCard.reset();
    KivoWorldLog.Debug("[Flashcards] \"" + word + "\" graded " + (card->Matched() ? "correct" : "incorrect"));
}

Task<> FlashcardDrillController::GradeSpeechAsync(Card card, std::string word, CancelToken token) {
    // Partial results are stopped and those under way awaited before the final transcript is
    // fetched, so that a late partial can't compete with the final grade.
    card->SuspendPartialGrading();
    co_await card->PartialsSettled().Until(token);
    const Transcription final = co_await Mic().FinishAsync(token);
    if (final.HasText()) co_return co_await card->GradeFinalAsync(final, token);
    KivoWorldLog.Debug("[Flashcards] No speech heard for \"" + word + "\"");
    // Silence counts as a miss.
    card->ForceGrade(false);
}

// Not a coroutine: the sound, the extra card and the emote happen during the call, and only the
// deck's verdict is left to await. The loop therefore sees an appended card at once.
Task<> FlashcardDrillController::Grade(bool matched, const VocabularyPair& pair, const CancelToken& token) {
    const auto isSame = [&](const VocabularyPair& other) {
        return other.TargetWord == pair.TargetWord && other.NativeTranslation == pair.NativeTranslation;
    };
    if (matched) {
        _sfxManager.Play(_correctAnswerSfx);
    } else if (std::ranges::count_if(_roundPairs, isSame) < MaxMissesPerCard) {
        // The count includes the card just missed. A pair dealt once comes back after its first
        // and second miss, but not after its third, so 8 different pairs make at most 24 cards.
        _roundPairs.push_back(pair);
        Deck().AppendCard(pair);
    }
    if (_stage) _stage->PlayGradeEmote(matched);
    return Deck().GradeAsync(matched, token);
}

Task<> FlashcardDrillController::CleanUpAsync(CancelToken token) {
    // The member is emptied first, so a toggle request during disposal finds no microphone.
    if (const auto mic = std::exchange(_mic, nullptr)) mic->Dispose();
    Guarded([this] { _transcriptProvider.CancelRecording(); }, "Ending the recording");
    _roundPairs.clear();
    _currentCard.reset();
    // Completion is announced only for a round that became active. One that failed while
    // preparing, entering or showing its cards ends without this signal.
    if (std::exchange(_roundActive, false)) _drillCompleted.Publish({});
    co_await ReleaseStageAsync(token);
}

Task<> FlashcardDrillController::ReleaseStageAsync(CancelToken token) {
    // The guard owns the stage from here, so it exits after the deck is hidden, even if hiding
    // fails. A second call finds both members empty and does nothing.
    const Finally exit([stage = std::exchange(_stage, nullptr)] {
        if (stage) stage->Exit();
    });
    if (const auto deck = std::exchange(_deck, nullptr).Lock()) co_await Quietly(deck->HideAsync(token));
}

FlashcardDeckView& FlashcardDrillController::Deck() const {
    if (!_deck) throw InvalidOperation("The flashcard deck isn't available");
    return *_deck;
}

FlashcardDrillMic& FlashcardDrillController::Mic() const {
    if (!_mic) throw InvalidOperation("No flashcard round is active");
    return *_mic;
}

bool FlashcardDrillController::GradeCurrentCard(bool correct) {
    const Card card = _currentCard;
    // A card that isn't presented yet or is already decided stays as it is, and the caller learns
    // that nothing was graded.
    if (!card || !card->IsPresented() || card->IsDecided()) return false;
    card->ForceGrade(correct);
    return true;
}

void FlashcardDrillController::HandleSkipRequested() {
    // A skip is graded like a wrong answer, so the card may be dealt again later in the round.
    if (GradeCurrentCard(false)) KivoWorldLog.Debug("[Flashcards] Card skipped by the player");
}

void FlashcardDrillController::HandleMicToggleRequested() {
    // The local copy keeps the microphone alive if toggling it leads to the end of the round.
    const auto mic = _mic;
    if (!_roundActive || !mic) return;
    mic->Toggle();
    KivoWorldLog.Debug(fmt::format("[Flashcards] Mic turned {} by the player", mic->IsOn() ? "on" : "off"));
}
