// The audio output. Playback positions come from the engine's clock, so everything else works without an audio device.
#pragma once
#include <memory>

class AudioClip;

class AudioDevice {
public:
    using Voice = unsigned;  // 0 is no voice

    // A silent device opens no output. It is for runs that don't follow real time.
    explicit AudioDevice(bool silent = false);
    ~AudioDevice();

    Voice Start(const std::shared_ptr<const AudioClip>& clip, double from, float volume, bool loop);
    void Stop(Voice voice);
    void SetVolume(Voice voice, float volume);
    void SetPaused(bool paused);

private:
    struct Output;
    std::unique_ptr<Output> _output;
};
