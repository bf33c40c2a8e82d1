#pragma once
#include "Korvalin/AbstractKorvalinService.h"
#include "Messaging/Event.h"
#include "Network/UnconfirmedActions.h"
#include "Tasks/Lifetime.h"

class Clocks;
class IKivoWorldNetwork;
class IUserCredentialsStore;

enum class ActionTurn {
    Send,
    Wait,    // not now; others may go first
    PutOff,  // not in this visit
    Drop,    // never: the backend has no need of it
};

// How whoever has queued an action takes part in its way.
struct ActionHandler {
    using Result = ServiceRequestResult<ActionResponse>;

    // Asked before each attempt.
    std::function<ActionTurn()> OnTurn = [] { return ActionTurn::Send; };
    // The backend has confirmed or refused the action. False gives it another turn, in its old place.
    std::function<bool(const Result&)> OnAnswered = [](const Result&) { return true; };
};

// Carries all actions of the world to the backend, one at a time. What the learner does goes before what the app does for
// itself, and is kept until it is confirmed, if need be until the next visit.
//
// An action that gets no answer, or is refused for a reason that passes, is sent again after a pause. Only if the backend stays
// away does its failure count as the launch's.
class WorldActionQueue final : public AbstractKorvalinService {
public:
    WorldActionQueue(KorvalinServiceClient& client, IKivoWorldNetwork& network, const IUserCredentialsStore& credentials,
                     const Clocks& clocks, Preferences& preferences)
        : AbstractKorvalinService(client),
          _network(network),
          _credentials(credentials),
          _clocks(clocks),
          _unconfirmed(preferences) {
        _pause.End();
    }

    // The handler must last as long as the queue.
    void Add(WorldAction action, ActionHandler handler);
    // Asks those that had to wait again.
    void Advance();

    // Sends what is left of earlier visits, when it is first called. Goes on behind the scenes if that takes long.
    Task<> SendEarlierAsync();
    // The backend has confirmed an action of an earlier visit. Raised between the actions of this one, so that whoever then loads
    // the player state misses no answer.
    Event<WorldAction> EarlierConfirmed;

    // An action that is sent in the next visit, unless it is queued or forgotten in this one.
    void KeepForLater(const WorldAction& action) { _unconfirmed.Keep(action); }
    void Forget(const WorldAction& action) { _unconfirmed.Forget(action.ActionId); }

    bool IsIdle() const { return _entries.empty(); }
    // Until the backend knows all that the learner has done, or there is no use in waiting.
    Task<> WaitForLearnersActionsAsync(double longestSeconds);
    // The actions that the backend has yet to answer.
    std::vector<WorldAction> Unanswered() const;
    // Whether EarlierConfirmed is still to be raised, so that the player state is an old one.
    bool HasNewsOfEarlier() const { return !_newsOfEarlier.empty(); }

private:
    enum class State { Queued, InFlight, Answered };
    struct Entry {
        WorldAction Action;
        ActionHandler Handler;
        bool IsEarlier = false;  // from an earlier visit: nobody applies its answer
        std::string Subject = Action.Subject();
        ::WorldActionQueue::State State = State::Queued;
        int Failures = 0;
    };
    using EntryPointer = std::shared_ptr<Entry>;

    void TellOfEarlier();
    EntryPointer FindNext();
    std::ptrdiff_t CountUnderWay(bool areEarlier) const;
    ActionTurn TurnOf(const Entry& entry) const;
    void Send(const EntryPointer& entry);
    void OnCompleted(const EntryPointer& entry, const ActionHandler::Result& result);
    void OnFailedOnTheWay(const EntryPointer& entry, bool hasAnswer);
    void GiveUpForThisVisit(const EntryPointer& entry, bool hasAnswer);
    Task<> GoOnAfter(double seconds, CancelToken token);
    bool Settle(Entry& entry, const ActionHandler::Result& result);

    IKivoWorldNetwork& _network;
    const IUserCredentialsStore& _credentials;
    const Clocks& _clocks;
    UnconfirmedActions _unconfirmed;

    std::vector<EntryPointer> _entries;
    std::vector<WorldAction> _newsOfEarlier;
    int _failuresInARow = 0;
    Lifetime _pause{*this};  // nothing is sent meanwhile
    bool _hasSentEarlier = false;
};
