// Hands presses to the topmost layer of the interface that takes them. A layer is a canvas, or the panel of a document.
#pragma once
#include "Maths/Vector.h"
#include "Tasks/Living.h"

#include <vector>

class Input;
class Loop;

// Points are pixels from the lower left corner of the screen.
class IPointerLayer {
public:
    virtual ~IPointerLayer() = default;
    virtual bool IsInWorld() const { return false; }  // drawn by a camera, so behind everything that lies on the screen
    virtual int Order() const = 0;                    // as it is drawn: higher is in front
    virtual bool Takes(Vector2 point) = 0;            // whether a press there is for this layer
    virtual void PointerDown(int pointer, Vector2 point) = 0;
    virtual void PointerMoved(int pointer, Vector2 point) = 0;  // also without a press, when a mouse moves over the layer
    virtual void PointerUp(int pointer, Vector2 point) = 0;
    virtual void PointerLost(int pointer) = 0;  // the press ends without a release, or the mouse has left the layer
    virtual void Wheel(Vector2 /*point*/, float /*notches*/) {}
};

class EventSystem final : public Living {
public:
    EventSystem() = default;
    // Dispatches the frame's pointer input to the layers.
    EventSystem(Loop& loop, const Input& input);

    static constexpr int Mouse = -1;  // the mouse as a pointer; fingers have their own numbers

    // Of equal layers, the one added later is in front.
    void Add(IPointerLayer& layer) { _layers.push_back(&layer); }
    void Remove(IPointerLayer& layer);

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool enabled);

    // The layer that would get a press there, if any.
    IPointerLayer* LayerAt(Vector2 point);
    bool IsOverInterface(Vector2 point) { return LayerAt(point) != nullptr; }

    void Down(int pointer, Vector2 point);
    void Move(int pointer, Vector2 point);
    void Up(int pointer, Vector2 point);
    void Cancel(int pointer);

private:
    struct Press {
        int Pointer;
        IPointerLayer* Layer;  // none: the press went past the interface
    };
    void Step(const Input& input);
    std::vector<Press>::iterator Find(int pointer);

    std::vector<IPointerLayer*> _layers;
    std::vector<Press> _presses;
    IPointerLayer* _hovered = nullptr;
    Vector2 _mouse{-1, -1};
    bool _isEnabled = true;
};
