/*
 * Collects frame times, frames per second, triangle counts and memory use while recording, and
 * turns them into a summary. Record opens a recording, Tick adds to it once per frame, and
 * StopRecording closes it. GetSummary may be called at any time, but its result is kept only after
 * the stop. The static functions sort their own copies, so the recorded lists stay in order of
 * time.
 */
#include "Performance/FrameTracker.h"

#include "Display/Display.h"
#include "Logging/Log.h"
#include "Loop/Clocks.h"
#include "Runtime/UsedMemory.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include <fmt/format.h>

// Everything here is computed in single precision, which decides the rounding of round numbers.
static int RoundedUp(float value) { return int(std::ceil(value)); }
// Rounds up: 0.0166 seconds become 17 ms.
static int Milliseconds(float seconds) { return RoundedUp(seconds * 1000); }

static FrameRateStatistics FrameRatesOf(std::vector<int> seconds, int target) {
    FrameRateStatistics fps;
    // Integer division picks the bucket: 59 frames go to 11, 60 to 12, and 144 would give 28 but
    // is clamped to 12.
    for (const int frames : seconds) ++fps.Buckets[std::size_t(std::clamp(frames / 5, 0, 12))];
    std::ranges::sort(seconds);
    const auto count = float(seconds.size());
    // Needs at least 4 samples, which Summarize ensures by asking for 5. With 5, the 0.75
    // percentile is index ceil(3.75) = 4, the last one; with 3 it would be index 3, past the end.
    const auto percentile = [&](float part) { return seconds[std::size_t(RoundedUp(count * part))]; };

    fps.Target = target;
    fps.Samples = int(seconds.size());
    fps.Min = seconds.front();
    fps.Max = seconds.back();
    fps.Sum = std::accumulate(seconds.begin(), seconds.end(), 0);
    fps.Average = fps.Sum / fps.Samples;
    // Rounding up gives at least one sample, so the division below can't be by zero. 150 seconds
    // give 2.
    fps.LowPct1Samples = RoundedUp(count * 0.01f);
    fps.LowPct1Sum = std::accumulate(seconds.begin(), seconds.begin() + fps.LowPct1Samples, 0);
    fps.LowPct1Average = fps.LowPct1Sum / fps.LowPct1Samples;
    // An integer average of 0 is possible, when there are fewer frames than seconds. The tracking
    // event leaves the NaN out.
    fps.ConsistencyRatio = fps.Average == 0 ? std::numeric_limits<double>::quiet_NaN() : double(fps.LowPct1Average) / fps.Average;
    fps.LowPercentile1 = percentile(0.01f);
    fps.LowPercentile5 = percentile(0.05f);
    fps.LowPercentile25 = percentile(0.25f);
    fps.LowPercentile50 = percentile(0.5f);
    fps.LowPercentile75 = percentile(0.75f);
    return fps;
}

// Goes from the longest frame to shorter ones, until they make up half of the time.
static void WeighByTime(FrameTimeStatistics& statistics, std::vector<float> times, float total) {
    // Longest first, so each threshold is met at the frame where the slowest frames together reach
    // that share of the time. With a total of 10 s, 1% is 0.1 s: if the longest frames take 0.06
    // and 0.05 s, the second one reaches it, LowPct1Samples is 2 and HighPercentile1 is the time
    // of the second.
    std::ranges::sort(times, std::greater());
    float passed = 0, slowFrames = 0;
    bool hasPercentile01 = false, hasPercentile1 = false;
    for (std::size_t i = 0; i < times.size(); ++i) {
        passed += times[i];
        if (!hasPercentile01 && passed >= 0.001f * total) {
            hasPercentile01 = true;
            statistics.HighPercentile01 = Milliseconds(times[i]);
            Log::Engine().Debug(fmt::format("01 time: {} at {}", times[i], i));
        }
        // The frame that crosses the threshold is still counted and summed.
        if (!hasPercentile1) {
            ++statistics.LowPct1Samples;
            slowFrames += times[i];
            if (passed >= 0.01f * total) {
                hasPercentile1 = true;
                statistics.HighPercentile1 = Milliseconds(times[i]);
                Log::Engine().Debug(fmt::format("1 time: {} at {}", times[i], i));
            }
        }
        if (passed >= 0.5f * total) {
            statistics.Median = Milliseconds(times[i]);
            break;
        }
    }
    statistics.LowPct1Sum = Milliseconds(slowFrames);
    if (statistics.LowPct1Samples > 0) statistics.HighPct1Average = statistics.LowPct1Sum / statistics.LowPct1Samples;
}

