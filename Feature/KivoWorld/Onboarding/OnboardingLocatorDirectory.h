/*
 * Tells where a character should stand during the tutorial, by asking the override table for as
 * long as the session withholds the release of the overrides.
 */
#pragma once
#include "Onboarding/IOnboardingCast.h"
#include "Onboarding/IOnboardingSession.h"
#include "Onboarding/OnboardingLocatorOverrides.h"

class OnboardingLocatorDirectory final : public IOnboardingLocatorDirectory {
public:
    OnboardingLocatorDirectory(const IOnboardingSession& session, const OnboardingLocatorOverrides& overrides)
        : _session(session), _overrides(overrides) {}

    std::optional<std::string> TryGetLocatorKey(NpcKey npcKey) const override {
        /* An empty result means no override, even if the table has an entry. */
        if (!_session.Withholds(OnboardingCapability::LocatorOverrideRelease)) return {};
        return _overrides.TryGetLocatorKey(npcKey);
    }

private:
    const IOnboardingSession& _session;
    const OnboardingLocatorOverrides& _overrides;
};
