/*
 * Shows and hides the mascot widget, and lends its panel a switched-off raycast flag that Hide
 * restores.
 */
#include "UI/Quit/QuitKivoVectaView.h"

#include "Scene/SceneObject.h"

void QuitKivoVectaView::Play() {
    if (std::exchange(_isPlaying, true)) return;
    _raycastTarget = _panelImage->IsRaycastTarget();
    _panelImage->SetRaycastTarget(false);
    EnableWidget(true);
}

void QuitKivoVectaView::Hide() {
    EnableWidget(false);
    if (std::exchange(_isPlaying, false) && _panelImage) _panelImage->SetRaycastTarget(_raycastTarget);
}

void QuitKivoVectaView::SetViewportBounds(const Rect& bounds) {
    // Anchors count upwards from the bottom, so y from 0.85 to 1 becomes 0 to 0.15.
    RectTransform::Of(Object()).SetAnchors({bounds.X, 1 - bounds.Max().y}, {bounds.Max().x, 1 - bounds.Y});
}
