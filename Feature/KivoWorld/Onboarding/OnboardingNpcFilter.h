/*
 * Decides which characters may spawn, from the session's state, a fixed cast and the shopkeeper
 * directory.
 */
#pragma once
#include "Onboarding/IOnboardingCast.h"
#include "Onboarding/IOnboardingSession.h"
#include "Shop/IShopkeeperDirectory.h"

#include <algorithm>

// In a launch with the tutorial, only its cast and the shopkeepers appear.
class OnboardingNpcFilter final : public IOnboardingNpcFilter {
public:
    OnboardingNpcFilter(const IOnboardingSession& session, const IShopkeeperDirectory& shopkeepers)
        : _session(session), _shopkeepers(shopkeepers) {}

    bool IsAllowedToSpawn(NpcKey npcKey) const override {
        using enum NpcKey;
        constexpr NpcKey cast[] = {Bramwell, Mirra, Horvik, Kivo, MartShopkeeper, RestaurantShopkeeper, CafeShopkeeper};
        // The checks run from left to right: an inactive session lets everyone in, and the
        // directory is asked last, so a shopkeeper missing from the cast still passes if it has a
        // locator.
        return !_session.IsActive() || std::ranges::count(cast, npcKey) > 0 || _shopkeepers.TryGetShopkeeperLocatorKey(npcKey);
    }

private:
    const IOnboardingSession& _session;
    const IShopkeeperDirectory& _shopkeepers;
};
