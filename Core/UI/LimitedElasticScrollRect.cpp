/*
 * Limits an elastic drag before the base class moves the content, one axis at a time.
 */
#include "UI/LimitedElasticScrollRect.h"

void LimitedElasticScrollRect::SetContentAnchoredPosition(Vector2 position) {
    if (Movement() == MovementType::Elastic && Content()) {
        const Vector2 movement = position - Content()->AnchoredPosition();
        const Rect content = ContentBounds(), view = ViewBounds();
        const float most = std::max(0.0f, _maxOverscroll);
        for (const int axis : {0, 1}) {
            // An axis that does not scroll, or whose content fits the view, is left to the base.
            if (!(axis == 0 ? IsHorizontal() : IsVertical()) || content.Size()[axis] <= view.Size()[axis]) continue;
            const float low = content.Min()[axis] + movement[axis], high = content.Max()[axis] + movement[axis];
            // With a view from 0 to 100 and a limit of 80, content whose low edge would land at
            // 100 is moved back by 20. The far edge mirrors this.
            if (low > view.Min()[axis] + most)
                position[axis] -= low - (view.Min()[axis] + most);
            else if (high < view.Max()[axis] - most)
                position[axis] -= high - (view.Max()[axis] - most);
        }
    }
    ScrollView::SetContentAnchoredPosition(position);
}
