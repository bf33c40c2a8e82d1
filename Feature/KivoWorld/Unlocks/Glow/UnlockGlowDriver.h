#pragma once
#include "Display/Renderer.h"

class UnlockGlowTarget;

// Makes a target glow through overrides of its renderers, so no material changes. What doesn't glow carries none.
// Renderers called "BurnHalo" are shown only while it glows, and those called "BurnShell" are left alone.
class UnlockGlowDriver {
public:
    // Collects the renderers only when the target is another one.
    void SetTarget(UnlockGlowTarget* target);
    void Collect(const UnlockGlowTarget* target);
    // 0 is none and 1 is full.
    void Apply(float value);

private:
    struct Body {
        Ref<::Renderer> Renderer;
        int MaterialCount;
    };

    std::vector<Ref<Renderer>> _halos;
    std::vector<Body> _bodies;
    PropertyBlock _block;
    Ref<UnlockGlowTarget> _target;
    bool _blocksApplied = false;
};
