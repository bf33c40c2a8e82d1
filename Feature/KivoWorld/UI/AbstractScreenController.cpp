#include "UI/AbstractScreenController.h"

#include "Foundation/TaskFailures.h"

void AbstractScreenController::Construct(CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                                         ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged,
                                         IPublisher<DialogueStartedSignal>& started,
                                         IPublisher<DialogueCanceledSignal>& canceled) {
    _activity = activity;
    _started = &started;
    _canceled = &canceled;
    cancelRequested.Subscribe(*this, [this](const auto&) { HandleCancelRequested(); });
    projectsChanged.Subscribe(*this, [this](const auto&) { CancelActiveRun(); });
}

void AbstractScreenController::CancelActiveRun() {
    if (_runCancellation) _runCancellation->Cancel();
}

Task<> AbstractScreenController::RunWithoutCharacter(std::function<Task<>(CancelToken)> present, std::string failureMessage) {
    _runCancellation = CancelSource({_activity, Ended()});
    co_await LoggingFailure(AnnounceAndPresent(std::move(present)), std::move(failureMessage));
    _runCancellation.reset();
    _canceled->Publish({NpcKey::None});
}

Task<> AbstractScreenController::AnnounceAndPresent(std::function<Task<>(CancelToken)> present) {
    _started->Publish({NpcKey::None});
    co_await present(*_runCancellation);
}
