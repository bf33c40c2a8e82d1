// Turns one tree of elements into a mesh. Changed quads are overwritten in place; the mesh is rebuilt only when elements
// were added or removed, or need more quads.
// Moving the root by whole pixels, as markers do, only moves the finished mesh.
#pragma once
#include "Display/DrawItem.h"
#include "Display/Mesh.h"
#include "Elements/ElementPaint.h"

#include <memory>
#include <vector>

class Element;
class ElementImages;

class DocumentPainter {
public:
    // Brings the mesh up to date.
    void Paint(Element& root, ElementImages& images);

    // The matrix maps panel coordinates, y downwards, to the space in which the document is drawn.
    void Show(DrawList& list, const Material& material, const Matrix4& place, int order);

private:
    // A run of triangles with one texture, cut off by one clip.
    struct Run {
        std::shared_ptr<const Texture> Image;
        int Clip = -1;
    };
    // A clip rectangle, which is transformed together with the element that clips.
    struct ElementClip {
        ElementTransform Frame;
        Clip Shown;
    };
    enum class Work { Rewrite, Build };

    // False when a rewrite isn't enough.
    bool Visit(Element& element, const PaintSurroundings& outer);
    bool MakeQuads(Element& element);
    ElementClip ClipOf(const Element& element, const PaintSurroundings& around) const;
    void Append(const ElementQuad& quad, int clip);
    void Write(std::size_t vertex, const ElementQuad& quad, const PaintSurroundings& around);
    Vector2 Snapped(Vector2 point) const;

    Mesh _mesh;
    Vector2 _offset{0};               // of the mesh on the panel
    ElementTransform _rootTransform;  // into the mesh
    std::vector<Run> _runs;
    std::vector<ElementClip> _clips;
    Work _work = Work::Build;
    float _pixelsPerUnit = 0;
    int _textEdition = 0;
    const Element* _root = nullptr;    // while painting
    ElementImages* _images = nullptr;  // while painting
};
