#include "UI/Reading/AbstractPageScreenController.h"

#include "Foundation/KivoWorldLog.h"

#include <fmt/format.h>

void AbstractPageScreenController::Construct(CancelSource& activity, ISubscriber<DialogueCancelRequestedSignal>& cancelRequested,
                                             ISubscriber<NarrelProjectRegistryChangedSignal>& projectsChanged,
                                             IPublisher<DialogueStartedSignal>& started,
                                             IPublisher<DialogueCanceledSignal>& canceled) {
    _activity = activity;
    _started = &started;
    _canceled = &canceled;
    cancelRequested.Subscribe(*this, [this](const auto&) { CancelActiveRun(); });
    projectsChanged.Subscribe(*this, [this](const auto&) { CancelActiveRun(); });
}

void AbstractPageScreenController::CancelActiveRun() {
    if (_runCancellation) CancelSource(*_runCancellation).Cancel();  // a copy, since the run may clean up inside the call
}

// It never fails, or every later run would fail with it.
Task<> AbstractPageScreenController::RunScreen(std::string key, std::optional<Task<>> previousRun) {
    CancelActiveRun();
    if (previousRun) co_await *previousRun;
    if (Ended().IsCancelled()) co_return;

    _runCancellation = CancelSource({_activity, Ended()});
    try {
        _started->Publish({NpcKey::None});
        co_await Quietly(PresentAsync(key, *_runCancellation));
    } catch (const std::exception& failure) {
        KivoWorldLog.Error(fmt::format("{} screen run failed: {}", _screenName, failure.what()));
    }
    _runCancellation.reset();
    _canceled->Publish({NpcKey::None});
}
