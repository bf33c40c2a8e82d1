#pragma once
#include <cstdint>
#include <optional>

// The learner's total.
struct XpChangedSignal {
    std::int64_t Xp = 0;
};
// What one quest action paid.
struct XpEarnedSignal {
    std::int64_t Amount = 0;
    std::optional<std::int64_t> BaseAmount;
};
