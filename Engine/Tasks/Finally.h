#pragma once
#include "Tasks/Guarded.h"

#include <utility>

// Runs a clean-up on every way out of its block: a return, a failure or a cancelled wait. What the clean-up throws is reported,
// and changes nothing about that way out. Where one step must not keep the next from running, each has a Finally of its own.
//
//   _isBusy = true;
//   const Finally done([this] { _isBusy = false; });
//   co_await Work(token);
template <class CleanUp>
class [[nodiscard]] Finally {
public:
    explicit Finally(CleanUp cleanUp) : _cleanUp(std::move(cleanUp)) {}
    Finally(const Finally&) = delete;
    ~Finally() { Guarded(_cleanUp, "The clean-up", typeid(CleanUp)); }

private:
    CleanUp _cleanUp;
};
