/*
 * Declares the counter behind a session's statistics, its completion and the record for the host.
 * What belongs to one session sits in a single struct, so that one assignment resets it when the
 * key changes. The quest list is kept outside it, and the task totals are computed from that list
 * on demand.
 */
#pragma once
#include "Dialogue/PostDialogueSignals.h"
#include "Injection/EntryPoints.h"
#include "Messaging/MessageChannel.h"
#include "PlayerState/XpSignals.h"
#include "Quest/QuestSignals.h"
#include "Session/ISessionProgress.h"
#include "Speaking/SpeakingSignals.h"

#include <set>

class IDailyContentLoader;
class IKivoWorldTrackingCoordinator;
class IPlayerStateReader;

class SessionProgress final : public ISessionProgress, public IInitializable, public Living {
public:
    SessionProgress(ISubscriber<QuestListChangedSignal>& questLists, ISubscriber<PostDialogueQuestCompletedSignal>& completions,
                    ISubscriber<WordsSpokenSignal>& wordsSpoken, ISubscriber<XpEarnedSignal>& xpEarned,
                    IDailyContentLoader& contentLoader, IPlayerStateReader& playerState, IKivoWorldTrackingCoordinator& tracking)
        : _questLists(questLists),
          _completions(completions),
          _wordsSpoken(wordsSpoken),
          _xpEarned(xpEarned),
          _contentLoader(contentLoader),
          _playerState(playerState),
          _tracking(tracking) {}
    void Initialize() override;

    SessionStats Stats() const override;
    Event<>& CompletionReady() override { return _completionReady; }
    // A request counts even while tasks are open.
    bool IsCompletionPending() const override { return _session.CompletionPending || _session.CompletionRequested; }
    bool IsCompletionRequested() const override { return _session.CompletionRequested; }
    void RequestCompletion() override;
    bool TryConsumeQuestCompletion() override;
    // Clears only the id. The counts run on, so the next record holds the totals of the whole
    // session and not just what was added.
    void ConsumeNativeSessionEnd() override { _session.CompletionId.clear(); }
    std::optional<KivoWorldSessionEndPayload> TryGetNativeSessionEnd() const override;

private:
    // Compared as a whole: another learner, course or day means another session.
    struct SessionKey {
        std::int64_t UserId = 0;
        std::string CourseId, DayId;
        bool operator==(const SessionKey&) const = default;
    };
    // All that starts afresh with another key.
    struct Session {
        std::int64_t Xp = 0;
        // Starts at 0 and not absent, because an absent base is never added to.
        std::optional<std::int64_t> BaseXp = 0;  // absent once an award came without one
        int Words = 0;
        // Quest keys of completed quests other than chats. Their number goes into the record,
        // while Stats counts from the quest list.
        std::set<std::string> CompletedTasks;
        std::string CompletionId;  // empty while the host has nothing new to hear
        // The first is set by a quest list, the second by the completion signal that follows it,
        // and the third by a request. Only the last two make a completion pending.
        bool TasksCompletedDuringSession = false, CompletionPending = false, CompletionRequested = false;
    };

    void OnContentLoaded();
    // Withdraws a completion that wasn't consumed yet if the new list has an open task or no
    // tasks.
    void OnQuestListChanged(const std::vector<QuestEntry>& quests);
    void OnQuestCompleted(const QuestDefinition& quest);
    void OnXpEarned(const XpEarnedSignal& earned);
    // Opens a record for the host if none is open.
    void MarkSessionEndPending();

    ISubscriber<QuestListChangedSignal>& _questLists;
    ISubscriber<PostDialogueQuestCompletedSignal>& _completions;
    ISubscriber<WordsSpokenSignal>& _wordsSpoken;
    ISubscriber<XpEarnedSignal>& _xpEarned;
    IDailyContentLoader& _contentLoader;
    IPlayerStateReader& _playerState;
    IKivoWorldTrackingCoordinator& _tracking;

    Event<> _completionReady;
    // The latest list as received, replaced as a whole by the next one.
    std::vector<QuestEntry> _quests;
    // Its day stays empty until content with a date and a learner are both known, and no record is
    // given out before that.
    SessionKey _key;
    Session _session{};
};
