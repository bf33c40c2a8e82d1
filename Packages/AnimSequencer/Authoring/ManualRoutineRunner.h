#pragma once
#include <functional>
#include <variant>
#include <vector>

// A routine that a preview advances by hand, where no frames run.
class ManualRoutine {
public:
    // Each call does one frame's work and says whether more follows, or hands over a routine that has to end first.
    struct Enumerator {
        std::function<std::variant<bool, Enumerator>()> Next;
    };

    void Play(Enumerator enumerator) { _enumeratorStack = {std::move(enumerator)}; }
    // False once it has ended.
    bool Step();

private:
    std::vector<Enumerator> _enumeratorStack;
};

class ManualRoutineRunner {
public:
    void Play(ManualRoutine::Enumerator routine) { _activeManualRoutines.emplace_back().Play(std::move(routine)); }
    // Advances every routine by one frame, and forgets those that have ended.
    void Step();
    std::size_t ActiveCount() const { return _activeManualRoutines.size(); }

private:
    std::vector<ManualRoutine> _activeManualRoutines;
};
