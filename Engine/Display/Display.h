#pragma once
#include "Display/Fingerprint.h"
#include "Display/Painter.h"
#include "Display/Surface.h"
#include "Tasks/Living.h"

#include <filesystem>
#include <memory>
#include <vector>

class Loop;
struct Lighting;
class Shadows;

// Something that can be seen: hands its items to every view that is drawn.
class IVisible {
public:
    virtual ~IVisible() = default;
    virtual void Show(DrawList& list, const View& view) = 0;
};

// Looks at the world; draws it onto the screen or into a texture of its own.
class ICamera {
public:
    virtual ~ICamera() = default;
    virtual View See(Vector2 pixels) const = 0;
    virtual Color Background() const = 0;
    virtual int Order() const { return 0; }                       // higher draws later
    virtual const Texture* DrawsInto() const { return nullptr; }  // none is the screen
};

// Shines on the world.
class ILight {
public:
    virtual ~ILight() = default;
    virtual void Shine(Lighting& lighting) const = 0;
};

// The picture that the learner sees: what the cameras see of the world, and over it what is laid out on the screen itself.
class Display final : public Living {
public:
    explicit Display(std::unique_ptr<Surface> surface);
    // Draws when it is time for that.
    Display(std::unique_ptr<Surface> surface, Loop& loop);
    ~Display();

    // One frame of so many is drawn; the loop itself keeps its pace. The same for the whole process.
    inline static int RenderInterval = 1;

    Vector2 Size() const { return Vector2(_surface->Pixels()); }  // in pixels
    Rect SafeArea() const { return _surface->SafeArea(); }
    PropertySet& Globals() { return _painter.Globals; }

    void AddToWorld(IVisible& visible) { _world.push_back(&visible); }
    void AddToScreen(IVisible& visible) { _screen.push_back(&visible); }
    void Remove(IVisible& visible);
    void Add(ICamera& camera);
    void Remove(ICamera& camera);
    void Add(ILight& light) { _lights.push_back(&light); }
    void Remove(ILight& light) { std::erase(_lights, &light); }

    // The one whose picture is in front on the screen.
    ICamera* MainCamera() const;
    // What flat things are drawn with that have no material of their own.
    const Material& FlatMaterial();

    // Once a frame. Draws when the frame is due, something has changed, and somebody looks.
    void Step();
    void Draw();
    // Both draw first, in any case.
    Picture TakePicture();
    void SavePicture(const std::filesystem::path& file) { TakePicture().Save(file); }

    int DrawnFrames() const { return _drawnFrames; }  // those that were due and differed, seen or not
    const Painter::Work& LastFrame() const { return _painter.Done; }

private:
    void Light();
    Fingerprint Look();
    template <class Visit>
    void EachView(Visit&& visit);
    void Collect(const std::vector<IVisible*>& visibles, const View& view);

    std::unique_ptr<Surface> _surface;
    Painter _painter;
    std::shared_ptr<Texture> _picture;
    std::vector<IVisible*> _world, _screen;
    std::vector<ICamera*> _cameras;
    std::vector<ILight*> _lights;
    std::unique_ptr<Material> _flat;
    std::unique_ptr<Lighting> _lighting;
    std::unique_ptr<Shadows> _shadows;
    DrawList _list;
    Fingerprint _shown;
    std::int64_t _seenTriangles = 0;
    int _skippedFrames = 0, _drawnFrames = 0;
};
