#pragma once
#include "Maths/Vector.h"

#include <memory>

// Where the pictures go: a window, nothing at all, or what an embedding app gives us.
// It owns an OpenGL ES 3 context, which is made current before each use, so that several can live side by side.
class Surface {
public:
    virtual ~Surface() = default;
    virtual void MakeCurrent() = 0;
    // Another number for each new context, after the system has taken the last with all that was in it; 0 while there is none.
    virtual int ContextNumber() const { return 1; }
    virtual glm::ivec2 Pixels() const = 0;
    virtual bool IsVisible() const = 0;  // false off screen, where pictures are only read back
    virtual void Present() = 0;
    // Whether what was presented last has to be shown again, though it is still the same.
    virtual bool HasLostPicture() { return false; }
    // The part that nothing of the device covers, such as a rounded corner or a camera.
    virtual Rect SafeArea() const { return {0, 0, float(Pixels().x), float(Pixels().y)}; }
};

// A context without a window.
class OffscreenSurface : public Surface {
public:
    OffscreenSurface(int width, int height);
    ~OffscreenSurface() override;
    void MakeCurrent() override;
    glm::ivec2 Pixels() const override { return {_width, _height}; }
    bool IsVisible() const override { return false; }
    void Present() override {}

private:
    int _width, _height;
    void* _display = nullptr;
    void* _context = nullptr;
};
