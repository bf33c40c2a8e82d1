#pragma once
#include <cstddef>
#include <vector>

class DrawList;
class GraphicsDevice;
class View;
class VisibleList;

// Anything drawable: it adds its items to every view that is drawn.
class IVisible {
public:
    virtual ~IVisible() = default;
    virtual void Show(DrawList& list, const View& view) = 0;
    // Called before its first frame, in view or not, so that uploading causes no hitch when it comes into view.
    virtual void Preload(GraphicsDevice&) {}

private:
    friend class VisibleList;
    VisibleList* _list = nullptr;
    std::size_t _slot = 0;
};

// Keeps its members in the order in which they came. Each knows its slot, so that leaving needs no search.
class VisibleList {
public:
    void Add(IVisible& visible);
    void Remove(IVisible& visible);

    void Show(DrawList& list, const View& view);
    void PreloadNewcomers(GraphicsDevice& device);
    // What was uploaded is gone.
    void PreloadAgain() { _preloaded = 0; }

private:
    void CloseGaps();

    std::vector<IVisible*> _slots;
    std::size_t _preloaded = 0;  // slots
    bool _hasGaps = false;
};
