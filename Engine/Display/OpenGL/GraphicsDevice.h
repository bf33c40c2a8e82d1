#pragma once
#include "Display/DrawItem.h"
#include "Display/Mesh.h"
#include "Display/PropertySet.h"
#include "Display/Texture.h"
#include "Display/View.h"

#include <memory>
#include <optional>

class Surface;

// What the graphics driver says of itself.
struct GraphicsFacts {
    std::string Name, Vendor;
    int Version = 0;  // 32 for OpenGL ES 3.2
    int MaxTextureSize = 0, MaxCubemapSize = 0;
};

// The graphics card: keeps copies of meshes, textures and shaders, and draws one batch after the other.
// All OpenGL of the drawing stands behind it. Copies that were freed or lost are made anew when they are drawn again.
class GraphicsDevice {
public:
    struct Pass {
        const Texture& Target;
        const View& Seen;
        std::optional<Color> Clear{};  // without a color it draws over what is in the texture already
        std::optional<Rect> Region{};  // the pixels outside it stay as they are
    };
    struct Batch {
        const ::Mesh* Mesh;
        ::Mesh::Part Part;
        const DrawItem* Item;  // for everything but the triangles
        bool IsPlaced;         // the vertices are in the world already
    };
    // Of the present frame, or the last one.
    struct Work {
        std::int64_t Batches = 0, Triangles = 0;  // without those of the shadow map
        std::int64_t ShadowBatches = 0, UploadedBytes = 0;
        std::optional<Rect> Damage{};  // the part of the screen that was painted, unless it was all
    };

    explicit GraphicsDevice(Surface& surface);
    ~GraphicsDevice();

    Work Done;
    // False when nothing has been drawn in the surface's context yet, or nothing is left of it: what was drawn into textures is
    // gone as well.
    bool HasCopies() const;
    // True for a software renderer.
    bool IsSoftware() const;
    GraphicsFacts Describe() const;

    // The time is what shaders read as Time. With soft shadows SOFT_SHADOWS is a defined name in those that know it.
    // False if there is no context: then nothing may be drawn.
    bool BeginFrame(float time, bool hasSoftShadows);
    // Compiles and uploads what the item needs, without drawing it.
    void Preload(const DrawItem& item);
    // Everything until the next Begin belongs to this pass.
    void Begin(const Pass& pass);
    void Draw(const Batch& batch, const PropertySet& globals);

    Picture Read(const Texture& target);
    // Both scale the source to fit. The destination must not be multisampled.
    void Copy(const Texture& from, const Texture& into);
    void CopyToWindow(const Texture& from, glm::ivec2 window);
    void EndFrame();

    // Frees the GPU's copies of destroyed resources. Costs nothing when there are none.
    void FreeUnused();
    void FreeAll();

private:
    bool Enter();
    struct State;
    std::unique_ptr<State> _state;
};
