/*
 * Keeps a clip area in the mask's own space, cut down to what the enclosing mask leaves. Update
 * reads the outer mask's stored area, so outer masks have to be updated before inner ones.
 */
#include "Canvas/RectMask.h"

#include "Canvas/Canvases.h"
#include "Canvas/RectTransform.h"
#include "Runtime/Engine.h"

#include <algorithm>

void RectMask::OnEnabled() { GetEngine().Get<Canvases>().Rearrange(); }
void RectMask::OnDisabled() { GetEngine().Get<Canvases>().Rearrange(); }

bool RectMask::IsRaycastLocationValid(Vector2 screenPoint, const View& eventCamera) {
    return RectTransform::Of(Object()).ContainsScreenPoint(screenPoint, eventCamera);
}

void RectMask::Update(const RectMask* outer) {
    _clip = {RectTransform::Of(Object()).GetRect(), _radius, GetTransform().FromWorld()};
    if (!outer) return;
    // Masks in masks are parallel in practice, so the outer one is a rectangle here as well.
    const Matrix4 toHere = _clip.FromWorld * outer->GetTransform().ToWorld();
    const Vector2 a(toHere * Vector4(outer->_clip.Area.Min(), 0, 1)), b(toHere * Vector4(outer->_clip.Area.Max(), 0, 1));
    // A turn or mirroring can swap the two corners, so they are sorted first.
    const Vector2 min = glm::max(_clip.Area.Min(), glm::min(a, b)), max = glm::min(_clip.Area.Max(), glm::max(a, b));
    // Masks that don't overlap, such as 0 to 10 and 20 to 30, leave an area of no width instead of
    // a negative one.
    _clip.Area = Rect::Between(min, glm::max(min, max));
}
