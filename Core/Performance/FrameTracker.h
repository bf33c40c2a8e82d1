#pragma once
#include "Injection/EntryPoints.h"
#include "Performance/PerformanceSummary.h"

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

class Clocks;
class Display;

// Measures how smoothly an activity runs. Each frame only adds to lists; the statistics are made once, at its end.
class FrameTracker final : public ITickable {
public:
    explicit FrameTracker(const Clocks& clocks, const Display* display = nullptr) : _clocks(clocks), _display(display) {}

    // A second recording adds to the first.
    void Record();
    void Tick() override;
    void StopRecording();
    PerformanceSummary GetSummary();

private:
    PerformanceSummary Summarize() const;
    void SampleMemory();

    const Clocks& _clocks;
    const Display* _display;
    std::vector<int> _framesPerSecond;
    std::vector<float> _frameTimes;
    std::vector<std::int64_t> _triangleCounts;
    bool _isRecording = false;
    float _frameTime = 0, _triangleSampleTime = 0;
    int _frameCount = 0;
    std::int64_t _memoryBaselineBytes = 0, _memoryPeakBytes = 0;
    std::optional<PerformanceSummary> _summary;
};
