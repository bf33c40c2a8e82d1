#pragma once
#include <chrono>
#include <cstdint>

// In ticks of 100 ns.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

enum class DateTimeKind { Unspecified, Utc, Local };

// A moment, counted in UTC from the start of the year 1. Its kind says whether it is written in local time.
struct DateTime {
    static constexpr TimeSpan UnixEpoch = std::chrono::days(719162);

    TimeSpan Ticks{0};
    DateTimeKind Kind = DateTimeKind::Utc;
    bool operator==(const DateTime&) const = default;

    static DateTime From(std::chrono::system_clock::time_point time) {
        return {UnixEpoch + std::chrono::floor<TimeSpan>(time.time_since_epoch())};
    }
    // As files store it: plain ticks, or ticks with the kind in the top two bits.
    static DateTime FromBinary(std::int64_t stored) {
        constexpr std::int64_t LastTick = 3155378975999999999, TickBits = (std::int64_t(1) << 62) - 1;
        if (stored >= 0 && stored <= LastTick) return {TimeSpan(stored)};
        const auto kind = stored < 0 ? DateTimeKind::Local : stored > TickBits ? DateTimeKind::Utc : DateTimeKind::Unspecified;
        return {TimeSpan(stored & TickBits), kind};
    }
    std::int64_t ToBinary() const { return Ticks.count() | (Kind == DateTimeKind::Local ? INT64_MIN : 0); }
};
