// A picture that moves by itself and reacts to its properties. Derive from it, add properties, and draw.
//
// Poses are best computed from the time that has passed since something happened, so that nothing needs to be kept in step:
//
//     Star() : VectaArtboard({100, 100}) {
//         Inputs().Add("pop_trig").Fired.Subscribe(*this, [this] { Start(_popped, 0.4f); });
//     }
//     void Draw(VectorPainter& painter) override { painter.Star({50, 50}, 40 * Part(_popped, 0.4f)).Fill(gold); }
#pragma once
#include "Maths/Numbers.h"
#include "Widgets/VectaProperties.h"
#include "Widgets/VectorPainter.h"

#include <limits>
#include <optional>

// A button or a text that an artboard draws.
struct VectaPart {
    std::string Name;
    std::string Text;
    Rect Area;  // in the artboard's units
    bool IsButton = false;
};

class VectaArtboard : public Living {
public:
    virtual ~VectaArtboard() = default;

    // Inputs belong to the state machine; the view model exists only where an artboard has one.
    VectaProperties& Inputs() { return _inputs; }
    const std::shared_ptr<VectaProperties>& ViewModelInstance() const { return _viewModel; }
    Event<std::string> EventReported;

    Vector2 Size() const { return _size; }
    float Width() const { return _size.x; }
    float Height() const { return _size.y; }
    // For an artboard that covers the screen, and so has to take its shape.
    void Resize(Vector2 size);

    virtual void Draw(VectorPainter& painter) = 0;
    // The area that is drawn at present. Override it if that is much less than the whole: smaller pictures are faster.
    virtual Rect DrawnArea() const { return {0, 0, _size.x, _size.y}; }
    virtual void OnPointerDown(Vector2 /*point*/) {}
    virtual void OnPointerUp(Vector2 /*point*/) {}
    // What can be pressed or read at present, so that scripts and tests can find it by name.
    virtual std::vector<VectaPart> Parts() const { return {}; }
    // Whether something is drawn there.
    bool IsHit(Vector2 point);

    // For the widget.
    void Advance(float seconds);
    bool IsMoving() const { return _time < _movesUntil || !_planned.empty(); }
    long Revision() const { return _revision; }

protected:
    using Moment = double;
    static constexpr Moment Never = std::numeric_limits<double>::infinity();  // not yet

    explicit VectaArtboard(Vector2 size) : _size(size) {}
    VectaProperties& AddViewModel() { return *(_viewModel = std::make_shared<VectaProperties>(RepaintCallback())); }

    double Time() const { return _time; }
    float Passed(Moment since) const { return float(_time - since); }  // seconds; below 0 before it has happened
    // The progress, from 0 to 1, of a movement of that length which began at the moment plus the delay.
    float Part(Moment since, float seconds, float delay = 0) const { return Clamp01((Passed(since) - delay) / seconds); }
    void Start(Moment& moment, float seconds);  // sets the moment to now, and keeps redrawing for that long
    void MoveFor(float seconds);
    void After(float seconds, std::function<void()> action);
    void Report(const std::string& event) { EventReported.Raise(event); }
    void Changed() { ++_revision; }

private:
    struct Planned {
        double Due;
        std::function<void()> Action;
    };

    std::function<void()> RepaintCallback();

    Vector2 _size;
    VectaProperties _inputs{RepaintCallback()};
    std::shared_ptr<VectaProperties> _viewModel;
    double _time = 0, _movesUntil = 0;
    long _revision = 1;
    std::vector<Planned> _planned;
};
