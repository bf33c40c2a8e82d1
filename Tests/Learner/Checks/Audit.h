#pragma once
#include "Checks/Sitting.h"
#include "Play/AnswerKey.h"
#include "Play/Learner.h"

// Holds what the learner is shown against what the backend has saved, and throws a Finding where they differ.
class Audit {
public:
    Audit(Sitting& sitting, Learner& learner, const std::vector<AnswerKey>& keys)
        : _sitting(sitting), _learner(learner), _keys(keys), _before(sitting.SavedProgress()) {}

    // The level, gems, XP, friends and tasks, and that the microphone is closed. Does nothing if the world ends meanwhile, or
    // the backend has been in trouble during this launch.
    void CheckScreen();
    // The same after a new launch, with the backend well. The world must have ended.
    void CheckNextLaunch();
    // Every reward that was announced has been saved, and each was announced and paid once.
    void CheckRewards();

private:
    std::string Difference();
    std::string DifferenceInNumbers(const Look& town, const LearnerProgress& saved);
    std::string DifferenceInTasks(const Learner::Tasks& tasks, const LearnerProgress& saved) const;

    Sitting& _sitting;
    Learner& _learner;
    const std::vector<AnswerKey>& _keys;
    const LearnerProgress _before;
};
