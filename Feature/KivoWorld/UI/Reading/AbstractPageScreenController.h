#pragma once
#include "Dialogue/ConversationSignals.h"
#include "Dialogue/NarrelProjectRegistry.h"
#include "Scene/Component.h"
#include "Tasks/Task.h"

// Base of the screens that show a page to read: the reading screen and the bulletin board. It runs every request in turn, between
// a DialogueStartedSignal and a DialogueCanceledSignal. A new request closes the page that is open.
class AbstractPageScreenController : public Component {
public:
    void Construct(CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                   ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged, IPublisher<DialogueStartedSignal>& started,
                   IPublisher<DialogueCanceledSignal>& canceled);

protected:
    explicit AbstractPageScreenController(std::string_view screenName) : _screenName(screenName) {}

    void Open(std::string key) { _activeRun = RunScreen(std::move(key), _activeRun); }
    // Ends when the learner closes the screen.
    virtual Task<> PresentAsync(std::string key, CancelToken token) = 0;

private:
    void CancelActiveRun();
    Task<> RunScreen(std::string key, std::optional<Task<>> previousRun);

    std::string_view _screenName;  // for the log
    CancelToken _activity;
    IPublisher<DialogueStartedSignal>* _started = nullptr;
    IPublisher<DialogueCanceledSignal>* _canceled = nullptr;

    std::optional<Task<>> _activeRun;              // the latest
    std::optional<CancelSource> _runCancellation;  // of the one that is showing
};
