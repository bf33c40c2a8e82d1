#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/IPostDialogueGate.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Foundation/RequestQueue.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

#include <functional>

// One use of a screen.
struct ScreenRun {
    std::function<Task<>(CancelToken)> Show;  // lasts until the screen is closed again
    ::NpcKey NpcKey = ::NpcKey::None;         // whose conversation it is, if it is one
    std::function<bool()> MayOpen{};          // asked when its turn has come; without it, it may
};

// Base of the screens that the rest of the world takes for a conversation: dialogue, TV, shop menu, reading and bulletin board.
// Each request becomes a run, which waits until no screen is open. A run lies between a DialogueStartedSignal and a completed or
// canceled one, whatever fails meanwhile. A new request closes what this screen shows.
class AbstractScreenController : public Component {
public:
    void Construct(CancelSource& activity, const IPostDialogueGate& gate,
                   ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged, IPublisher<DialogueStartedSignal>& started,
                   IPublisher<DialogueCompletedSignal>& completed, IPublisher<DialogueCanceledSignal>& canceled);

protected:
    // What becomes of the runs that still wait when the screen is closed or asked for again.
    enum class Waiting { Stay, AreDropped };

    // The name is for the log.
    AbstractScreenController(std::string name, Waiting waiting) : _failureMessage(name + " run failed"), _waiting(waiting) {}

    // Opens the screen for each request, beginning with one that came before the screen existed.
    template <class Request, class MakeRun>
    void Serve(IRequestQueue<Request>& requests, MakeRun makeRun) {
        const auto serve = [this, &requests, makeRun] {
            if (auto request = requests.TryConsume()) Open(makeRun(std::move(*request)));
        };
        requests.RequestQueued().Subscribe(*this, serve);
        serve();
    }

    void Close();
    virtual bool IsFree() const { return !_gate->IsDialogueGateActive(); }
    NpcKey ShownNpcKey() const { return _shown ? _shown->Run.NpcKey : NpcKey::None; }
    // Said by a run that wasn't left before its end.
    void MarkCompleted() { _shown->IsCompleted = true; }

    CancelToken _activity;
    const std::string _failureMessage;

private:
    struct Turn {
        ScreenRun Run;
        CancelSource Cancellation;
        bool IsCompleted = false;
    };

    void Open(ScreenRun run);
    void HandleCancelRequested(NpcKey npcKey);
    Task<> TakeTurnAsync(std::shared_ptr<Turn> turn);
    Task<> ShowAsync(std::shared_ptr<Turn> turn);

    const IPostDialogueGate* _gate = nullptr;
    IPublisher<DialogueStartedSignal>* _started = nullptr;
    IPublisher<DialogueCompletedSignal>* _completed = nullptr;
    IPublisher<DialogueCanceledSignal>* _canceled = nullptr;

    const Waiting _waiting;
    std::vector<std::shared_ptr<Turn>> _turns;  // in the order of the requests
    std::shared_ptr<Turn> _shown;
};
