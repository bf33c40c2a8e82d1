#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Foundation/RequestQueue.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

#include <functional>

// Base of the screens that the rest of the world takes for a conversation: dialogue, TV, shop menu, reading and bulletin board.
// A run is cancelled when somebody asks for that, and when the scripts change. What a request does to a run that is showing
// differs from screen to screen.
class AbstractScreenController : public Component {
public:
    void Construct(CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged, IPublisher<DialogueStartedSignal>& started,
                   IPublisher<DialogueCanceledSignal>& canceled);

protected:
    // Takes each request as it comes, beginning with one that came before the screen existed.
    template <class Request, class Handler>
    void DrainRequests(IRequestQueue<Request>& requests, Handler handle) {
        const auto drain = [&requests, handle] {
            if (auto request = requests.TryConsume()) handle(std::move(*request));
        };
        requests.RequestQueued().Subscribe(*this, drain);
        drain();
    }

    virtual void HandleCancelRequested() { CancelActiveRun(); }
    virtual void CancelActiveRun();
    // A run between a DialogueStartedSignal and a DialogueCanceledSignal that name nobody. Its failure is only logged.
    Task<> RunWithoutCharacter(std::function<Task<>(CancelToken)> present, std::string failureMessage);

    CancelToken _activity;
    IPublisher<DialogueStartedSignal>* _started = nullptr;
    IPublisher<DialogueCanceledSignal>* _canceled = nullptr;
    std::optional<CancelSource> _runCancellation;  // of the run that is showing

private:
    Task<> AnnounceAndPresent(std::function<Task<>(CancelToken)> present);
};
