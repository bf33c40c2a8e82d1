/*
 * Flattens a performance summary into named properties of two analytics events, one for frames and
 * triangles and one for memory. Values that could mislead or can't be expressed are left out, so a
 * reader of the events must expect missing properties.
 */
#include "Performance/PerformanceTrackingEvent.h"

#include "Performance/PerformanceSummary.h"

#include <cmath>

#include <fmt/format.h>

constexpr int graphicsTier = 2;  // of 0 to 2: the renderer has one set of shaders, for devices of the highest

PerformanceTrackingEvent PerformanceTrackingEvent::ActivityFpsSummary(const std::string& activityId,
                                                                      const PerformanceSummary& summary) {
    // Binds by position, so the names must follow the order of the fields in PerformanceSummary,
    // and a new field there needs a name here. The calculation time is bound but not sent.
    const auto& [fps, time, triangles, memory, calculated] = summary;
    PerformanceTrackingEvent event("engio_activity_fps_summary");
    event.AddProperty("engio_activity_id", activityId)
        .AddProperty("fps_count", fps.Samples)
        .AddProperty("fps_max", fps.Max)
        .AddProperty("fps_min", fps.Min)
        .AddProperty("fps_sum", fps.Sum)
        .AddProperty("fps_mean", fps.Average);
    // The ratio is NaN when the average frame rate is 0. A summary of a too short recording has
    // the default 0, which is finite and is sent.
    if (std::isfinite(fps.ConsistencyRatio)) event.AddProperty("fps_consistency_ratio", fps.ConsistencyRatio);
    event.AddProperty("engio_fps_target", fps.Target).AddProperty("engio_graphics_tier", graphicsTier);
    // The names come from the index: 0 gives fps_bucket_0_4_n. The last one is fps_bucket_60_64_n,
    // though it also counts seconds with more than 64 frames.
    for (std::size_t i = 0; i < fps.Buckets.size(); ++i)
        event.AddProperty(fmt::format("fps_bucket_{}_{}_n", i * 5, i * 5 + 4), fps.Buckets[i]);
    // The 25th and 75th percentiles of the frame rate stay out of the event, as do the count, sum
    // and average of the slowest frame times.
    event.AddProperty("fps_low_percentile_1", fps.LowPercentile1)
        .AddProperty("fps_low_percentile_5", fps.LowPercentile5)
        .AddProperty("fps_q2", fps.LowPercentile50)
        .AddProperty("fps_low_percentile_1_sum", fps.LowPct1Sum)
        .AddProperty("fps_low_percentile_1_n", fps.LowPct1Samples)
        .AddProperty("fps_low_percentile_1_mean", fps.LowPct1Average)
        .AddProperty("frametime_stddev_ms", time.StdDevMs)
        .AddProperty("frametime_sum", time.Sum)
        .AddProperty("frametime_high_percentile_01", time.HighPercentile01)
        .AddProperty("frametime_high_percentile_1", time.HighPercentile1)
        .AddProperty("frametime_q2", time.Median);
    // No samples means no display or a recording too short to summarize. Zeros would look like
    // measured values.
    if (triangles.Samples == 0) return event;
    event.AddProperty("triangles_per_frame_p50", triangles.P50)
        .AddProperty("triangles_per_frame_p75", triangles.P75)
        .AddProperty("triangles_per_frame_p99", triangles.P99)
        .AddProperty("triangles_per_frame_max", triangles.Max)
        .AddProperty("triangles_per_frame_sample_count", triangles.Samples);
    return event;
}

PerformanceTrackingEvent PerformanceTrackingEvent::ActivityMemorySummary(const std::string& activityId,
                                                                         const PerformanceSummary& summary) {
    // Memory is filled in even when the recording was too short for frame statistics.
    PerformanceTrackingEvent event("engio_activity_memory_summary");
    event.AddProperty("engio_activity_id", activityId)
        .AddProperty("memory_baseline_bytes", summary.MemoryUsage.BaselineBytes)
        .AddProperty("memory_peak_bytes", summary.MemoryUsage.PeakBytes);
    return event;
}
