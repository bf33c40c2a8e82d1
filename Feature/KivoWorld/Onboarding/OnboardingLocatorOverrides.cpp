/*
 * Looks up a character's tutorial locator in the configured entries.
 */
#include "Onboarding/OnboardingLocatorOverrides.h"

#include "Foundation/KivoWorldLog.h"
#include "Records/EnumNames.h"

#include <algorithm>

#include <fmt/format.h>

std::optional<std::string> OnboardingLocatorOverrides::TryGetLocatorKey(NpcKey npcKey) const {
    const auto entry = std::ranges::find(Entries, npcKey, &OnboardingLocatorEntry::NpcKey);
    // None is also the default key of an unfilled entry, so it is refused even when the search
    // finds one.
    if (npcKey == NpcKey::None || entry == Entries.end()) return {};
    if (entry->LocatorKey) return entry->LocatorKey->Key;
    KivoWorldLog.Error(fmt::format("Onboarding override for '{}' has no locator assigned", EnumName(npcKey)));
    return {};
}
