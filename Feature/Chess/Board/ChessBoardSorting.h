#pragma once

// The drawing order of everything on the board; higher comes later.
struct ChessBoardSorting {
    static constexpr int BoardSurfaceSortingOrder = -1;
    static constexpr int OverlaySortingOrder = 1;
    static constexpr int IndicatorSortingOrder = 2;
    static constexpr int SparkleSortingOrder = 3;
    static constexpr int RestingPieceSortingOrder = 5;
    static constexpr int SelectedPieceSortingOrder = 6;
    static constexpr int DraggedPieceSortingOrder = 7;  // above 6, a piece lies on the layer of dragged pieces
    static constexpr int ArrowSortingOrder = 8;
    // The panels that show the pieces.
    static constexpr int PiecesSurfaceSortingOrder = 5;
    static constexpr int DraggedPiecesSurfaceSortingOrder = 9;
};
