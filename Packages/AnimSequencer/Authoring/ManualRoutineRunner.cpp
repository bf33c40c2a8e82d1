/*
 * Runs nested routines on a stack: only the top one advances, and when it ends, its caller goes on
 * within the same step.
 */
#include "AnimSequencer/Authoring/ManualRoutineRunner.h"

#include <utility>

bool ManualRoutine::Step() {
    // Only a true ends the step, so entering or leaving a nested routine costs no frame.
    while (!_enumeratorStack.empty()) {
        auto next = _enumeratorStack.back().Next();
        if (auto* nested = std::get_if<Enumerator>(&next))
            _enumeratorStack.push_back(std::move(*nested));
        else if (std::get<bool>(next))
            return true;
        else
            _enumeratorStack.pop_back();
    }
    return false;
}

void ManualRoutineRunner::Step() {
    // Moved out first, since a routine may play another.
    for (ManualRoutine& routine : std::exchange(_activeManualRoutines, {}))
        if (routine.Step()) _activeManualRoutines.push_back(std::move(routine));
}
