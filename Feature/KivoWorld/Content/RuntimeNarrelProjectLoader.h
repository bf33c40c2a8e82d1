#pragma once
#include "Content/ContentServerResponse.h"
#include "Dialogue/NarrelProjectRegistry.h"

#include <functional>

// The dialogue projects of a day, in the order in which they are registered.
struct RuntimeNarrelProjects {
    std::vector<NarrelProjectRef> All;
    std::vector<NarrelProjectRef> Onboarding;  // those of All that belong to the first visit
    NarrelProjectRef Flashcards;               // also in All, if the day has it
    std::vector<std::string> WelcomeEntryNodeNames;
};

// Turns the day's programs into projects, which share one table of texts and tags. A program that can't be read costs only its
// own project.
struct RuntimeNarrelProjectLoader {
    using AcceptOnboardingProject = std::function<bool(const std::string& name, const NarrelProgram& program)>;

    static RuntimeNarrelProjects LoadFromResponse(const ContentServerResponse& response, const AcceptOnboardingProject& accept);
};
