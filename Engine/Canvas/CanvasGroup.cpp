/*
 * Passes a group's changes on and answers for an object by walking up its ancestors. A new alpha
 * rearranges the canvases; a change of interaction, or enabling and disabling, also tells the
 * selectables below.
 */
#include "Canvas/CanvasGroup.h"

#include "Canvas/Canvases.h"
#include "Canvas/Selectable.h"
#include "Runtime/Engine.h"

void CanvasGroup::SetAlpha(float alpha) {
    if (std::exchange(_alpha, alpha) != alpha && IsActive()) GetEngine().Get<Canvases>().Rearrange();
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (std::exchange(_interactable, interactable) != interactable) Changed();
}

void CanvasGroup::Changed() {
    GetEngine().Get<Canvases>().Rearrange();
    for (Selectable* selectable : Object().FindAllBelow<Selectable>()) selectable->OnGroupChanged();
}

// One active group that forbids interaction is enough, however many above it allow it.
bool CanvasGroup::AllowInteraction(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const auto* group = above->Find<CanvasGroup>(); group && group->IsActive() && !group->IsInteractable()) return false;
    return true;
}

// Nested groups multiply: 0.5 inside 0.5 gives 0.25.
float CanvasGroup::AlphaOf(const SceneObject& object) {
    float alpha = 1;
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const auto* group = above->Find<CanvasGroup>(); group && group->IsActive()) alpha *= group->Alpha();
    return alpha;
}

// The setter holds this group's plain pointer and must not outlive it.
std::function<void(float)> CanvasGroup::SetterOf(std::string_view property) {
    if (property != "alpha") return {};
    return [this](float alpha) { SetAlpha(alpha); };
}
