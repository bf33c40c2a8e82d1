#pragma once
#include "UI/AbstractScreenController.h"

// Base of the screens that show a page to read: the reading screen and the bulletin board. It runs every request in turn, and a
// new one closes the page that is open.
class AbstractPageScreenController : public AbstractScreenController {
protected:
    explicit AbstractPageScreenController(std::string_view screenName) : _screenName(screenName) {}

    void Open(std::string key) { _activeRun = RunScreen(std::move(key), _activeRun); }
    // Ends when the learner closes the screen.
    virtual Task<> PresentAsync(std::string key, CancelToken token) = 0;

private:
    Task<> RunScreen(std::string key, std::optional<Task<>> previousRun);

    std::string_view _screenName;      // for the log
    std::optional<Task<>> _activeRun;  // the latest
};
