#pragma once
#include "Display/DrawItem.h"
#include "Display/Mesh.h"
#include "Display/PropertySet.h"
#include "Display/Texture.h"
#include "Display/View.h"

#include <memory>
#include <optional>

class Surface;

// The graphics card: keeps copies of meshes, textures and shaders, and draws one batch after the other.
// All OpenGL of the drawing stands behind it.
class GraphicsDevice {
public:
    struct Batch {
        const ::Mesh* Mesh;
        ::Mesh::Part Part;
        const DrawItem* Item;  // for everything but the triangles
        bool IsPlaced;         // the vertices are in the world already
    };

    explicit GraphicsDevice(Surface& surface);
    ~GraphicsDevice();

    // Everything until the next Begin goes into this texture.
    void Begin(const Texture& target, const View& view, const std::optional<Color>& clear);
    void Draw(const Batch& batch, const PropertySet& globals);

    Picture Read(const Texture& target);
    void CopyToWindow(const Texture& target, glm::ivec2 window);
    void FreeUnused();

private:
    struct State;
    std::unique_ptr<State> _state;
};
