// Turns presses on one canvas into the events of PointerHandlers.h.
#pragma once
#include "Canvas/PointerHandlers.h"
#include "Tasks/Living.h"

#include <vector>

class Canvas;
class Graphic;
class SceneObject;

class CanvasPointers {
public:
    explicit CanvasPointers(Canvas& canvas) : _canvas(canvas) {}

    // The topmost graphic that takes presses at a point of the screen.
    Graphic* GraphicAt(Vector2 point) const;

    void Down(int pointer, Vector2 point);
    void Move(int pointer, Vector2 point);
    void Up(int pointer, Vector2 point);
    void Lose(int pointer);
    void LoseAll();
    void Wheel(Vector2 point, float notches);

private:
    static constexpr float DragDistance = 10;  // pixels

    struct Tracked {
        CanvasPointer Pointer;
        Ref<SceneObject> Hovered, Pressed, Clicked, Dragged;
        bool IsDown = false;
    };
    std::vector<Tracked>::iterator Find(int pointer);
    Tracked& Track(int pointer, Vector2 point, const View& view);
    void Hover(int pointer, SceneObject* object);
    void Release(Tracked tracked, bool clicks);

    Canvas& _canvas;
    std::vector<Tracked> _tracked;
};
