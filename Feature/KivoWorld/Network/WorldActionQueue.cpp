/*
 * Sends queued actions to the backend, repeats those that fail on the way, and hands the answers
 * of this visit to their handlers. Advance drives it all: it raises the news of earlier visits,
 * then sends what FindNext offers until nothing may go, and it runs again after an addition, an
 * answer or a pause. An entry goes from Queued to InFlight to Answered and then leaves, or returns
 * to Queued. The order of _entries is the order of arrival, which decides who is first on a
 * subject.
 */
#include "Network/WorldActionQueue.h"

#include "Foundation/KivoWorldLog.h"
#include "Identity/IUserCredentialsStore.h"
#include "Loop/Clocks.h"
#include "Network/IKivoWorldNetwork.h"
#include "Tasks/Finally.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

// Each pause is twice as long as the one before.
constexpr int FailuresUntilNobodyWaits = 2, FailuresUntilBackendIsGone = 5, LongestPauseSeconds = 8;
constexpr int MostFailuresOfEarlier = 4, EarlierAtOnce = 6;
constexpr double LongestWaitForEarlierSeconds = 10;
constexpr std::chrono::days LongestKept(7);  // what the backend can't take

bool IsByLearner(const WorldAction& action) { return action.Type != "quest_acquired"; }

// Gems come in numbers, and nothing waits for them.
int UrgencyOf(const WorldAction& action) { return !IsByLearner(action) ? 2 : action.Type.starts_with("gem") ? 1 : 0; }

// The others wait meanwhile. A backend that needs longer gets more time with each attempt.
float TimeoutAfter(int failures) { return float(std::min(10 << std::min(failures, 4), 120)); }

}  // namespace

void WorldActionQueue::Add(WorldAction action, ActionHandler handler) {
    const auto entry = std::make_shared<Entry>(std::move(action), std::move(handler));
    _entries.push_back(entry);
    // What the app does for itself isn't stored until an action of the learner on the same subject
    // follows it. The new entry is already in the list, so the loop stores it too, after those it
    // depends on.
    if (IsByLearner(entry->Action))
        for (const auto& other : _entries)  // a quest can't be accepted before it was acquired
            if (other->Subject == entry->Subject && other->State != State::Answered) _unconfirmed.Keep(other->Action);
    Advance();
}

void WorldActionQueue::Advance() {
    TellOfEarlier();
    while (const auto next = FindNext()) Send(next);
}

void WorldActionQueue::TellOfEarlier() {
    if (CountUnderWay(false) > 0) return;
    // The list is emptied before the event is raised, so a listener that calls Advance doesn't
    // hear the same news twice.
    for (const auto& action : std::exchange(_newsOfEarlier, {})) EarlierConfirmed.Raise(action);
}

WorldActionQueue::EntryPointer WorldActionQueue::FindNext() {
    if (_pause.IsAlive() || Ended().IsCancelled()) return nullptr;
    auto wanted = _entries;
    // Only a copy is sorted: by urgency, then by fewer failures. The sort is stable, so equals
    // stay in order of arrival.
    std::ranges::stable_sort(wanted, {}, [](const auto& entry) { return std::pair(UrgencyOf(entry->Action), entry->Failures); });
    for (const auto& entry : wanted) {
        // The most urgent entry may have a predecessor on its subject, which then goes in its
        // stead: a waiting "quest_acquired" is sent before the "quest_accepted" of the same quest.
        const auto first = *std::ranges::find(_entries, entry->Subject, &Entry::Subject);
        // The answers of this visit change totals, so they have to come in order.
        const auto mostUnderWay = first->IsEarlier ? EarlierAtOnce : 1;
        if (first->State != State::Queued || CountUnderWay(first->IsEarlier) >= mostUnderWay) continue;
        const auto turn = TurnOf(*first);
        if (turn == ActionTurn::Send) return first;
        if (turn == ActionTurn::Wait) continue;
        // An action that is put off only leaves the queue; if it is in the preferences, it stays
        // there for a later visit.
        if (turn == ActionTurn::Drop) _unconfirmed.Forget(first->Action.ActionId);
        std::erase(_entries, first);
        // The sorted copy still holds the removed entry, so the search starts afresh.
        return FindNext();
    }
    return nullptr;
}

// Answered counts as under way as well. While a handler applies its answer, a nested Advance
// therefore sends no other action of this visit.
std::ptrdiff_t WorldActionQueue::CountUnderWay(bool areEarlier) const {
    return std::ranges::count_if(
        _entries, [&](const auto& entry) { return entry->State != State::Queued && entry->IsEarlier == areEarlier; });
}

ActionTurn WorldActionQueue::TurnOf(const Entry& entry) const {
    const auto turn = entry.Handler.OnTurn();
    const bool isOwn = _credentials.HasCredentials() && _credentials.UserId() == entry.Action.UserId;
    // Drop holds for anybody's action. Otherwise an action whose user isn't the one logged in is
    // put off, even if its handler would send it or wait.
    return turn == ActionTurn::Drop || isOwn ? turn : ActionTurn::PutOff;
}

void WorldActionQueue::Send(const EntryPointer& entry) {
    entry->State = State::InFlight;  // before a request that the network gate refuses, which completes at once
    // After four failures in a row 4 + 1 < 5 is false, so a service failure of the next attempt
    // ends the launch. An action of an earlier visit is always marked as tried again.
    const bool isTriedAgain = entry->IsEarlier || _failuresInARow + 1 < FailuresUntilBackendIsGone;
    // The attempts get 10, 20, 40, 80 and from then on 120 s.
    const auto route = std::make_shared<WorldActionRoute>(entry->Action, TimeoutAfter(entry->Failures));
    _network.Execute<ActionResponse>(_client, route, *this, isTriedAgain)->OnComplete(*this, [this, entry](auto& request) {
        OnCompleted(entry, request.Result());
    });
}

