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
// own project. A project is freed when its last holder lets go of it.
struct RuntimeNarrelProjectLoader {
    using AcceptOnboardingProject = std::function<bool(const std::string& name, const NarrelProgram& program)>;

    static RuntimeNarrelProjects LoadFromResponse(const ContentServerResponse& response,
                                                  const AcceptOnboardingProject& accept = {});

    // A single project, with tables of its own. Throws NarrelFormatError for a program that can't be read.
    static NarrelProjectRef CreateProject(const std::string& name, std::string_view compiledProgram,
                                          const std::optional<LocalizationPayload>& localization);
    // Whether it was made here, and didn't come with the app.
    static bool IsRuntimeCreated(const NarrelProjectRef& project);
};
