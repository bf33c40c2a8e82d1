/*
 * Sorts the renderers below a target into halos and bodies, to which Apply then writes the glow,
 * so SetTarget or Collect has to come first.
 */
#include "Unlocks/Glow/UnlockGlowDriver.h"

#include "Scene/SceneObject.h"
#include "Unlocks/UnlockGlowTarget.h"

namespace {

constexpr PropertyName UnlockGlow = "_UnlockGlow";
constexpr float GlowThreshold = 0.001f;

}  // namespace

void UnlockGlowDriver::SetTarget(UnlockGlowTarget* target) {
    if (_target.Lock().get() == target) return;
    Collect(target);
    _target = target;
}

void UnlockGlowDriver::Collect(const UnlockGlowTarget* target) {
    _halos.clear();
    _bodies.clear();
    if (!target) return;
    for (Renderer* renderer : target->Object().FindAllBelow<Renderer>()) {
        const std::string& name = renderer->Object().Name;
        if (name == "BurnHalo")
            _halos.emplace_back(renderer);
        else if (name != "BurnShell")
            _bodies.push_back({renderer, renderer->MaterialCount()});
    }
}

void UnlockGlowDriver::Apply(float value) {
    const bool glows = value > GlowThreshold;
    for (const auto& halo : _halos) {
        if (!halo) continue;
        if (halo->IsEnabled() != glows) halo->SetEnabled(glows);
        _block = halo->GetBlock();
        _block.SetFloat(UnlockGlow, value);
        halo->SetBlock(_block);
    }

    // The first value without glow still passes, to remove the overrides, and later ones stop
    // here: of 0.5, 0 and 0, the first writes, the second removes and the third returns.
    if (!std::exchange(_blocksApplied, glows) && !glows) return;
    for (const auto& [renderer, materialCount] : _bodies) {
        // A renderer that is gone ends the loop before its first slot.
        for (int slot = 0; renderer && slot < materialCount; ++slot) {
            // A slot may hold other overrides, such as the tile of a face.
            _block = renderer->GetBlock(slot);
            if (glows)
                _block.SetFloat(UnlockGlow, value);
            else
                _block.Remove(UnlockGlow);
            renderer->SetBlock(slot, _block);
        }
    }
}
