/*
 * Finds which object a tap reaches and hands taps and presses to the behaviours beside it. Pick
 * chooses the object from a ray; the calls on it then go through Dispatch, which picks out the
 * components that implement the wanted interface.
 */
#include "Interaction/InteractableObject.h"

#include "Foundation/KivoWorldLog.h"
#include "Scene/SceneObject.h"

#include <algorithm>
#include <array>

#include <fmt/format.h>

namespace {

constexpr float TapPriorityReach = 1;  // along the ray, behind the nearest hit

InteractableObject* InteractableAt(const RayHit& hit) { return hit.Object().Find<InteractableObject>(); }

}  // namespace

InteractableObject* InteractableObject::Pick(Physics& physics, const Ray& ray) {
    std::array<RayHit, 16> buffer;
    const auto hits = physics.Raycast(ray, buffer);
    if (hits.empty()) return nullptr;

    const auto preferred = std::ranges::find_if(hits, [&](const RayHit& hit) {
        const auto* object = InteractableAt(hit);
        return object && object->HasTapPriority() && hit.Distance - hits.front().Distance <= TapPriorityReach;
    });
    auto* picked = InteractableAt(preferred != hits.end() ? *preferred : hits.front());
    if (!picked) return nullptr;

    auto* redirect = picked->Object().Find<ITapRedirect>();
    const auto redirected = redirect ? redirect->TryRedirect(ray) : std::nullopt;
    // A redirect to something that isn't interactable gives null; the tap doesn't fall back to the
    // first object.
    return redirected ? InteractableAt(*redirected) : picked;
}

bool InteractableObject::HasPressInteraction() const { return Object().Find<IPressInteractionBehaviour>() != nullptr; }
bool InteractableObject::HasTapPriority() const { return Object().Find<ITapPriority>() != nullptr; }

void InteractableObject::Initialize(Scope& scope) {
    // The flag is set before injecting, so a call made meanwhile does nothing.
    if (!std::exchange(_isInitialized, true)) Object().Inject(scope);
}

template <class Behaviour, class Call>
void InteractableObject::Dispatch(std::string_view operation, Call call) {
    // By index, since a behaviour may add components.
    for (std::size_t i = 0; i < Object().Components().size(); ++i) {
        // Copied, since the list may move its elements when a behaviour adds to it. The size is
        // read anew each round, so added components get their turn too.
        const auto component = Object().Components()[i];
        auto* behaviour = dynamic_cast<Behaviour*>(component.get());
        if (!behaviour) continue;
        try {
            std::invoke(call, *behaviour);
        } catch (const std::exception& failure) {
            KivoWorldLog.Error(
                fmt::format("{} failed on {} ({}): {}", operation, Object().Name, component->Kind().Name, failure.what()));
        }
    }
}

void InteractableObject::Interact() { Dispatch<IInteractionBehaviour>("OnInteract", &IInteractionBehaviour::OnInteract); }

bool InteractableObject::Deinteract() {
    bool undidSomething = false;
    // The operator doesn't stop at the first true, so every behaviour gets the call. One that
    // throws leaves the result as it was.
    Dispatch<IInteractionBehaviour>("OnDeinteract", [&](auto& behaviour) { undidSomething |= behaviour.OnDeinteract(); });
    return undidSomething;
}

void InteractableObject::PressDown() {
    Dispatch<IPressInteractionBehaviour>("OnPressDown", &IPressInteractionBehaviour::OnPressDown);
}

void InteractableObject::PressUp() { Dispatch<IPressInteractionBehaviour>("OnPressUp", &IPressInteractionBehaviour::OnPressUp); }

void InteractableObject::PressCancel() {
    Dispatch<IPressInteractionBehaviour>("OnPressCancel", &IPressInteractionBehaviour::OnPressCancel);
}
