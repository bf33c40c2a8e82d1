#include "Board/ChessBoardArrows.h"

#include "Activity/ChessMessages.h"
#include "Animation/DecorationAnimations.h"
#include "Board/BoardArrowView.h"
#include "Items/BoardArrowDecoration.h"
#include "Items/ChessBoardItemFactory.h"
#include "Theme/KivoTheme.h"

#include <algorithm>

void ChessBoardArrows::Initialize(ChessBoardItemFactory& factory, const ChessBoardGrid& coordinates) {
    _factory = factory;
    _coordinates = &coordinates;
}

void ChessBoardArrows::OnEnabled() {
    _themeChanged = KivoTheme::Changed().Subscribe(*this, [this](KivoThemeMode) {
        for (const auto& arrow : _placed) ApplyStyle(arrow);
    });
}

void ChessBoardArrows::SetArrows(const std::vector<ChessArrow>& arrows) {
    _desired.clear();
    for (const auto& arrow : arrows) {
        const BoardSquare from{arrow.From.Row, arrow.From.Col}, to{arrow.To.Row, arrow.To.Col};
        if (!from.IsOnBoard() || !to.IsOnBoard() || from == to) continue;
        const ArrowPlacement placement{_coordinates->KmpToDisplay(from), _coordinates->KmpToDisplay(to),
                                       ChessWire::TryParseArrowColor(arrow.ArrowColor).value_or(ChessArrowColor::Gray)};
        if (std::ranges::find(_desired, placement) == _desired.end()) _desired.push_back(placement);
    }
    Rebuild();
}

void ChessBoardArrows::Clear() { SetArrows({}); }

void ChessBoardArrows::Rebuild() {
    std::vector<ArrowPlacement> missing = _desired;
    std::erase_if(_placed, [&](const PlacedArrow& arrow) {
        if (std::erase(missing, arrow.Placement) > 0) return false;
        if (const auto decoration = arrow.Decoration.Lock()) decoration->Despawn();
        return true;
    });
    for (const auto& placement : missing) Place(placement);
}

void ChessBoardArrows::Place(const ArrowPlacement& placement) {
    BoardArrowDecoration& decoration = _factory->Decorations().SpawnArrow();
    const PlacedArrow& arrow = _placed.emplace_back(placement, Ref(decoration));
    ApplyStyle(arrow);
    decoration.View().SetPath(BuildArrowPath(placement.From, placement.To, decoration.Tail(), decoration.Head()));
    if (auto* draw = decoration.GetAnimation<DecorationArrowDrawAnimation>()) {
        decoration.View().SetProgress(0);
        draw->Play({decoration, placement.To});
    }
}

void ChessBoardArrows::ApplyStyle(const PlacedArrow& arrow) const {
    const auto decoration = arrow.Decoration.Lock();
    if (!decoration) return;
    const auto style = std::ranges::find(_styles, arrow.Placement.ArrowColor, &ArrowStyle::ArrowColor);
    const auto color = [&](Asset<KivoColor> ArrowStyle::* part) {
        return style == _styles.end() || !((*style).*part) ? Color::White : ((*style).*part)->Color();
    };
    decoration->View().SetStyle(color(&ArrowStyle::Fill), color(&ArrowStyle::Outline));
}