static FrameTimeStatistics FrameTimesOf(const std::vector<float>& times) {
    FrameTimeStatistics statistics;
    const float total = std::accumulate(times.begin(), times.end(), 0.0f);
    // Times can't be empty here, because Summarize requires whole recorded seconds first.
    const float mean = total / float(times.size());
    float squares = 0;
    for (const float time : times) squares += (time - mean) * (time - mean);
    statistics.Sum = Milliseconds(total);
    statistics.StdDevSamples = int(times.size());
    statistics.StdDevMs = Milliseconds(std::sqrt(squares / float(times.size())));
    WeighByTime(statistics, times, total);
    return statistics;
}

static TriangleStatistics TrianglesOf(std::vector<std::int64_t> counts) {
    if (counts.empty()) return {};
    std::ranges::sort(counts);
    const auto at = [&](std::size_t index) {
        // Counts have 64 bits and the statistics use int, so larger values are capped.
        return int(std::min<std::int64_t>(counts[index], std::numeric_limits<int>::max()));
    };
    // The rank is rounded up and made zero-based: of 4 counts, 0.5 gives index 1 and 0.99 gives
    // index 3.
    const auto percentile = [&](float part) { return at(std::size_t(std::max(0, RoundedUp(float(counts.size()) * part) - 1))); };
    return {percentile(0.5f), percentile(0.75f), percentile(0.99f), at(counts.size() - 1), int(counts.size())};
}

void FrameTracker::Record() {
    // A summary kept from an earlier recording wouldn't cover the new frames. The lists are not
    // cleared, but memory is measured afresh.
    _summary.reset();
    _triangleSampleTime = 0;
    _memoryBaselineBytes = _memoryPeakBytes = 0;
    _isRecording = true;

    constexpr std::size_t usualSeconds = 20 * 60;  // a visit of this length allocates nothing more
    _frameTimes.reserve(usualSeconds * 60);
    _framesPerSecond.reserve(usualSeconds);
    _triangleCounts.reserve(usualSeconds);
}

// No frame takes so long. The process slept, and nobody has seen that.
static constexpr float SleepSeconds = 10;

void FrameTracker::Tick() {
    // Such a frame is left out entirely, from the counts as well as from the times.
    if (!_isRecording || _clocks.UnscaledDelta() >= SleepSeconds) return;
    ++_frameCount;
    const float seconds = _clocks.UnscaledDelta() * _clocks.TimeScale;  // Delta() would hide hitches
    _frameTimes.push_back(seconds);
    _frameTime += seconds;
    // One long frame can complete several seconds. If _frameTime reaches 2.5 with 30 frames
    // counted, this adds 30, then 0, and carries 0.5 over.
    for (; _frameTime >= 1; _frameTime -= 1) _framesPerSecond.push_back(std::exchange(_frameCount, 0));

    _triangleSampleTime += _clocks.UnscaledDelta();
    if (_triangleSampleTime < 1) return;
    // Drops all whole seconds, so a long frame yields one sample and not several: 3.2 leaves 0.2.
    _triangleSampleTime -= std::floor(_triangleSampleTime);
    if (_display) _triangleCounts.push_back(_display->LastFrame().Triangles);
    SampleMemory();
}

void FrameTracker::SampleMemory() {
    const std::int64_t bytes = UsedMemory();
    // Zero means that nothing was sampled since Record.
    if (_memoryBaselineBytes == 0) _memoryBaselineBytes = bytes;
    _memoryPeakBytes = std::max(_memoryPeakBytes, bytes);
}

void FrameTracker::StopRecording() {
    // Gives even a recording of less than a second a baseline and a peak.
    SampleMemory();
    _isRecording = false;
}

PerformanceSummary FrameTracker::GetSummary() {
    if (_summary) return *_summary;
    PerformanceSummary summary = Summarize();
    // Set here because Summarize returns early for short recordings, which still report their
    // memory.
    summary.MemoryUsage = {_memoryBaselineBytes, _memoryPeakBytes};
    // While recording goes on, each call calculates anew.
    if (!_isRecording) _summary = summary;
    return summary;
}

PerformanceSummary FrameTracker::Summarize() const {
    if (_framesPerSecond.size() < 5) return {};  // too short to tell anything
    const auto begin = std::chrono::steady_clock::now();
    PerformanceSummary summary;
    summary.FPS = FrameRatesOf(_framesPerSecond, _clocks.TargetFrameRate);
    summary.FrameTime = FrameTimesOf(_frameTimes);
    // Taken before the triangles, so it covers only the frame rates and frame times.
    summary.TimeToCalculate =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - begin).count();
    summary.RenderedTriangles = TrianglesOf(_triangleCounts);
    return summary;
}
