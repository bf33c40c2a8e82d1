/*
 * Feeds a FrameTracker made-up frame times through a clock the test advances itself, and checks
 * the summary made of them. Frame rates are counted per whole second, while frame times are kept
 * per frame, in milliseconds. The clock has to advance before each Tick, which takes the frame's
 * length from it.
 */
#include "Loop/Clocks.h"
#include "Performance/FrameTracker.h"
#include "Performance/PerformanceTrackingEvent.h"

#include <gtest/gtest.h>

namespace {

struct FrameTrackerTest : testing::Test {
    void Run(int frames, double seconds) {
        for (int i = 0; i < frames; ++i) {
            Time.Advance(seconds);
            Tracker.Tick();
        }
    }
    // One second of so many equal frames; powers of two add up exactly.
    void RunSecond(int frames) { Run(frames, 1.0 / frames); }

    Clocks Time;
    FrameTracker Tracker{Time};
};

}  // namespace

TEST_F(FrameTrackerTest, PercentilesAreOnePlaceAboveTheNearestRank) {
    Tracker.Record();
    for (const int frames : {32, 8, 16, 4, 64}) RunSecond(frames);
    Tracker.StopRecording();
    const auto fps = Tracker.GetSummary().FPS;
    EXPECT_EQ(fps.Samples, 5);
    EXPECT_EQ(fps.Min, 4);
    // Sorted, the rates are 4, 8, 16, 32, 64. One percent of five has the nearest rank 1, and one
    // place above it is 8; fifty percent has rank 3, which gives 32.
    EXPECT_EQ(fps.LowPercentile1, 8);
    EXPECT_EQ(fps.LowPercentile5, 8);
    EXPECT_EQ(fps.LowPercentile25, 16);
    EXPECT_EQ(fps.LowPercentile50, 32);
    EXPECT_EQ(fps.LowPercentile75, 64);
    EXPECT_EQ(fps.LowPct1Sum, 4);
    // Buckets are five wide: 4 falls in the first, 8 in the second, 64 in the last.
    EXPECT_EQ(fps.Buckets, (std::array{1, 1, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1}));
    // 124 / 5 = 24.8, cut to a whole number, which the ratio below uses as well.
    EXPECT_EQ(fps.Average, 24);
    EXPECT_DOUBLE_EQ(fps.ConsistencyRatio, 4.0 / 24);
}

TEST_F(FrameTrackerTest, MediansAreWeightedByTime) {
    Tracker.Record();
    Run(1, 2.5);  // a hitch: its frame counts for the first second, the next one has none
    Run(40, 1.0 / 16);
    Tracker.StopRecording();
    const auto summary = Tracker.GetSummary();
    EXPECT_EQ(summary.FPS.Samples, 5);
    EXPECT_EQ(summary.FPS.Min, 0);
    // The hitch alone fills 2500 of the 5000 milliseconds, so it is the median although 40 of the
    // 41 frames took 62.5.
    EXPECT_EQ(summary.FrameTime.Median, 2500);
    EXPECT_EQ(summary.FrameTime.HighPercentile1, 2500);
    EXPECT_EQ(summary.FrameTime.LowPct1Samples, 1);
    EXPECT_EQ(summary.FrameTime.Sum, 5000);
}

TEST_F(FrameTrackerTest, AProcessThatSleptHasMissedNoFrames) {
    Tracker.Record();
    for (int i = 0; i < 5; ++i) {
        RunSecond(32);
        // Eight hours in one frame add neither seconds nor frame time.
        Run(1, 8 * 3600);
    }
    const auto summary = Tracker.GetSummary();
    EXPECT_EQ(summary.FPS.Samples, 5);
    EXPECT_EQ(summary.FPS.Average, 32);
    EXPECT_EQ(summary.FrameTime.Sum, 5000);
}

TEST_F(FrameTrackerTest, AShortActivityHasNoFrameRates) {
    Tracker.Record();
    for (int i = 0; i < 4; ++i) RunSecond(32);
    const auto summary = Tracker.GetSummary();
    // Four full seconds are still too few; with the fifth, all five count.
    EXPECT_EQ(summary.FPS.Samples, 0);
    EXPECT_GT(summary.MemoryUsage.BaselineBytes, 0);
    RunSecond(32);
    EXPECT_EQ(Tracker.GetSummary().FPS.Samples, 5);  // not kept while it records
}

TEST_F(FrameTrackerTest, EventsLeaveOutWhatIsNotANumber) {
    Tracker.Record();
    // One frame in six seconds gives the rates 1, 0, 0, 0, 0, 0, whose mean of 1/6 is cut to 0.
    Run(1, 6);
    const auto event = PerformanceTrackingEvent::ActivityFpsSummary("Chess", Tracker.GetSummary());
    EXPECT_EQ(event.Name(), "engio_activity_fps_summary");
    const std::string json = event.Properties().Print();
    EXPECT_TRUE(json.starts_with(
        R"({"engio_activity_id":"Chess","fps_count":6,"fps_max":1,"fps_min":0,"fps_sum":1,"fps_mean":0,"engio_fps_target":60,)"))
        << json;
    EXPECT_EQ(event.Properties()["fps_bucket_0_4_n"].Integer(), 6);
    // The fallback of -1 tells a zero that was sent from a property left out.
    EXPECT_EQ(event.Properties()["fps_bucket_60_64_n"].Integer(-1), 0);
    EXPECT_TRUE(event.Properties()["triangles_per_frame_p50"].IsAbsent());
}
