#pragma once
#include <utility>

// Runs a clean-up on every way out of its block: a return, a failure or a cancelled wait. The clean-up must not throw.
//
//   _isBusy = true;
//   const Finally done([this] { _isBusy = false; });
//   co_await Work(token);
template <class CleanUp>
class [[nodiscard]] Finally {
public:
    explicit Finally(CleanUp cleanUp) : _cleanUp(std::move(cleanUp)) {}
    Finally(const Finally&) = delete;
    ~Finally() { _cleanUp(); }

private:
    CleanUp _cleanUp;
};
