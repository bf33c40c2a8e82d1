#pragma once
#include "Display/OpenGL/GraphicsDevice.h"

#include <vector>

// Brings the items of a view into their order, joins neighbours that look alike, and has them drawn.
class Painter {
public:
    explicit Painter(Surface& surface) : _device(surface) {}

    PropertySet Globals;  // for the shaders of all materials that have no value of their own

    // Without a color the view is drawn over what is in the texture already.
    void Draw(const DrawList& list, const View& view, const Texture& target, const std::optional<Color>& clear);

    GraphicsDevice& Device() { return _device; }
    // What was drawn since somebody last set it to nothing.
    struct Work {
        std::int64_t Batches = 0, Triangles = 0;
    };
    Work Done;

private:
    struct Sorted {
        const DrawItem* Item;
        bool IsSeeThrough;
        float Distance;
    };

    void Sort(const DrawList& list, const View& view);
    void AddBatch(const DrawItem& item);
    bool JoinsLast(const DrawItem& item) const;

    GraphicsDevice _device;
    std::vector<Sorted> _sorted;
    std::vector<GraphicsDevice::Batch> _batches;
    Mesh _joined;  // the vertices of all joined items of a view
};
