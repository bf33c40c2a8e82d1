/*
 * Gathers XP, words and finished tasks from signals into the state of one session, which belongs
 * to a learner, a course and a day. Completion through tasks takes two steps: a quest list shows
 * that the last open task is done, and the quest's completion signal then makes it pending and
 * raises the event. Separately, earning XP or completing a quest opens a record for the host,
 * marked by a completion id. When loaded content gives another key, the session state starts again
 * from zero.
 */
#include "Session/SessionProgress.h"

#include "Content/DailyContentLoader.h"
#include "Foundation/Uuid.h"
#include "PlayerState/IPlayerStateReader.h"
#include "Tracking/IKivoWorldTrackingCoordinator.h"

#include <fmt/format.h>

void SessionProgress::Initialize() {
    _contentLoader.ContentLoaded().Subscribe(*this, [this] { OnContentLoaded(); });
    // Content may be there already. This also sets the key before the subscriptions below start
    // counting.
    OnContentLoaded();
    _questLists.Subscribe(*this, [this](const auto& list) { OnQuestListChanged(list.Quests); });
    _completions.Subscribe(*this, [this](const auto& completed) { OnQuestCompleted(completed.Definition); });
    _wordsSpoken.Subscribe(*this, [this](const auto& words) { _session.Words += words.Count; });
    _xpEarned.Subscribe(*this, [this](const auto& earned) { OnXpEarned(earned); });
}

SessionStats SessionProgress::Stats() const {
    SessionStats stats{.Xp = _session.Xp, .WordsUsed = _session.Words};
    for (const QuestEntry& quest : _quests) {
        // Chats and quests without a state count neither as done nor as part of the total.
        if (quest.IsChat() || quest.State == QuestState::None) continue;
        ++stats.TotalTasksToday;
        if (quest.State == QuestState::Completed) ++stats.TasksCompletedToday;
    }
    return stats;
}

void SessionProgress::RequestCompletion() {
    // Raises the event only for the first request, until the request is consumed or the session
    // reset.
    if (!std::exchange(_session.CompletionRequested, true)) _completionReady.Raise();
}

bool SessionProgress::TryConsumeQuestCompletion() {
    if (!IsCompletionPending()) return false;
    // The task flag must go as well, or the next completed chat would make the same completion
    // pending again.
    _session.CompletionRequested = _session.TasksCompletedDuringSession = false;
    // After a mere request this gives false, although the request has been cleared.
    return std::exchange(_session.CompletionPending, false);
}

std::optional<KivoWorldSessionEndPayload> SessionProgress::TryGetNativeSessionEnd() const {
    // There is no record without an id, nor before the content and the learner have given a day.
    if (_session.CompletionId.empty() || _key.DayId.empty()) return {};
    return KivoWorldSessionEndPayload{.CompletionId = _session.CompletionId,
                                      .UserId = _key.UserId,
                                      .CourseId = _key.CourseId,
                                      .DayId = _key.DayId,
                                      .Xp = _session.Xp,
                                      .BaseXp = _session.BaseXp,
                                      .WordsUsed = _session.Words,
                                      .TasksCompleted = int(_session.CompletedTasks.size()),
                                      .TotalTasks = Stats().TotalTasksToday,
                                      .SessionTimeTaken = _tracking.SessionTimeTaken()};
}

void SessionProgress::OnContentLoaded() {
    const ContentAssignmentDetails* content = _contentLoader.LoadedContent();
    const auto progress = content ? content->ContentProgress : std::nullopt;
    const auto day = progress.transform([](const ContentProgress& known) { return known.ActiveDayCount; });
    // Done before the checks below, so tracking also learns when the progress is unknown.
    _tracking.SetContentProgress(day, progress.transform([](const ContentProgress& known) { return known.TotalSessionCount; }));

    const PlayerStateSnapshot* learner = _playerState.Current();
    if (!content || !learner || content->Date.empty()) return;
    // The day combines the date with the count of active days, 0 if unknown, so a change in either
    // makes another key.
    const SessionKey key{learner->UserId, learner->LanguageCourseProgression.value_or(LanguageCourseProgression()).CourseId,
                         fmt::format("{}:{}", content->Date, day.value_or(0))};
    // Loading the same content again keeps the counts.
    if (std::exchange(_key, key) != key) _session = {};
}

void SessionProgress::OnQuestListChanged(const std::vector<QuestEntry>& quests) {
    // Taken from the old list, before it is replaced. Going from 2 of 3 tasks to 3 of 3 marks the
    // session, while a first list that already shows 3 of 3 follows an empty one and doesn't.
    const bool hadOpenTasks = Stats().HasIncompleteTasks();
    _quests = quests;
    if (!Stats().AllTasksCompleted())
        _session.TasksCompletedDuringSession = _session.CompletionPending = false;
    else if (hadOpenTasks)
        _session.TasksCompletedDuringSession = true;
}

// The list that shows the quest done has come already: it isn't held back during a conversation.
void SessionProgress::OnQuestCompleted(const QuestDefinition& quest) {
    // A set, so a quest key that completes twice counts once.
    if (!IsChat(quest.QuestType)) _session.CompletedTasks.insert(quest.QuestKey);
    MarkSessionEndPending();
    // With the flag already pending, further completions raise nothing.
    if (_session.TasksCompletedDuringSession && !std::exchange(_session.CompletionPending, true)) _completionReady.Raise();
}

void SessionProgress::OnXpEarned(const XpEarnedSignal& earned) {
    _session.Xp += earned.Amount;
    // An amount below 1 still changes the total, but opens no record and leaves the base XP alone.
    if (earned.Amount < 1) return;
    MarkSessionEndPending();
    // Once absent the base stays absent: awards of 10 with base 8 and then 5 without one give 15
    // XP and no base, whatever follows in this session.
    if (_session.BaseXp && earned.BaseAmount)
        *_session.BaseXp += *earned.BaseAmount;
    else
        _session.BaseXp.reset();
}

void SessionProgress::MarkSessionEndPending() {
    // An open record keeps its id, so sending it again after a refusal repeats the same id.
    if (_session.CompletionId.empty()) _session.CompletionId = NewUuid();
}
