#pragma once
#include "Display/OpenGL/GraphicsDevice.h"

#include <vector>

// Sorts the items of a view, batches neighbours that share their state, and draws them. Opaque items are sorted by
// material and then from near to far, transparent ones from far to near.
class Painter {
public:
    explicit Painter(Surface& surface);

    PropertySet Globals;  // for the shaders of all materials that have no value of their own

    void Draw(const DrawList& list, const GraphicsDevice::Pass& pass);

    GraphicsDevice& Device() { return _device; }
    const GraphicsDevice& Device() const { return _device; }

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
