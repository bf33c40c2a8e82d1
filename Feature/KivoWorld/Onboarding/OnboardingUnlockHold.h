#pragma once
#include "Onboarding/IOnboardingSession.h"
#include "Unlocks/IUnlockPresentationQueue.h"

// The cafe rises when the tutorial has come that far, even if its level was reached before.
class OnboardingUnlockHold final : public IUnlockPresentationHold {
public:
    static constexpr const char* HeldUnlockId = "building_cafe";

    explicit OnboardingUnlockHold(IOnboardingSession& session) : _session(session) {}

    bool IsHeld(const std::string& unlockId) const override {
        return unlockId == HeldUnlockId && _session.Withholds(OnboardingCapability::CafeHoldRelease);
    }
    Event<>& Changed() override { return _session.Changed; }

private:
    IOnboardingSession& _session;
};
