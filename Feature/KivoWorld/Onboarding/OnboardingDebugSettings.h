#pragma once
#include "Records/Members.h"

#include <string>

// For trying the tutorial out. With either switch no step is saved. A release build ignores both.
class OnboardingDebugSettings {
public:
#ifdef NDEBUG
    static constexpr bool IsDebugBuild = false;
#else
    static constexpr bool IsDebugBuild = true;
#endif

    // Must not be explicit: the compiler would run out of memory counting the fields of a record that holds these settings.
    OnboardingDebugSettings() = default;
    OnboardingDebugSettings(bool forceOnboarding, std::string startStep)
        : _forceOnboarding(forceOnboarding), _startStep(std::move(startStep)) {}

    // Plays the local flow and local content, confirms quests without the backend, and simulates the world score.
    bool ForceOnboarding() const { return IsDebugBuild && _forceOnboarding; }
    std::string StartStep() const { return IsDebugBuild ? _startStep : ""; }

private:
    bool _forceOnboarding = false;
    std::string _startStep;  // the key of a step

public:
    using Serialised =
        Members<OnboardingDebugSettings, &OnboardingDebugSettings::_forceOnboarding, &OnboardingDebugSettings::_startStep>;
};
