/*
 * Declares the word game and what it keeps while playing. The base class calls SetUp, then Play,
 * with the duration from Settings as the time limit. A word moves from a Wave to an ActiveToken
 * when it is spawned, and leaves that list once it is graded, or when play ends.
 */
#pragma once
#include "Assets/Asset.h"
#include "Maths/Vector.h"
#include "Messaging/MessageChannel.h"
#include "MiniGame/AbstractMiniGame.h"
#include "MiniGame/WordSort/WordSortConfig.h"
#include "Scene/Template.h"

#include <list>
#include <set>

class Collider;
class IPrefabPool;
class SceneObject;
class WordToken;

// Words fall in waves, and the learner drags those of the topic onto the board. A wave ends when all of those are there.
class WordSortGame final : public AbstractMiniGame {
public:
    struct Stage {
        Ref<SceneObject> SpawnPoint;
        Asset<Template> TokenPrefab;
        Ref<Collider> Board;
    };

    WordSortGame(const WordSortConfig& config, IPrefabPool& prefabPool, const Stage& stage,
                 IMiniGameSessionManager& sessionManager, IPublisher<MiniGameScoreChangedSignal>& scores,
                 IPublisher<MiniGameFeedbackSignal>& feedback, const Clocks& clocks);

protected:
    // A duration of 0 means a game without a timer.
    MiniGameSettings Settings() const override { return {_config.GameDurationSeconds}; }
    Task<> SetUp(CancelToken token) override;
    Task<MiniGameResult> Play(CancelToken token) override;

private:
    struct Wave {
        std::vector<std::string> Words;  // the correct ones first
        int CorrectCount = 0;
    };
    struct ActiveToken {
        Ref<WordToken> Token;
        Subscription Settling;
    };

    // The score is the number of different correct words on the board so far, so it can't count
    // one twice.
    int Score() const { return int(_usedCorrectWords.size()); }
    int MaxScore() const { return int(_correctWords.size()); }

    Task<> PlayWaves(CancelToken token);
    Wave BuildWave() const;
    bool IsLyingThere(const std::string& word) const;
    void SpawnToken(const std::string& word, bool isCorrect);
    void HandleTokenSettled(WordToken& token);
    bool IsOnBoard(const Vector3& position) const;
    Task<> ReleaseAfterGrade(Ref<WordToken> token);
    void ReleaseToken(const Ref<WordToken>& token);

    // Kept by reference, as is the stage, so both must outlive the game.
    const WordSortConfig& _config;
    IPrefabPool& _prefabPool;
    const Stage& _stage;
    IPublisher<MiniGameScoreChangedSignal>& _scores;
    IPublisher<MiniGameFeedbackSignal>& _feedback;
    const Clocks& _clocks;

    // A word listed twice in the config is one entry here, and counts once in the maximum score.
    std::set<std::string> _correctWords, _usedCorrectWords;
    std::list<ActiveToken> _activeTokens;
    int _correctPendingInWave = 0;
    CancelSource _playing;
};
