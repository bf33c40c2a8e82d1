/*
 * Keeps the points text and mirrors it in the label, whose object is inactive while the text is
 * empty.
 */
#include "Items/CaptureFeedbackDecoration.h"

#include "Canvas/TextLabel.h"

void CaptureFeedbackDecoration::SetPoints(const std::string& text) {
    // Stored before the label is looked up, so PointsText is right even without a label.
    _pointsText = text;
    const auto label = _label.Lock();
    if (!label) return;
    label->SetText(text);
    label->Object().SetActive(!text.empty());
}

void CaptureFeedbackDecoration::ResetForSpawn() {
    BoardDecoration::ResetForSpawn();
    SetPoints("");
}
