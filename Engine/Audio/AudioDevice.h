#pragma once
#include <memory>

class AudioClip;

// The audio output. A thread of its own plays what should sound, so its calls cost nothing, and no long frame is heard.
// Playback positions come from the engine's clock, so everything else works without an audio device.
class AudioDevice {
public:
    using Voice = unsigned;  // 0 is no voice

    // A silent device opens no output. It is for runs that don't follow real time.
    explicit AudioDevice(bool silent = false);
    ~AudioDevice();

    Voice Start(std::shared_ptr<const AudioClip> clip, double from, float volume, bool loop);
    void Stop(Voice voice);
    void SetVolume(Voice voice, float volume);
    void SetPaused(bool paused);  // any thread

private:
    class Player;
    std::unique_ptr<Player> _player;
    Voice _last = 0;
};
