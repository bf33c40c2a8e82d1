/*
 * Plays the word game as waves of falling tokens. Play awaits PlayWaves, which builds a wave,
 * spawns its tokens one by one, and then waits until none of its correct words is pending.
 * Meanwhile a token that settles comes to HandleTokenSettled, which grades it if it is on the
 * board and lowers the pending count for a correct one. Both share the set of used words, whose
 * size is the score, and the list of tokens not yet graded.
 */
#include "MiniGame/WordSort/WordSortGame.h"

#include "Maths/Random.h"
#include "MiniGame/WordSort/WordToken.h"
#include "Pooling/IPrefabPool.h"
#include "Scene/SceneObject.h"

namespace {

constexpr float SpawnStaggerSeconds = 0.14f, InterWaveDelaySeconds = 0.4f, GradeDisplayDurationSeconds = 0.4f;
constexpr float SpawnSpread = 2.5f;

// Gives how many are still missing.
int TakeRandom(std::vector<std::string> source, int count, std::vector<std::string>& taken) {
    // Each word drawn leaves the source, so no entry is taken twice. Asked for 10 from a source of
    // 7, it takes all 7 and returns 3.
    for (; count > 0 && !source.empty(); --count) {
        const auto word = source.begin() + Random::Shared().Below(int(source.size()));
        taken.push_back(std::move(*word));
        source.erase(word);
    }
    return count;
}

}  // namespace

WordSortGame::WordSortGame(const WordSortConfig& config, IPrefabPool& prefabPool, const Stage& stage,
                           IMiniGameSessionManager& sessionManager, IPublisher<MiniGameScoreChangedSignal>& scores,
                           IPublisher<MiniGameFeedbackSignal>& feedback, const Clocks& clocks)
    : AbstractMiniGame(sessionManager),
      _config(config),
      _prefabPool(prefabPool),
      _stage(stage),
      _scores(scores),
      _feedback(feedback),
      _clocks(clocks) {}

Task<> WordSortGame::SetUp(CancelToken) {
    _correctWords = {_config.CorrectWords.begin(), _config.CorrectWords.end()};
    _scores.Publish({Score(), MaxScore()});
    co_return;
}

Task<MiniGameResult> WordSortGame::Play(CancelToken token) {
    _playing = CancelSource({token});
    const double startTime = _clocks.Game();
    // The end of the time or a quit cancels the token. That ends the waves but not this method, so
    // a result is made from the score so far.
    co_await Quietly(PlayWaves(token));
    _playing.Cancel();
    // Each subscription is dropped before its token returns to the pool, which may deal the same
    // token again.
    for (auto& active : std::exchange(_activeTokens, {})) {
        active.Settling.Dispose();
        ReleaseToken(active.Token);
    }

    // 9 of 12 words give an accuracy of 0.75. Without any correct words no wave is played, and the
    // game counts as won with an accuracy of 1.
    co_return MiniGameResult{.Success = Score() == MaxScore(),
                             .Score = Score(),
                             .MaxScore = MaxScore(),
                             .TimeElapsed = float(_clocks.Game() - startTime),
                             .Accuracy = MaxScore() > 0 ? float(Score()) / float(MaxScore()) : 1};
}

Task<> WordSortGame::PlayWaves(CancelToken token) {
    // With 12 correct words and 5 per wave, the waves bring 5, 5 and 2 of them.
    while (Score() < MaxScore()) {
        const Wave wave = BuildWave();
        // Set before the first token falls, since words can be sorted while the rest of the wave
        // is still coming.
        _correctPendingInWave = wave.CorrectCount;
        for (int index = 0; index < std::ssize(wave.Words); ++index) {
            token.ThrowIfCancelled();
            SpawnToken(wave.Words[index], index < wave.CorrectCount);
            co_await Delay(SpawnStaggerSeconds, token);
        }
        while (_correctPendingInWave > 0) co_await NextFrame(token);
        co_await Delay(InterWaveDelaySeconds, token);
    }
}

WordSortGame::Wave WordSortGame::BuildWave() const {
    std::vector<std::string> unsorted;
    // Needs both ranges sorted, which the sets are.
    std::ranges::set_difference(_correctWords, _usedCorrectWords, std::back_inserter(unsorted));
    Wave wave;
    TakeRandom(std::move(unsorted), _config.CorrectWordsPerWave, wave.Words);
    // Counted before the distractors are added, because PlayWaves takes the words below this index
    // as the correct ones.
    wave.CorrectCount = int(wave.Words.size());

    // Those of earlier waves may still lie there, and come a second time only when there are no others.
    std::vector<std::string> fresh, lying;
    for (const auto& word : _config.DistractorWords) (IsLyingThere(word) ? lying : fresh).push_back(word);
    // If 10 are wanted and 7 are fresh, the missing 3 come from those still lying there.
    const int missing = TakeRandom(std::move(fresh), _config.DistractorWordsPerWave, wave.Words);
    TakeRandom(std::move(lying), missing, wave.Words);
    return wave;
}

bool WordSortGame::IsLyingThere(const std::string& word) const {
    return std::ranges::any_of(_activeTokens,
                               [&](const ActiveToken& active) { return active.Token && active.Token->Word() == word; });
}

void WordSortGame::SpawnToken(const std::string& word, bool isCorrect) {
    const Transform& spawn = _stage.SpawnPoint->GetTransform();
    const auto spread = [] { return Random::Shared().Between(-SpawnSpread, SpawnSpread); };
    const Vector3 offset{spread(), 0, spread()};
    auto& token = *_prefabPool.Get(_stage.TokenPrefab, spawn.Position() + offset, spawn.Rotation()).Find<WordToken>();
    token.Setup(word, isCorrect);
    _activeTokens.push_back({token, token.Settled.Subscribe(*this, [this, &token] { HandleTokenSettled(token); })});
}

void WordSortGame::HandleTokenSettled(WordToken& token) {
    const auto active = std::ranges::find(_activeTokens, Ref(token), &ActiveToken::Token);
    // A token put down beside the board stays in the list with its subscription, so it can be
    // dragged and judged again.
    if (active == _activeTokens.end() || !IsOnBoard(token.GetTransform().Position())) return;
    active->Settling.Dispose();
    _activeTokens.erase(active);

    if (token.IsCorrect()) {
        _usedCorrectWords.insert(token.Word());
        // Only correct words count towards the end of a wave. A wrong one is graded and removed
        // too, but leaves the score as it was.
        --_correctPendingInWave;
    }
    token.ApplyGradeVisual(token.IsCorrect());
    _feedback.Publish({token.IsCorrect()});
    _scores.Publish({Score(), MaxScore()});
    ReleaseAfterGrade(token).Forget();
}

// However high above it, since the token may lie on others.
bool WordSortGame::IsOnBoard(const Vector3& position) const {
    const Bounds board = _stage.Board->WorldBounds();
    // With the board's top at 1, a token at height 3 is tested at height 1. One below the board's
    // bottom stays outside.
    return board.Contains({position.x, std::min(position.y, board.Max.y), position.z});
}

Task<> WordSortGame::ReleaseAfterGrade(Ref<WordToken> token) {
    co_await Delay(GradeDisplayDurationSeconds, _playing);
    ReleaseToken(token);
}

void WordSortGame::ReleaseToken(const Ref<WordToken>& token) {
    if (token) _prefabPool.Release(&token->Object());
}
