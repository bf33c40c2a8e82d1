#pragma once

// What a chest is worth. The host, the artboards and the color tables count with the same numbers.
struct ChestTier {
    static constexpr int Common = 1, Rare = 2, Epic = 3, Mega = 4;
};
