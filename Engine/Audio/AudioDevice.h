// Makes sounds audible, and nothing else: nobody asks it for the time, so all goes on as usual without an audio device.
#pragma once
#include <memory>

class AudioClip;

class AudioDevice {
public:
    using Voice = unsigned;  // 0 is a voice that nobody hears

    // A silent device opens nothing; a run that doesn't follow the clock would only make noise.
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
