#pragma once

enum class TimeUnit { Second, Millisecond };

// A length of time as a style sheet writes it: "0.3s" or "300ms".
struct TimeValue {
    float Value = 0;
    TimeUnit Unit = TimeUnit::Second;
};

constexpr float ToSeconds(TimeValue time) { return time.Unit == TimeUnit::Millisecond ? time.Value / 1000 : time.Value; }
