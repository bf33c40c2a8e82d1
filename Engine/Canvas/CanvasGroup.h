// Fades and locks everything below its object at once.
#pragma once
#include "Animation/IAnimatable.h"
#include "Canvas/PointerHandlers.h"
#include "Records/Members.h"
#include "Scene/Component.h"

class CanvasGroup final : public Component, public IRaycastFilter, public IAnimatable {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool BlocksRaycasts() const { return _blocksRaycasts; }
    void SetBlocksRaycasts(bool blocks) { _blocksRaycasts = blocks; }

    // The combined effect of all groups on an object and its ancestors.
    static bool AllowInteraction(const SceneObject& object);
    static float AlphaOf(const SceneObject& object);

    // Clips can move its "alpha".
    std::function<void(float)> SetterOf(std::string_view property) override;
    bool IsRaycastLocationValid(Vector2, const View&) override { return _blocksRaycasts; }

protected:
    void OnEnabled() override { Changed(); }
    void OnDisabled() override { Changed(); }

private:
    void Changed();
    float _alpha = 1;
    bool _interactable = true, _blocksRaycasts = true;

public:
    using Serialised = Members<CanvasGroup, &CanvasGroup::_alpha, &CanvasGroup::_interactable, &CanvasGroup::_blocksRaycasts>;
};
