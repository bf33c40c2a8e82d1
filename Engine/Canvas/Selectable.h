// Base of what can be pressed: it knows its state, and its graphic shows it.
#pragma once
#include "Canvas/Graphic.h"
#include "Canvas/PointerHandlers.h"
#include "Maths/Color.h"
#include "Records/Members.h"
#include "Scene/Component.h"

enum class SelectionState { Normal, Highlighted, Pressed, Selected, Disabled };

// Multiplied with the graphic's own color.
struct SelectableColors {
    Color Normal{1, 1, 1, 1}, Highlighted{0.96f, 0.96f, 0.96f, 1}, Pressed{0.78f, 0.78f, 0.78f, 1}, Selected{1, 1, 1, 1},
        Disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float FadeSeconds = 0.1f;
};

class Selectable : public Component,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler {
public:
    // Its own flag; a group above may still forbid it.
    bool GetInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool IsInteractable() const { return _interactable && _groupAllows; }
    SelectionState State() const;

    void SetColors(const SelectableColors& colors);
    // The graphic that shows the state; by default the one on the own object.
    void SetTargetGraphic(Graphic* graphic);

    void OnPointerDown(const CanvasPointer& pointer) override;
    void OnPointerUp(const CanvasPointer& pointer) override;
    void OnPointerEnter(const CanvasPointer& pointer) override;
    void OnPointerExit(const CanvasPointer& pointer) override;
    void OnGroupChanged();
    void OnSelected(bool selected);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override { OnGroupChanged(); }

    virtual void DoStateTransition(SelectionState state, bool instant);
    // Forgets presses at once, without a transition.
    virtual void InstantClearState();

private:
    void Transition(bool instant = false);

    bool _interactable = true, _showsState = true;
    SelectableColors _colors;

    Ref<Graphic> _targetGraphic;
    bool _groupAllows = true, _isPointerDown = false, _isPointerInside = false, _isSelected = false;

public:
    using Serialised = Members<Selectable, &Selectable::_interactable, &Selectable::_showsState, &Selectable::_colors,
                               &Selectable::_targetGraphic>;
};