void WorldActionQueue::OnCompleted(const EntryPointer& entry, const ActionHandler::Result& result) {
    // Errors below zero come from beside the network.
    if (!result.IsSuccess && (result.Error < 0 || IKivoWorldNetwork::IsServiceFailure(result)))
        return OnFailedOnTheWay(entry, result.Error == static_cast<int>(NetworkClientError::ServerError));

    // A refusal is an answer too: the backend is there, and the pauses start from 1 s again.
    _failuresInARow = 0;
    entry->State = State::Answered;
    // Remains true if Settle throws, so that the entry leaves the queue instead of being sent over
    // and over.
    bool isSettled = true;
    const Finally goOn([&] {  // even if the handler has failed
        if (isSettled)
            std::erase(_entries, entry);
        else
            entry->State = State::Queued;
        Advance();
    });
    isSettled = Settle(*entry, result);
}

bool WorldActionQueue::Settle(Entry& entry, const ActionHandler::Result& result) {
    // Who is logged out may log in again.
    const bool isLoggedOut = result.Error == static_cast<int>(NetworkClientError::PermissionErrorLoggedOut);
    // The action of a learner who is logged out stays in the preferences, even if its entry leaves
    // the queue now.
    if (result.IsSuccess || !isLoggedOut) _unconfirmed.Forget(entry.Action.ActionId);
    if (!entry.IsEarlier) return entry.Handler.OnAnswered(result);
    KivoWorldLog.Log(fmt::format("The {} '{}' of an earlier visit was {}", entry.Action.Type, entry.Action.ActionId,
                                 result.IsSuccess ? "confirmed" : "refused"));
    if (result.IsSuccess) _newsOfEarlier.push_back(entry.Action);
    return true;
}

void WorldActionQueue::OnFailedOnTheWay(const EntryPointer& entry, bool hasAnswer) {
    entry->State = State::Queued;
    if (++entry->Failures == MostFailuresOfEarlier && entry->IsEarlier) GiveUpForThisVisit(entry, hasAnswer);
    if (_pause.IsAlive()) return;  // of several that failed together the first counts
    // The pauses last 1, 2, 4 and then 8 s. The inner limit keeps the shift small however long the
    // failures go on.
    const int seconds = std::min(1 << std::min(_failuresInARow++, FailuresUntilBackendIsGone), LongestPauseSeconds);
    KivoWorldLog.Log(fmt::format("The {} '{}' got through to nobody; the next try follows in {} s", entry->Action.Type,
                                 entry->Action.ActionId, seconds));
    _pause.Restart();
    GoOnAfter(seconds, _pause).Forget();
}

void WorldActionQueue::GiveUpForThisVisit(const EntryPointer& entry, bool hasAnswer) {
    const WorldAction& action = entry->Action;
    // Both times are UTC texts of the same fixed form, so comparing them as text compares them as
    // times. An action that first failed on the 1st is given up for good if its fourth failure in
    // a visit on the 9th is a server error.
    if (hasAnswer && !action.FailsSince.empty() && action.FailsSince < WorldAction::ToWireTime(_clocks.Now() - LongestKept)) {
        KivoWorldLog.Error(
            fmt::format("The backend can't take the {} '{}' of {}", action.Type, action.ActionId, action.ClientCreatedAt));
        _unconfirmed.Forget(action.ActionId);
        std::erase(_entries, entry);
        return;
    }
    // What follows on it would be refused without it.
    std::erase_if(_entries, [&](const EntryPointer& other) {
        // This removes the entry itself along with its followers; they remain in the preferences
        // for the next visit.
        if (!other->IsEarlier || other->Subject != entry->Subject) return false;
        // The time of the first such visit is kept, since the seven days count from there.
        if (hasAnswer && other->Action.FailsSince.empty()) {
            other->Action.FailsSince = WorldAction::ToWireTime(_clocks.Now());
            _unconfirmed.Keep(other->Action);
        }
        return true;
    });
}

Task<> WorldActionQueue::GoOnAfter(double seconds, CancelToken token) {
    co_await Delay(seconds, token, Clock::Real);
    // Has to come before Advance, as FindNext offers nothing while the pause is alive.
    _pause.End();
    Advance();
}

Task<> WorldActionQueue::SendEarlierAsync() {
    // A later call returns at once, without waiting for what the first has sent.
    if (std::exchange(_hasSentEarlier, true)) co_return;
    for (auto& action : _unconfirmed.Of(_credentials.UserId()))
        _entries.push_back(std::make_shared<Entry>(std::move(action), ActionHandler(), true));
    Advance();
    co_await WaitForLearnersActionsAsync(LongestWaitForEarlierSeconds);
}

Task<> WorldActionQueue::WaitForLearnersActionsAsync(double longestSeconds) {
    const double end = _clocks.Real() + longestSeconds;
    const auto isOver = [this, end] {
        const bool isAllKnown = std::ranges::none_of(_entries, [](const auto& entry) { return IsByLearner(entry->Action); });
        // Ending the wait doesn't end the sending: the entries stay queued. A "quest_acquired"
        // alone holds nobody up.
        return isAllKnown || !_network.IsOpen() || _failuresInARow >= FailuresUntilNobodyWaits || _clocks.Real() >= end;
    };
    if (!isOver()) co_await WaitUntil(isOver, Ended());
}

// An entry whose answer is just being applied is left out.
std::vector<WorldAction> WorldActionQueue::Unanswered() const {
    std::vector<WorldAction> actions;
    for (const auto& entry : _entries)
        if (entry->State != State::Answered) actions.push_back(entry->Action);
    return actions;
}
