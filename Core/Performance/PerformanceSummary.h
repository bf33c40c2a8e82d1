#pragma once
#include <array>
#include <cstdint>

// Of whole seconds. The low percentiles are those of the slowest ones.
struct FrameRateStatistics {
    int Target = 0, Samples = 0, Min = 0, Max = 0, Sum = 0, Average = 0;
    double ConsistencyRatio = 0;
    std::array<int, 13> Buckets{};  // seconds with 0 to 4 frames, 5 to 9, … 60 and more
    int LowPercentile1 = 0, LowPercentile5 = 0, LowPercentile25 = 0, LowPercentile50 = 0, LowPercentile75 = 0;
    int LowPct1Samples = 0, LowPct1Average = 0, LowPct1Sum = 0;
};

// In milliseconds. The median and the high percentiles are weighted by time.
struct FrameTimeStatistics {
    int Sum = 0, StdDevMs = 0, StdDevSamples = 0, Median = 0;
    int LowPct1Samples = 0, HighPct1Average = 0, LowPct1Sum = 0;
    int HighPercentile1 = 0, HighPercentile01 = 0;
};

struct TriangleStatistics {
    int P50 = 0, P75 = 0, P99 = 0, Max = 0, Samples = 0;
};

struct MemoryStatistics {
    std::int64_t BaselineBytes = 0, PeakBytes = 0;
};

// How smoothly an activity ran.
struct PerformanceSummary {
    FrameRateStatistics FPS;
    FrameTimeStatistics FrameTime;
    TriangleStatistics RenderedTriangles;
    MemoryStatistics MemoryUsage;
    std::int64_t TimeToCalculate = 0;  // milliseconds
};
