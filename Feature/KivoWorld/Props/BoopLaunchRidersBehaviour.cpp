/*
 * Passes an interaction on to the listed riders after a short delay, and finds the rider that a
 * tap's ray hits.
 */
#include "Props/BoopLaunchRidersBehaviour.h"

#include "Interaction/InteractableObject.h"
#include "Props/BoopReactions.h"
#include "Runtime/Engine.h"

#include <algorithm>
#include <array>

void BoopLaunchRidersBehaviour::OnInteract() {
    for (const auto& rider : _riders) PlayBoopReactions(rider, _launchDelay);
}

std::optional<RayHit> BoopLaunchRidersBehaviour::TryRedirect(const Ray& ray) {
    // Room for 16 hits; a rider beyond them isn't found.
    std::array<RayHit, 16> buffer;
    for (const RayHit& hit : GetEngine().Get<Physics>().Raycast(ray, buffer)) {
        const bool isRider = std::ranges::find(_riders, Ref(hit.Object())) != _riders.end();
        // The InteractableObject must be on the hit object itself.
        if (isRider && hit.Object().Find<InteractableObject>()) return hit;
    }
    return {};
}
