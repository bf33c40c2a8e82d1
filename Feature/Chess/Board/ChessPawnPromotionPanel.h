// Colors the promotion bubble by the theme.
#pragma once
#include "Assets/Asset.h"
#include "Records/Members.h"
#include "Theme/KivoColor.h"
#include "Theme/ThemeApplier.h"

class SdfSpeechBubble;

class ChessPawnPromotionPanel final : public ThemeApplier {
protected:
    void Apply() override;

private:
    // Locked anew on each Apply, which does nothing if there is no bubble.
    Ref<SdfSpeechBubble> _bubble;
    // Either may stay unset; Apply then uses white in its place.
    Asset<KivoColor> _fillColor, _outlineColor;

public:
    using Serialised = Members<ChessPawnPromotionPanel, &ChessPawnPromotionPanel::_bubble, &ChessPawnPromotionPanel::_fillColor,
                               &ChessPawnPromotionPanel::_outlineColor>;
};
