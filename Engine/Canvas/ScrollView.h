// A window onto larger content, which follows the finger, glides on and springs back.
#pragma once
#include "Canvas/PointerHandlers.h"
#include "Canvas/RectTransform.h"

enum class MovementType { Unrestricted, Elastic, Clamped };

class ScrollView : public Component, public IDragHandler, public IWheelHandler, public ILateUpdate {
public:
    // By default the viewport is the own object and the content its first child.
    void SetContent(RectTransform* content) { _content = content; }
    void SetViewport(RectTransform* viewport) { _viewport = viewport; }
    RectTransform* Content() const;
    RectTransform& Viewport() const;

    bool IsHorizontal() const { return _horizontal; }
    bool IsVertical() const { return _vertical; }
    void SetAxes(bool horizontal, bool vertical);
    MovementType Movement() const { return _movementType; }
    void SetMovement(MovementType type) { _movementType = type; }
    Vector2 Velocity() const { return _velocity; }
    void StopMovement() { _velocity = {0, 0}; }

    void OnDragPrepared(const CanvasPointer& pointer) override;
    void OnDragBegan(const CanvasPointer& pointer) override;
    void OnDrag(const CanvasPointer& pointer) override;
    void OnDragEnded(const CanvasPointer&) override { _isDragging = false; }
    void OnWheel(const CanvasPointer& pointer, float notches) override;
    void LateUpdate() override;

protected:
    // Every movement of the content goes through this method.
    virtual void SetContentAnchoredPosition(Vector2 position);
    void OnDisabled() override;

    // In the viewport's space.
    Rect ContentBounds() const;
    const Rect& ViewBounds() const { return Viewport().GetRect(); }

private:
    // How far the content must move back to fill the view, if it were moved by this much.
    Vector2 Excess(Vector2 movement) const;

    bool _horizontal = true, _vertical = true;
    MovementType _movementType = MovementType::Elastic;
    float _elasticity = 0.1f;  // seconds to spring back
    bool _inertia = true;
    float _decelerationRate = 0.135f;  // the fraction of the speed left after a second
    float _scrollSensitivity = 40;     // units a notch

    Ref<RectTransform> _content, _viewport;
    Vector2 _velocity{0, 0}, _lastPosition{0, 0}, _dragStart{0, 0}, _contentStart{0, 0};
    bool _isDragging = false;

public:
    using Serialised = Members<ScrollView, &ScrollView::_horizontal, &ScrollView::_vertical, &ScrollView::_movementType,
                               &ScrollView::_elasticity, &ScrollView::_inertia, &ScrollView::_decelerationRate,
                               &ScrollView::_scrollSensitivity, &ScrollView::_content, &ScrollView::_viewport>;
};
