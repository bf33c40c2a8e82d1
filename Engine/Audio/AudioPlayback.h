#pragma once
#include "Audio/AudioReader.h"

#include <memory>
#include <vector>

// A clip on its way to the output that the thread has opened: decoded in small buffers, a second ahead of what is heard.
class AudioPlayback {
public:
    AudioPlayback(std::shared_ptr<const AudioClip> clip, double fromSeconds, bool loops);
    AudioPlayback(const AudioPlayback&) = delete;
    ~AudioPlayback();

    void SetVolume(float volume);
    // Has to be called at least twice a second. False once all has been heard.
    bool Continue();

private:
    int Get(int property) const;
    bool Queue();
    void TakeBack(std::size_t count);

    static constexpr std::size_t BufferCount = 4, FramesPerBuffer = 8192;

    const int _sampleRate;
    AudioReader _reader;
    std::vector<StereoFrame> _frames;
    std::vector<unsigned> _free;  // buffers that aren't on their way
    unsigned _source = 0;
};
