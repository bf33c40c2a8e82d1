/*
 * Searches the active objects for leftovers and describes one of them in words. Find visits the
 * objects and leaves the judgement of motions, switches and talks to the helpers above it. These
 * read private fields through FieldOf, so each name and type given here must match the field
 * exactly: FieldOf dereferences its result without a check.
 */
#include "Checks/Traces.h"

#include "Animation/Animator.h"
#include "Camera/NpcOcclusionBlocker.h"
#include "Look/SceneSearch.h"
#include "Npc/Body/CharacterAnimationDriver.h"
#include "Npc/NpcController.h"
#include "Npc/Wandering/NpcNavigationController.h"
#include "Props/AbstractBoopMotion.h"
#include "Props/BoopToggleBehaviour.h"
#include "Scene/SceneObject.h"

namespace {

// Opens what a motion keeps for its kinds.
struct Motion : AbstractBoopMotion {
    // Deriving from the motion gives access to _baseScale, and the member pointer then works on a
    // motion of any kind. A motion whose target is gone counts as at rest.
    static bool IsAtRest(const AbstractBoopMotion& motion) {
        const auto target = Traces::FieldOf<Ref<SceneObject>>(motion, "_target").Lock();
        return !target || Distance(target->GetTransform().LocalScale(), motion.*(&Motion::_baseScale)) < 1e-3f;
    }
};

// The objects of one state must be on and those of the other off. Objects that are gone are passed
// over, and the material is compared only if both it and the renderer exist.
bool ShowsItsState(const BoopToggleBehaviour& toggle) {
    const bool stateB = toggle.IsInStateB();
    const auto areActive = [&](std::string_view objects, bool isActive) {
        return std::ranges::all_of(Traces::FieldOf<std::vector<Ref<SceneObject>>>(toggle, objects),
                                   [&](const auto& object) { return !object || object->IsActiveSelf() == isActive; });
    };
    const auto& material = Traces::FieldOf<Asset<Material>>(toggle, stateB ? "_stateBMaterial" : "_stateAMaterial");
    const auto renderer = Traces::FieldOf<Ref<Renderer>>(toggle, "_materialTarget").Lock();
    return areActive("_stateA", !stateB) && areActive("_stateB", stateB) &&
           (!material || !renderer || renderer->GetMaterial(Traces::FieldOf<int>(toggle, "_materialSlot")) == material.Share());
}

std::string TraceOfTalk(const SceneObject& object) {
    const auto* npc = object.Find<NpcController>();
    if (!npc) return {};
    if (npc->Navigation() && npc->Navigation()->IsPosted()) return object.Name + " still stands there as if in a conversation";
    auto* driver = object.FindBelow<CharacterAnimationDriver>();
    if (driver && driver->Object().Find<Animator>()->GetBool("isTalking")) return object.Name + " still moves the mouth";
    return {};
}

}  // namespace

std::string Traces::Find(Engine& engine, bool isAtLeisure) {
    std::string trace;
    EachActiveObject(engine, [&](const SceneObject& object) {
        // The first object with a trace ends the search, as the others return here. Within one
        // object a later check overwrites an earlier one, so a talk is named rather than a fade.
        if (!trace.empty()) return;
        const auto* motion = object.Find<AbstractBoopMotion>();
        const auto* toggle = object.Find<BoopToggleBehaviour>();
        if (motion && motion->IsActive() && !Motion::IsAtRest(*motion)) trace = object.Name + " is still squashed";
        if (toggle && !ShowsItsState(*toggle)) trace = object.Name + " doesn't look as it was switched";
        if (!isAtLeisure) return;
        const auto* blocker = object.Find<NpcOcclusionBlocker>();
        if (blocker && blocker->Fade() > 0) trace = object.Name + " is still faded";
        if (auto talk = TraceOfTalk(object); !talk.empty()) trace = talk;
    });
    return trace;
}
