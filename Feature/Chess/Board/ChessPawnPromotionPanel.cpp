/*
 * Gives the speech bubble its fill and outline colors, with white for one that isn't set.
 */
#include "Board/ChessPawnPromotionPanel.h"

#include "UI/SdfSpeechBubble.h"

void ChessPawnPromotionPanel::Apply() {
    const auto bubble = _bubble.Lock();
    if (!bubble) return;
    bubble->SetFillColor(_fillColor ? _fillColor->Color() : Color::White);
    bubble->SetOutlineColor(_outlineColor ? _outlineColor->Color() : Color::White);
}
