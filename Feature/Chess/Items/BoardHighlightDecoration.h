// Fills a square, in a color that suits the square.
#pragma once
#include "Items/BoardDecoration.h"
#include "Theme/KivoColor.h"

// Listens to the theme only while enabled, which is why OnEnabled always repaints: the theme may
// have changed in between.
class BoardHighlightDecoration final : public BoardDecoration {
protected:
    void OnEnabled() override;
    void OnDisabled() override { _themeChanged.Dispose(); }
    // The new square may have the other shade.
    void OnSquareSet(BoardSquare) override { Repaint(); }

private:
    void Repaint();

    // Either may be unset; Repaint then falls back to white.
    Asset<KivoColor> _whiteSquareColor, _graySquareColor;
    Subscription _themeChanged;

public:
    using Serialised = Extends<BoardHighlightDecoration, BoardDecoration, &BoardHighlightDecoration::_whiteSquareColor,
                               &BoardHighlightDecoration::_graySquareColor>;
};
