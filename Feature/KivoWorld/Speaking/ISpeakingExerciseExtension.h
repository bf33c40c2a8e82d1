#pragma once
#include "Dialogue/DialogueMetadata.h"
#include "Speaking/SpeakingTurnResult.h"

#include <set>

// Gives some speaking nodes a meaning beyond their branches, such as ordering in a shop. Each one that is registered is asked
// about every node.
class ISpeakingExerciseExtension {
public:
    virtual ~ISpeakingExerciseExtension() = default;

    // Adds the phrases that the recogniser should expect.
    virtual void AddRecognitionHints(const NodeMetadata& node, std::set<std::string>& hints) = 0;
    // May act on the conclusion. False vetoes it: the fallback is taken instead.
    virtual bool OnConcluded(const NodeMetadata& node, const SpeakingTurnResult& result) = 0;
};
