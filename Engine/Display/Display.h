#pragma once
#include "Display/DamageTracker.h"
#include "Display/Fingerprint.h"
#include "Display/Lighting.h"
#include "Display/MovingSharpness.h"
#include "Display/Painter.h"
#include "Display/Surface.h"
#include "Display/VisibleList.h"
#include "Runtime/QualityLevels.h"
#include "Tasks/Living.h"

#include <filesystem>
#include <memory>
#include <vector>

class Clocks;
class Loop;
class SceneryBatches;
class ShadowMap;

// A camera as the display knows it: draws the world onto the screen or into a texture of its own.
class ICamera {
public:
    virtual ~ICamera() = default;
    virtual View See(Vector2 pixels) const = 0;
    virtual Color Background() const = 0;
    virtual int Order() const { return 0; }                       // higher draws later
    virtual const Texture* DrawsInto() const { return nullptr; }  // none is the screen
};

// A light as the display knows it.
class ILight {
public:
    virtual ~ILight() = default;
    virtual void Shine(Lighting& lighting) const = 0;
};

// The picture that the learner sees: what the cameras see of the world, and over it what is laid out on the screen itself.
class Display final : public Living {
public:
    explicit Display(std::unique_ptr<Surface> surface);
    // It draws only frames that are due and differ from the last.
    Display(std::unique_ptr<Surface> surface, Loop& loop);
    ~Display();

    // Only every n-th frame is drawn; the loop itself keeps its pace.
    int RenderInterval = 1;

    Vector2 Size() const { return Vector2(_surface->Pixels()); }  // in pixels
    Rect SafeArea() const { return _surface->SafeArea(); }
    PropertySet& Globals() { return _painter.Globals; }
    // From now on, drawing follows the current quality level.
    void Follow(const QualityLevels& levels) { _levels = &levels; }

    void AddToWorld(IVisible& visible) { _world.Add(visible); }
    void AddToScreen(IVisible& visible) { _screen.Add(visible); }
    void Remove(IVisible& visible);
    SceneryBatches& GetScenery() { return *_scenery; }
    void Add(ICamera& camera);
    void Remove(ICamera& camera);
    void Add(ILight& light) { _lights.push_back(&light); }
    void Remove(ILight& light) { std::erase(_lights, &light); }

    // The camera whose picture is in front on the screen.
    ICamera* MainCamera() const;
    // The default material of sprites and interface graphics.
    const Material& FlatMaterial() const { return *_flat; }

    // Once a frame. Draws when the frame is due, something has changed, and the surface is visible. It keeps no graphics memory
    // once the surface isn't visible any more.
    void Step();
    // The next frame that is drawn makes anew what it needs.
    void FreeGraphicsMemory() { _painter.Device().FreeAll(); }
    void Draw();
    // Both draw the frame first, even if it isn't due.
    Picture TakePicture();
    void SavePicture(const std::filesystem::path& file) { TakePicture().Save(file); }

    int DrawnFrames() const { return _drawnFrames; }  // frames that were due and changed, visible or not
    const GraphicsDevice& Device() const { return _painter.Device(); }
    const GraphicsDevice::Work& LastFrame() const { return _painter.Device().Done; }

private:
    // What one camera sees in this frame.
    struct Shot {
        const Texture* Target = nullptr;
        View Seen = View::Screen({1, 1});
        Color Background;
        DrawList Items;
    };

    const PictureQuality& Quality() const;
    float Time() const;
    void Collect();
    void Light();
    Fingerprint LookBeneathScreenItems() const;
    Fingerprint Look() const;
    std::optional<Rect> FindDamage();
    void Paint();

    std::unique_ptr<Surface> _surface;
    Painter _painter;
    const Clocks* _clocks = nullptr;
    const QualityLevels* _levels = nullptr;
    std::unique_ptr<Material> _flat;

    VisibleList _world, _screen;
    std::unique_ptr<SceneryBatches> _scenery;
    std::vector<ICamera*> _cameras;
    std::vector<ILight*> _lights;

    std::optional<Lighting> _lighting;
    std::unique_ptr<ShadowMap> _shadows;
    std::vector<Shot> _shots;
    DrawList _screenItems;
    std::shared_ptr<Texture> _picture, _scaledWorld;
    Fingerprint _shown;
    DamageTracker _damage;
    MovingSharpness _sharpness;
    int _skippedFrames = 0, _drawnFrames = 0;
    bool _wasVisible = false;
};
