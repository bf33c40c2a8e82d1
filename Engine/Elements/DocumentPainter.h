// Turns one tree of elements into a mesh, and only when something in it changed.
#pragma once
#include "Display/DrawItem.h"
#include "Display/Mesh.h"
#include "Elements/ElementTransform.h"

#include <memory>
#include <vector>

class Element;
class ElementImages;
struct ElementQuad;

class DocumentPainter {
public:
    // Brings the mesh up to date.
    void Paint(Element& root, ElementImages& images);

    // The matrix leads from the panel, y downwards, to where the document is seen.
    void Show(DrawList& list, const Material& material, const Matrix4& place, int order);
    int RunCount() const { return int(_runs.size()); }

private:
    // A run of triangles with one texture, cut off by one clip.
    struct Run {
        std::shared_ptr<const Texture> Image;
        int Clip = -1;
    };
    struct Around {
        ElementTransform Transform;
        float Opacity = 1;
        int Clip = -1;
    };
    void Visit(Element& element, const Around& around);
    int AddClip(const Element& element, const Around& around);
    void Add(const ElementQuad& quad, const Around& around);
    Vector2 Snapped(Vector2 point) const;

    Mesh _mesh;
    std::vector<Run> _runs;
    std::vector<Clip> _clips;  // measured on the panel
    float _pixelsPerUnit = 1;
    int _textEdition = 0;
    ElementImages* _images = nullptr;  // while painting
};
