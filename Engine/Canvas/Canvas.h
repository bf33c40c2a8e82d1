// Shows the graphics below its object: flat on the screen, on a plane in front of a camera, or as a thing in the world.
#pragma once
#include "Canvas/CanvasPointers.h"
#include "Canvas/EventSystem.h"
#include "Canvas/RectTransform.h"
#include "Display/Camera.h"

class Graphic;
class RectMask;

enum class CanvasMode { Overlay, Camera, World };

class Canvas final : public Component, public IVisible, public IPointerLayer {
public:
    // A canvas below another one is part of it, with an order of its own if that isn't 0.
    bool IsRoot() const { return _isRoot; }

    CanvasMode Mode() const { return _mode; }
    void SetMode(CanvasMode mode);
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }

    // The screen's size in canvas units; the width counts, or the height, or something between. Without it units are pixels.
    void SetReferenceSize(Vector2 size, float matchHeight = 0);
    float ScaleFactor() const;  // pixels a unit, on the screen
    Vector2 Size() const { return RectTransform::Of(Object()).Size(); }
    float ReferencePixelsPerUnit() const { return _referencePixelsPerUnit; }

    // Without a camera the canvas is drawn in screen space.
    void SetCamera(Camera* camera) { _camera = camera; }
    Camera* GetCamera() const { return _mode == CanvasMode::Overlay ? nullptr : _camera.Lock().get(); }
    View GetView() const;

    Rect PixelAdjusted(const Rect& rect, const Transform& transform) const;

    // The graphics in drawing order.
    struct Shown {
        Graphic* Item;
        RectMask* Mask;
    };
    const std::vector<Shown>& ShownGraphics() const;

    // For the interface pass: adapts to the screen's size, then collects the visible graphics.
    void Fit();
    void Arrange();
    // A graphic that has moved may lie between pixels now.
    void SnapToPixels();
    // Has its layout groups laid out again if objects of its own have come, gone or changed their order.
    void LayOutIfRearranged();

    void Show(DrawList& list, const View& view) override;

    bool IsInWorld() const override { return _mode != CanvasMode::Overlay; }
    int Order() const override { return _sortingOrder; }
    Graphic* GraphicAt(Vector2 point) const { return _pointers.GraphicAt(point); }
    bool Takes(Vector2 point) override { return GraphicAt(point) != nullptr; }
    void PointerDown(int pointer, Vector2 point) override { _pointers.Down(pointer, point); }
    void PointerMoved(int pointer, Vector2 point) override { _pointers.Move(pointer, point); }
    void PointerUp(int pointer, Vector2 point) override { _pointers.Up(pointer, point); }
    void PointerLost(int pointer) override { _pointers.Lose(pointer); }
    void Wheel(Vector2 point, float notches) override { _pointers.Wheel(point, notches); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;

private:
    void Join();
    void Leave();
    void Collect(SceneObject& object, RectMask* mask, float alpha);

    CanvasMode _mode = CanvasMode::Overlay;
    int _sortingOrder = 0;
    Vector2 _referenceSize{0, 0};
    float _matchHeight = 0, _referencePixelsPerUnit = 100, _planeDistance = 100;
    bool _pixelPerfect = false;

    Ref<Camera> _camera;
    CanvasPointers _pointers{*this};
    std::vector<Shown> _shown;
    std::vector<std::pair<RectMask*, RectMask*>> _masks;  // each with the one around it, outer ones first
    Fingerprint _laidOutContents;
    float _scaleFactor = 1;
    Ref<Canvas> _above;
    bool _isRoot = true;

public:
    using Serialised =
        Members<Canvas, &Canvas::_mode, &Canvas::_sortingOrder, &Canvas::_referenceSize, &Canvas::_matchHeight,
                &Canvas::_referencePixelsPerUnit, &Canvas::_planeDistance, &Canvas::_pixelPerfect, &Canvas::_camera>;
};
