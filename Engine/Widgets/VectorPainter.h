// Draws shapes into a picture. Places count from the upper left corner, y downwards; angles are degrees, clockwise.
//
//     painter.Circle({50, 50}, 40).Fill(Paint::Radial({40, 35}, 50, {{0, light}, {1, dark}}));
//     {
//         const auto turned = painter.Keep();  // everything in these braces
//         painter.Move({50, 50}).Turn(30);
//         painter.Box({-20, -5, 40, 10}, 5).Draw(white, ink, 2);
//     }
#pragma once
#include "Maths/Vector.h"

#include <functional>
#include <initializer_list>
#include <string_view>
#include <vector>

typedef struct _cairo cairo_t;
struct Picture;

// A solid color or a gradient.
struct Paint {
    struct Stop {
        float At;
        Color Tint;
    };

    Paint(Color color) : Stops{{0, color}} {}
    static Paint Linear(Vector2 from, Vector2 to, std::vector<Stop> stops);
    static Paint Radial(Vector2 centre, float radius, std::vector<Stop> stops);

    std::vector<Stop> Stops;
    Vector2 From{0, 0}, To{0, 0};
    float Radius = 0;
};

class VectorPainter {
public:
    explicit VectorPainter(Picture& picture);
    VectorPainter(const VectorPainter&) = delete;
    ~VectorPainter();

    // Restores the transform and the clip when it is destroyed.
    class Kept {
    public:
        Kept(const Kept&) = delete;
        ~Kept();

    private:
        friend class VectorPainter;
        Kept(cairo_t* context, float alpha);
        cairo_t* _context;
        float _alpha;
    };
    [[nodiscard]] Kept Keep() { return Kept(_context, 1); }
    // The same, and everything drawn until then is blended as one translucent layer.
    [[nodiscard]] Kept Fade(float alpha) { return Kept(_context, alpha); }

    VectorPainter& Move(Vector2 by);
    VectorPainter& Turn(float degrees);
    VectorPainter& Scale(Vector2 factor);
    VectorPainter& Scale(float factor) { return Scale(Vector2(factor)); }

    // These add to the present shape, which Fill, Stroke, Draw or Clip use up.
    VectorPainter& Begin(Vector2 point);
    VectorPainter& Line(Vector2 to);
    VectorPainter& Curve(Vector2 handle1, Vector2 handle2, Vector2 to);
    VectorPainter& Close();
    VectorPainter& Circle(Vector2 centre, float radius) { return Ellipse(centre, Vector2(radius)); }
    VectorPainter& Ellipse(Vector2 centre, Vector2 radii);
    VectorPainter& Arc(Vector2 centre, float radius, float fromDegrees, float toDegrees);
    VectorPainter& Box(const Rect& rect, float radius = 0);
    VectorPainter& Polygon(const std::vector<Vector2>& corners);
    VectorPainter& Star(Vector2 centre, float radius, int points = 5, float waist = 0.5f);
    // The outline of a line of text in the app's bold face, around its middle.
    VectorPainter& Text(std::string_view text, Vector2 middle, float size);

    void Fill(const Paint& paint);
    void Stroke(const Paint& paint, float width);
    void Draw(const Paint& fill, const Paint& stroke, float width);
    void Clip();
    void DrawPicture(const Picture& picture, const Rect& place);

private:
    void Use(const Paint& paint);
    cairo_t* _context;
};
