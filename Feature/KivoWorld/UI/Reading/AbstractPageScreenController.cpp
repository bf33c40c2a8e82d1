#include "UI/Reading/AbstractPageScreenController.h"

#include <fmt/format.h>

// It never fails, or every later run would fail with it.
Task<> AbstractPageScreenController::RunScreen(std::string key, std::optional<Task<>> previousRun) {
    CancelActiveRun();
    if (previousRun) co_await *previousRun;
    if (Ended().IsCancelled()) co_return;
    co_await RunWithoutCharacter([&](CancelToken token) { return PresentAsync(key, std::move(token)); },
                                 fmt::format("{} screen run failed", _screenName));
}
