// The arrows that the host wants to see. Those that stay are left alone; new ones are drawn in.
#pragma once
#include "Activity/ChessWire.h"
#include "Assets/Asset.h"
#include "Board/ChessBoardGrid.h"
#include "Messaging/Subscription.h"
#include "Scene/Component.h"
#include "Theme/KivoColor.h"

class BoardArrowDecoration;
class ChessBoardItemFactory;
struct ChessArrow;

class ChessBoardArrows final : public Component {
public:
    void Initialize(ChessBoardItemFactory& factory, const ChessBoardGrid& coordinates);

    void SetArrows(const std::vector<ChessArrow>& arrows);
    void Clear();
    bool HasArrows() const { return !_placed.empty(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override { _themeChanged.Dispose(); }

private:
    struct ArrowStyle {
        ChessArrowColor ArrowColor = ChessArrowColor::Gray;
        Asset<KivoColor> Fill, Outline;
    };
    struct ArrowPlacement {
        BoardSquare From, To;
        ChessArrowColor ArrowColor;
        bool operator==(const ArrowPlacement&) const = default;
    };
    struct PlacedArrow {
        ArrowPlacement Placement;
        Ref<BoardArrowDecoration> Decoration;
    };

    void Rebuild();
    void Place(const ArrowPlacement& placement);
    void ApplyStyle(const PlacedArrow& arrow) const;

    std::vector<ArrowStyle> _styles;
    std::vector<ArrowPlacement> _desired;
    std::vector<PlacedArrow> _placed;
    Ref<ChessBoardItemFactory> _factory;
    const ChessBoardGrid* _coordinates = nullptr;  // of the board
    Subscription _themeChanged;

public:
    using Serialised = Members<ChessBoardArrows, &ChessBoardArrows::_styles>;
};
