/*
 * Shows and hides the loudspeaker widget, and places it over a document element by turning that
 * element's bounds into screen fractions.
 */
#include "UI/Dialogue/SpeakerVectaView.h"

#include "Elements/Element.h"
#include "Scene/SceneObject.h"

void SpeakerVectaView::Play() {
    if (!std::exchange(_isVisible, true)) EnableWidget(true);
}

void SpeakerVectaView::Hide() {
    if (!std::exchange(_isVisible, false)) return;
    SetVoicePlaying(false);
    EnableWidget(false);
}

void SpeakerVectaView::SetViewportBounds(const Element& viewport, const Element& anchor) {
    const Rect whole = viewport.WorldBounds(), part = anchor.WorldBounds();
    // A viewport without size can't be divided by, so the former place is kept.
    if (whole.Width <= 0 || whole.Height <= 0) return;
    SetViewportBounds({(part.X - whole.X) / whole.Width, (part.Y - whole.Y) / whole.Height, part.Width / whole.Width,
                       part.Height / whole.Height});
}

void SpeakerVectaView::SetViewportBounds(const Rect& bounds) {
    // Anchors count from the bottom: Y 0.2 with height 0.1 becomes 0.7 to 0.8.
    Object().Find<RectTransform>()->SetAnchors({bounds.X, 1 - bounds.Max().y}, {bounds.Max().x, 1 - bounds.Y});
}
