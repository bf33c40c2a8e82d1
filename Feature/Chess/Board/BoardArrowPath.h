// The shape of an arrow on the board: from a tail near the middle of one square to a head near that of another.
#pragma once
#include "Board/ChessBoardGrid.h"

#include <array>
#include <span>
#include <vector>

enum class BoardArrowEndpointMode { CenterRadius, EdgeDistance };

// Where an arrow begins or ends on its square.
struct BoardArrowEndpoint {
    BoardArrowEndpointMode Mode = BoardArrowEndpointMode::CenterRadius;
    float Distance = 0;  // outwards, in squares: from the middle, or from the edge

    // How far from the square's middle that is in a direction of length 1.
    float Resolve(Vector2 direction) const;
};

// Two points, or three for a knight: it goes one square first, then two.
std::vector<Vector2> BuildArrowPath(BoardSquare from, BoardSquare to, const BoardArrowEndpoint& tail,
                                    const BoardArrowEndpoint& head);

// A path with rounded corners, measured so that it can be shown up to any length.
class BoardArrowPath {
public:
    static constexpr int MaxPoints = 4;
    static constexpr float MinExtent = 0.0001f;

    BoardArrowPath() = default;
    BoardArrowPath(std::span<const Vector2> points, float cornerRadius);

    std::span<const Vector2> Points() const { return {_points.data(), static_cast<std::size_t>(_count)}; }
    float Length() const;

    struct Tip {
        Vector2 Place{0};
        Vector2 Direction{1, 0};
    };
    Tip TipAt(float length) const;

private:
    // The arc that takes the place of a corner. The path's ends have none.
    struct Corner {
        Vector2 Center{0}, Entry{0}, Incoming{0};
        float Radius = 0;
        float Trim = 0;   // how much of each leg it takes
        float Sweep = 0;  // radians, negative for a clockwise turn
        float Length() const { return Radius * std::abs(Sweep); }
    };
    float StraightLength(int segment) const;
    Vector2 DirectionOf(int segment) const;

    std::array<Vector2, MaxPoints> _points{};
    std::array<Corner, MaxPoints> _corners{};
    int _count = 0;
};
