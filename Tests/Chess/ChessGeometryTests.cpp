/*
 * Checks the board's arithmetic and the parsing of wire words by plain calls, without an app or a
 * host. Squares are pairs of row and column in two numberings: the game counts rows from white's
 * side, the display from the top of the screen. Arrows are tested in two steps, first from squares
 * to corner points, then from points to a rounded path measured by its length.
 */
#include "Activity/ChessWire.h"
#include "Board/BoardArrowPath.h"
#include "Board/ChessBoardGrid.h"

#include <numbers>

#include <gtest/gtest.h>

namespace {

TEST(ChessBoardGrid, TurnsWithTheLearner) {
    ChessBoardGrid grid;
    // With white at the bottom, x is the column minus 3.5 and y is 3.5 minus the display row, so
    // a1 lies at -3.5, -3.5. Turning the board mirrors both axes.
    EXPECT_EQ(grid.KmpToDisplay({0, 0}), (BoardSquare{7, 0}));
    EXPECT_EQ(grid.KmpToWorld({0, 0}), Vector3(-3.5f, -3.5f, 0));
    grid.WhiteAtBottom = false;
    EXPECT_EQ(grid.KmpToWorld({0, 0}), Vector3(3.5f, 3.5f, 0));
    EXPECT_EQ(grid.DisplayToKmp(grid.KmpToDisplay({2, 5})), (BoardSquare{2, 5}));
}

TEST(ChessBoardGrid, KnowsWhereTheBoardEnds) {
    // The edge at x = -4 still belongs to the a file, while x = 4 and y = -4 are outside. Height
    // plays no part.
    EXPECT_EQ(ChessBoardGrid::WorldToSquare({-4, -3.9f, 9}), (BoardSquare{7, 0}));
    for (const Vector3& outside : {Vector3(4, 0, 0), Vector3(0, -4, 0), Vector3(0, 4.01f, 0), Vector3(NAN, 1e30f, 0)})
        EXPECT_FALSE(ChessBoardGrid::WorldToSquare(outside));
    EXPECT_EQ(ChessBoardGrid::TryKmpFromSquareName("h8"), (BoardSquare{7, 7}));
    for (const char* name : {"", "e", "E4", "e9", "e0", "i1", "e44"})
        EXPECT_FALSE(ChessBoardGrid::TryKmpFromSquareName(name)) << name;
}

TEST(ChessWire, TakesWordsInAnyCaseAndNothingElse) {
    EXPECT_EQ(ChessWire::TryParseKingState("checkmate"), ChessKingState::Checkmate);
    EXPECT_EQ(ChessWire::TryParseArrowColor("2"), ChessArrowColor::Red);
    EXPECT_EQ(ChessWire::TryParseArrowColor("blue"), ChessArrowColor::Blue);
    // A number must be a known color and fill the whole word: 2x fails although 2 is Red.
    for (const char* word : {"", "5", "-1", "2x", "GREEN"}) EXPECT_FALSE(ChessWire::TryParseArrowColor(word)) << word;
    EXPECT_FALSE(ChessWire::TryParseColor("WHIT"));
}

constexpr BoardArrowEndpoint Tail{BoardArrowEndpointMode::CenterRadius, 0.3f}, Head{BoardArrowEndpointMode::CenterRadius, 0.1f};

TEST(BoardArrowPath, GoesStraightOrAroundTheKnightsCorner) {
    // The centres are at y = -3.5 and -0.5; the radii 0.3 and 0.1 shorten the line to -3.2 and
    // -0.6.
    const auto straight = BuildArrowPath({7, 0}, {4, 0}, Tail, Head);  // a1 to a4
    ASSERT_EQ(straight.size(), 2u);
    EXPECT_NEAR(straight[0].y, -3.2f, 1e-5);
    EXPECT_NEAR(straight[1].y, -0.6f, 1e-5);

    // The short leg comes first, so the long one leads into the target square.
    const auto knight = BuildArrowPath({7, 1}, {5, 2}, Tail, Head);  // b1 to c3 turns at c1
    ASSERT_EQ(knight.size(), 3u);
    EXPECT_EQ(knight[1], Vector2(-1.5f, -3.5f));
    EXPECT_EQ(BuildArrowPath({7, 6}, {6, 4}, Tail, Head)[1], Vector2(2.5f, -2.5f));  // g1 to e2 turns at g2
}

TEST(BoardArrowPath, EndsOnTheEdgeOfItsSquare) {
    const BoardArrowEndpoint edge{BoardArrowEndpointMode::EdgeDistance, 0};
    EXPECT_FLOAT_EQ(edge.Resolve({1, 0}), 0.5f);
    // Towards a corner the edge is 0.5 * sqrt(2), about 0.707, from the centre.
    EXPECT_FLOAT_EQ(edge.Resolve(Vector2(1, 1) / std::numbers::sqrt2_v<float>), 0.5f * std::numbers::sqrt2_v<float>);
}

TEST(BoardArrowPath, ShowsAnyPartWithTheHeadOnTheWay) {
    const Vector2 points[] = {{0, 0}, {2, 0}, {2, 2}};
    const BoardArrowPath path(points, 1);
    // Radius 1 takes one unit off both legs of length 2, which leaves 1 + pi/2 + 1.
    EXPECT_NEAR(path.Length(), 2 + std::numbers::pi / 2, 1e-5);

    const auto middle = path.TipAt(path.Length() / 2);
    EXPECT_NEAR(middle.Direction.x, std::sqrt(0.5f), 1e-4);
    EXPECT_NEAR(middle.Direction.y, std::sqrt(0.5f), 1e-4);
    EXPECT_NEAR(Distance(middle.Place, Vector2(1, 1)), 1, 1e-4);
    EXPECT_NEAR(Distance(path.TipAt(path.Length()).Place, points[2]), 0, 1e-4);

    // Radius 5 is cut to 1, half of a leg, so the length stays the same.
    EXPECT_NEAR(BoardArrowPath(points, 5).Length(), 2 + std::numbers::pi / 2, 1e-5) << "an arc never takes more than half a leg";
    EXPECT_EQ(BoardArrowPath({points, 1}, 1).Length(), 0);
}

}  // namespace
