#pragma once
#include "Interaction/IInteractionBehaviour.h"
#include "Records/Members.h"
#include "Scene/Component.h"

// Makes the things on a table or shelf react just after it does. A tap that is aimed at one of them goes to that one, even
// though the collider of the table encloses it.
class BoopLaunchRidersBehaviour final : public Component, public IInteractionBehaviour, public ITapRedirect {
public:
    void OnInteract() override;
    std::optional<RayHit> TryRedirect(const Ray& ray) override;

private:
    std::vector<Ref<SceneObject>> _riders;
    float _launchDelay = 0.08f;  // they leave when the squash is deepest

public:
    using Serialised =
        Members<BoopLaunchRidersBehaviour, &BoopLaunchRidersBehaviour::_riders, &BoopLaunchRidersBehaviour::_launchDelay>;
};
