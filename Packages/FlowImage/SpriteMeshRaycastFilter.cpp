/*
 * Decides whether a pointer hits the mesh of a sprite: the screen point is taken into the image's
 * rectangle, scaled to the sprite's own units, then tested against the triangles until one
 * contains it.
 */
#include "FlowImage/SpriteMeshRaycastFilter.h"

#include "Canvas/Image.h"
#include "FlowImage/Geometry/PlaneMaths.h"
#include "Scene/SceneObject.h"

bool SpriteMeshRaycastFilter::IsRaycastLocationValid(Vector2 screenPoint, const View& eventCamera) {
    const auto* image = Object().Find<Image>();
    const Sprite* sprite = image ? image->ActiveSprite().get() : nullptr;
    const auto local = sprite ? image->GetRectTransform().PointFromScreen(screenPoint, eventCamera) : std::nullopt;
    const Rect area = image ? image->SpriteRect() : Rect();
    // The point is looked up only if there is a sprite, so past this line neither the image nor
    // the sprite is null.
    if (!local || !area.Contains(*local)) return false;

    // From the rectangle to the sprite, whose triangles lie around its own pivot.
    const Vector2 point = FractionIn(area, *local) * sprite->Size() - sprite->Pivot() / sprite->PixelsPerUnit();
    const auto corner = [&](std::size_t index) { return sprite->Vertices()[sprite->Triangles()[index]]; };
    for (std::size_t first = 0; first + 2 < sprite->Triangles().size(); first += 3)
        if (PointInTriangle2D(point, corner(first), corner(first + 1), corner(first + 2))) return true;
    return false;
}

bool SpriteMeshRaycastFilter::PointInTriangle2D(Vector2 point, Vector2 t0, Vector2 t1, Vector2 t2) {
    const auto side = [point](Vector2 from, Vector2 to) { return Dot(LeftOf(to - from), point - from); };
    // Inside the triangle the three sides agree in sign, whichever way the corners wind. A zero
    // lies on the line of an edge and goes with either sign.
    const auto [least, most] = std::minmax({side(t0, t1), side(t1, t2), side(t2, t0)});
    return least >= 0 || most <= 0;
}
