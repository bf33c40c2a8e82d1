/*
 * Reports score and level only once the score manager has a score from the server; until then both
 * are absent, not zero.
 */
#include "Tracking/KivoWorldTrackingContext.h"

#include "WorldLevel/IWorldScoreManager.h"

std::optional<double> KivoWorldTrackingContext::WorldScore() const {
    if (!HasServerScore()) return {};
    return _worldScore.GetScore();
}

std::optional<int> KivoWorldTrackingContext::WorldLevel() const {
    if (!HasServerScore()) return {};
    return _worldScore.GetCurrentLevel();
}

bool KivoWorldTrackingContext::HasServerScore() const { return _worldScore.TryGetServerScore().has_value(); }
